#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/windows/layout_host.h"
#include "game/state/backpack/item.h"

// What the screens of the bag and of equipment say about an item.
namespace vyn {

// One line about what an item adds: "Attack +12".
struct AttrRow {
  std::string name;
  std::optional<double> value = {};  // a heading has none
  std::string suffix = {};
  double fumo = 0;  // what enchanting adds on top
  std::optional<Color> color = {};

  std::string valueText() const;  // "+12%", "-5", or ""
};

// A row for each attribute. Strength, wisdom and agility share one when they are the same.
std::vector<AttrRow> attrRows(const Item::Attributes& attrs, const Item::Attributes& fumo = {});
// An inscription's attribute, and then its suit with the suit's first attribute.
std::vector<AttrRow> inscriptionRows(int itemID);
// A node of that width, 30 high for each line of the name.
Ref<Node> makeAttrLine(const AttrRow& row, float width);

// Fills the count of "You have 12 in the bag", and moves what follows it.
void showHeldCount(LayoutHost& host, std::string_view count, std::string_view suffix, int64_t held);
// Empties the container first.
void showItemIcon(Node& container, int itemID, int64_t count = 0);
// Marks the node as the selected one of its list, until the mark is taken away.
Ref<Node> addPulsingMark(Node& chosen, float scale = 1);

bool isFragmentItem(int itemID);

}  // namespace vyn
