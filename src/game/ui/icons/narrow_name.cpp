#include "game/ui/icons/narrow_name.h"

namespace vyn {

void writeNarrowName(engine::Label& label, const std::string& name) {
  constexpr float readable = 0.95f;  // of its size
  label.setText(name);
  if (label.drawnFontSize() < readable * label.fontSize()) {
    label.setText(name.substr(0, name.find(' ')));
  }
}

}  // namespace vyn
