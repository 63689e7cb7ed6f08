#include "game/heroes/detail/skills/skill_texts.h"

#include <cmath>

#include "base/names/constants.h"
#include "base/tables/skill.h"
#include "base/text/format.h"
#include "base/text/text.h"
#include "game/state/hero/unit.h"

namespace vyn {
namespace {

template <class ValueOf>
std::vector<std::string> filledSkillLines(const std::vector<std::string>& texts, ValueOf valueOf) {
  std::vector<std::string> lines;
  for (int position = 1; position <= std::ssize(texts); ++position) {
    const std::string& text = texts[position - 1];
    if (!text.empty()) lines.push_back(fillSkillText(text, valueOf(position)));
  }
  return lines;
}

}  // namespace

std::string fillSkillText(std::string text, double value) {
  const std::string number = format(value == std::floor(value) ? "%'d" : "%.1f", value);
  for (size_t at = 0; (at = text.find("%d", at)) != text.npos; at += number.size()) {
    text.replace(at, 2, number);
  }
  return text;
}

std::string skillText(int skillID, int level) {
  const std::vector<std::string> lines = skillLinesAt(skillID, level);
  return tables::skill->desc(skillID) + (lines.empty() ? "" : "\n" + joinText(lines, ", "));
}

std::string skillText(const Unit& unit, int slot) {
  const int skill = unit.getSkillId(slot);
  return skillText(skill, std::max(unit.getSkillLevelByID(skill), 1 + SKILL_EXTRA[slot]));
}

std::vector<std::string> skillLinesAt(int skillID, int level) {
  const SkillTable& table = *tables::skill;
  return filledSkillLines(table.desc2(skillID), [&](int position) {
    return nth(table.descNumInit(skillID), position) +
           nth(table.descNumStep(skillID), position) * level;
  });
}

std::vector<std::string> skillGainLines(int skillID) {
  const SkillTable& table = *tables::skill;
  return filledSkillLines(table.desc3(skillID),
                          [&](int position) { return nth(table.descNumStep(skillID), position); });
}

}  // namespace vyn
