#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/random.h"

namespace vyn {

// What lies in the mine in one level, and where the hook touches it. Things are numbered from 1 in
// the order of their slots.
class GoldLevel {
 public:
  struct Item {
    int slot;
    int kind;  // of GoldKind
    engine::Point place;
    bool taken = false;
  };

  // Draws the places that the layout leaves open.
  GoldLevel(int layout, engine::Dice& dice);
  // Ten of each kind, a row each, to look at.
  static GoldLevel ofAllThings();

  const std::vector<Item>& items() const { return items_; }
  Item& item(int number) { return items_.at(static_cast<size_t>(number - 1)); }
  const Item& item(int number) const { return items_.at(static_cast<size_t>(number - 1)); }
  // The number of the thing that covers this pixel, also once it is taken; 0 for none, and -1
  // outside the field.
  int at(int x, int y) const;

  // Each slot has a kind of its own; 0 when no kind has it.
  static int kindOfSlot(int slot);

 private:
  GoldLevel() = default;
  void place(int slot, int kind, engine::Point place);
  void fillShapes();

  std::vector<Item> items_;
  std::vector<int8_t> map_;
};

}  // namespace vyn
