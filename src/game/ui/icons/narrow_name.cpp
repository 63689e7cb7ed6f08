#include "game/ui/icons/narrow_name.h"

#include "base/tables/translation.h"

namespace vyn {

std::string shortNameOf(const std::string& name) {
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

}  // namespace vyn
