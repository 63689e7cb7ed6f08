#pragma once

#include "game/state/attributes/attr_values.h"

namespace vyn {

class Hero;

// What a hero's attribute list shows, calculated for all types at the cost of one.
struct ListedAttrs {
  AttrValues total, withoutBooks, ofBooks;
  AttrValues bonus;  // what it has from equipment, skills and the like
};
ListedAttrs listedAttrsOf(const Hero& hero);

}  // namespace vyn
