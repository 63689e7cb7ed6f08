#pragma once

#include "base/data/config_table.h"
#include "engine/scene/node.h"

namespace vyn {

// Where the closed eyes are placed on the cards of images/home_card.
struct BlinkTable : ConfigTable {
  Column<int> x{this, "x"}, y{this, "y"};
  BlinkTable() { parseNamed("blink", "card"); }
};
TABLE(BlinkTable, blink)

// Makes the hero on a home card blink now and then, if the eyes are visible.
void startBlinking(Node& card, const std::string& picture);

}  // namespace vyn
