#pragma once

#include "base/windows/widget.h"
#include "engine/widgets/list_view.h"

namespace vyn {

class Hero;

// One line of the list of a hero's attributes.
struct AttributeRow {
  std::string title;
  std::string base = {}, bonus = {};  // a heading has neither
};
// Its growth, its attributes, and below a heading of their own what books add.
std::vector<AttributeRow> attributeRowsOf(const Hero& hero);

// For a list 500 wide: the hero's roles as a chart, its story and those rows.
std::vector<Ref<Node>> attributeSheet(const Hero& hero);

}  // namespace vyn
