#pragma once

#include "game/state/attributes/attr_values.h"

namespace vyn {

class Hero;

// What the list of a hero's attributes shows, of all types at the price of one.
struct ListedAttrs {
  AttrValues total, withoutBooks, ofBooks;
  AttrValues bonus;  // what it has from equipment, skills and the like
};
ListedAttrs listedAttrsOf(const Hero& hero);

}  // namespace vyn
