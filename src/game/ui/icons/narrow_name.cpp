#include "game/ui/icons/narrow_name.h"

#include "base/names/constants.h"
#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "base/windows/layout_host.h"
#include "game/state/hero/hero.h"

namespace vyn {

std::string shortNameOf(const std::string& name) {
  // "Ash the Undimmed" isn't Ash.
  constexpr std::string_view byname = " the ";
  if (const size_t at = name.find(byname); at != name.npos) return name.substr(at + byname.size());
  const size_t end = name.find(' ');
  if (end == name.npos) return name;
  const std::string first = name.substr(0, end);
  const bool isTitle = (" " + tr("HERO_TITLES") + " ").find(" " + first + " ") != name.npos;
  return isTitle ? name.substr(end + 1) : first;
}

void writeNarrowName(engine::Label& label, const std::string& name) {
  constexpr float readable = 0.95f;  // of its size
  label.setText(name);
  if (label.drawnFontSize() < readable * label.fontSize()) {
    label.setText(shortNameOf(name));
  }
}

void writeNameAndGrade(LayoutHost& cell, const Hero& hero) {
  Label &name = *cell.label("name_text"), &grade = *cell.label("grade");
  grade.setText(Color2Level[std::clamp(hero.getColor(), 1, MAX_HERO_COLOR)]);
  grade.setTextColor(color::HERO_QUALITY(hero.getColor()));
  const Node& plate = *cell.node("name_bg");
  const float taken = grade.text().empty() ? 0 : grade.contentSize().width + 2;
  name.setShrinkWidth(plate.contentSize().width - 2 - taken);
  name.setPosition(plate.position().x - taken / 2, name.position().y);
  writeNarrowName(name, hero.getName());
}

}  // namespace vyn
