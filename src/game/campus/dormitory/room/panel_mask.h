#pragma once

#include <array>

#include "game/campus/dormitory/room/pile.h"

namespace vyn {

// Which cells of a panel are taken, and where things can be put on others.
//
// Each cell has layers. At 0 and 1 it names what lies flat there, and at the ground layer what
// stands there. Above that it names the piece whose top is still free at this cell: on the screen,
// a top covers the cells that lie as far behind the piece as it is high.
class PanelMask {
 public:
  static constexpr int GROUND_LAYER = 2, TOP_LAYER = 6;
  // A key, empty for a free place, or `blocked`.
  using Entry = FurnitureKey;
  static inline const Entry blocked = "-1";

  PanelMask() = default;
  PanelMask(RoomCell size, const std::vector<FurniturePile>& piles);

  const Entry& at(RoomCell cell, int layer) const;
  bool isTaken(RoomCell cell) const { return !at(cell, GROUND_LAYER).empty(); }
  // Whether the unflipped item finds its own layer free there. The panel's edges aren't checked.
  bool isCanAddItem(int item, RoomCell cell) const;
  std::vector<RoomCell> getFreeGrid() const;

  // What would come of putting a piece down where it is held.
  struct Trial {
    std::vector<Entry> cells;  // what each of its cells would rest on, row by row
    // Where it would stand: on the highest top that carries all of it, or else on the panel.
    std::optional<FurnitureKey> addKey;
    // A DormItemState for each cell.
    std::vector<int> states() const;
  };
  Trial getItemMask(const FurnitureAttrs& piece) const;

  // Keeps what is dragged to `wanted` inside the panel, or over the tops that reach beyond it.
  RoomCoord correctCoordByPanel(const FurnitureAttrs& piece, RoomCoord wanted) const;

 private:
  using Layers = std::array<Entry, TOP_LAYER + 1>;
  void write(const FurniturePile& pile, RoomCell origin, int depth);
  void set(RoomCell cell, int layer, const Entry& entry);
  const Layers& layersOf(RoomCell cell) const { return lookUp(cells_, cell); }
  bool isInside(RoomCell cell) const;

  RoomCell size_;
  std::map<RoomCell, Layers> cells_;
};

}  // namespace vyn
