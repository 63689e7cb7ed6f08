#include "base/names/constants.h"
#include "base/tables/skill.h"
#include "game/heroes/detail/skills/skill_notes.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/state/attributes/course_table.h"
#include "game/state/hero/hero.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "skill_tips": what the skill `id` does. Its opener places it. For a hero's own skill
// there are also `hero`, `tipIndex` (the slot), `skillLev`, `extraSkillLevel` and `courseId`; then
// it stays until the next touch.
class SkillTipsWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int id = params["id"].toInt(), held = params["skillLev"].toInt();
    const int extra = held > 0 ? params["extraSkillLevel"].toInt() : 0;
    setSkillBorder(*node("icon"), id);
    label("name")->setText(tables::skill->name(id));
    if (held > 0) {
      label("level")->setText(format("lv. %d", held - SKILL_EXTRA[params["tipIndex"].toInt()]) +
                              (extra > 0 ? format(" +%d", extra) : ""));
    }
    addLine(tables::skill->desc(id), "light");
    const Ref<Hero> hero = params["hero"].as<Hero>();
    const bool isOfSkin = hero && params["tipIndex"].toInt() == 0;  // as good as the hero
    if (const int level = isOfSkin ? hero->getLevel() : held + extra; level > 0) {
      for (const std::string& line : skillLinesAt(id, level)) addLine(line, "bright");
    }
    if (const int course = params["courseId"].toInt(); hero && course != 0) {
      addLine(tables::objectBook->name(course) + ": " +
                  tables::objectBook->des(course, hero->getCourseLevelByID(course)),
              "bright");
    }
    const bool hasChoice = params["skills"].size() > 1 && hero && hero->isCollected();
    setShown({{"choose", hasChoice}});
    if (hasChoice) addChoice(hero, params["tipIndex"].toInt());
    fitPlate();
    if (hero) addBlockLayer({.color = {0, 0, 0, 0}});
  }

  void addLine(const std::string& text, const char* style) {
    Label& line = node("lines")->add(createLabel(text, style));
    line.setFontSize(20);
    line.setWrapWidth(contentSize().width - 48);
    line.setAnchor(0, 1);
    line.setPosition(0, -linesHeight_);
    linesHeight_ += line.contentSize().height + 8;
  }

  // Another skill may take this one's place.
  void addChoice(const Ref<Hero>& hero, int slot) {
    constexpr float height = 64;
    node("choose")->setPosition(contentSize().width / 2,
                                node("lines")->position().y - linesHeight_ - height / 2);
    linesHeight_ += height;
    onTap("choose", [this, hero, slot] {
      chooseSkill(selfPlayer(), hero, slot);
      close();
    });
  }

  // The head keeps its place, and the plate grows downwards.
  void fitPlate() {
    const Size head = contentSize();
    const float bottom = std::min(node("lines")->position().y - linesHeight_ - 14, 0.f);
    node("plate")->setContentSize({head.width, head.height - bottom});
    setContentSize({head.width, head.height - bottom});
  }

  float linesHeight_ = 0;
};

WINDOW(SkillTipsWindow)

}  // namespace
}  // namespace vyn
