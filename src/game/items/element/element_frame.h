#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

class Hero;

enum class ElementItemSource { Equipping = 1, Binding, InBackpack };

// A piece of element equipment, or an empty slot, in the layout windows/hero/element_equip.
struct ElementFrame {
  int item = 0;  // the item's id; 0 for an empty slot
  int level = 0;
  std::optional<ElementItemSource> source = {};  // for a piece in the bag, it shows the count
  const Hero* wearer = nullptr;                  // a worn piece glows when it suits this hero
  bool hasTag = false;                           // says "worn" or "bound"
  int slot = 0;                                  // of an empty one: the core's looks different
  bool hasCandidate = false;                     // something could go into the empty one
  std::function<void()> tapped = {};
};
// Replaces the contents of the square container with the frame.
void setElementEquipBorder(Node& container, const ElementFrame& frame);

}  // namespace vyn
