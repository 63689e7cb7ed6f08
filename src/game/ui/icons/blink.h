#pragma once

#include "base/data/config_table.h"
#include "engine/scene/node.h"

namespace vyn {

// Where the shut eyes lie on the cards of images/home_card.
struct BlinkTable : ConfigTable {
  Column<int> x{this, "x"}, y{this, "y"};
  BlinkTable() { parseNamed("blink", "card"); }
};
TABLE(BlinkTable, blink)

// Whoever is on a home card closes the eyes now and then, if they can be seen.
void startBlinking(Node& card, const std::string& picture);

}  // namespace vyn
