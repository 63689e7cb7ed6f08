#pragma once

#include "base/vyn.h"

namespace vyn {

// A piece of spirit equipment: its shape shows the slot, its colour the quality.
struct SpiritIcon {
  Value item = {};        // the record of a piece that somebody owns, or else
  int tableID = 0;        // its row
  bool noBorder = false;  // without background and lock
  bool noLev = false;
  bool levShowTop = false;  // the level stands in the middle
};
// Replaces the piece that the container showed before: the node "spirit".
void setHunqiBorder(Node& container, const SpiritIcon& options);
// The same, and a tap shows what the piece can do.
void setHunqiAndAddTips(Node& container, const SpiritIcon& options);

}  // namespace vyn
