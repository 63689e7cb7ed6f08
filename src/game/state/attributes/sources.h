#pragma once

#include "game/state/attributes/attr_values.h"

namespace vyn {
class Hero;
class Unit;
}  // namespace vyn

// Where the attributes of heroes and pets come from. Each source gives all types at once, and adds
// its own parts in a fixed order: servers work out the same sums and compare them.
namespace vyn::sources {

// What each main attribute gains with the colours up to this one.
double colorTerm(int color);

AttrValues initial(const Unit& unit);
AttrValues previousEquipment(const Unit& unit);  // all that it wore before
AttrValues equipment(const Unit& unit);          // with what a hero has in its house
AttrValues enchantments(const Unit& unit);
AttrValues practice(const Unit& unit);  // points and awards
AttrValues skills(const Unit& unit);

AttrValues enhancedEquipment(const Hero& hero);
AttrValues houseEquipment(const Hero& hero);
AttrValues houseGrowth(const Hero& hero);  // shares of its growth
AttrValues skillBooks(const Hero& hero);
AttrValues conquerSchool(const Hero& hero);
AttrValues courses(const Hero& hero);
AttrValues feeding(const Hero& hero);
AttrValues breach(const Hero& hero);
AttrValues spirits(const Hero& hero);
AttrValues inscriptionSuit(const Hero& hero);

// Some sources have one value for display and another for fights.
enum class For { Show, Battle };
AttrValues inscriptions(const Hero& hero, For use);  // with their suit
AttrValues elements(const Hero& hero, For use);
AttrValues album(const Hero& hero, For use);

}  // namespace vyn::sources
