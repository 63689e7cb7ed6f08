#pragma once

#include <array>
#include <bitset>
#include <cstdlib>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/random.h"
#include "game/events/anniversaries/fourth/gold/gold_tables.h"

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

  // Picks at random the places that the layout leaves open.
  GoldLevel(int layout, engine::Dice& dice);
  // Ten of each kind, one row per kind, for checking how they look.
  static GoldLevel ofAllThings();

  const std::vector<Item>& items() const { return items_; }
  Item& item(int number) { return items_.at(static_cast<size_t>(number - 1)); }
  const Item& item(int number) const { return items_.at(static_cast<size_t>(number - 1)); }
  // The number of the thing that covers this pixel, even after it was taken; 0 for none, and -1
  // outside the field.
  int at(int x, int y) const;

  // The kind of thing that lies in this slot; 0 if there is none.
  static int kindOfSlot(int slot);

 private:
  GoldLevel() = default;
  void place(int slot, int kind, engine::Point place);

  // Which pixels around its middle a kind of thing covers.
  class Shape {
   public:
    void add(int right, int up);
    bool has(int right, int up) const { return isNear(right, up) && pixels_[bitOf(right, up)]; }
    bool isEmpty() const { return pixels_.none(); }

   private:
    static constexpr int reach = 64, side = 2 * reach;
    static bool isNear(int right, int up) {
      return std::abs(right) < reach && std::abs(up) < reach;
    }
    static size_t bitOf(int right, int up) {
      return static_cast<size_t>((up + reach) * side + right + reach);
    }
    std::bitset<side * side> pixels_;
  };

  std::vector<Item> items_;
  std::vector<Item> placed_;  // the same in their original places, where the hook touches them
  std::array<Shape, GoldKind::last + 1> shapes_;
};

}  // namespace vyn
