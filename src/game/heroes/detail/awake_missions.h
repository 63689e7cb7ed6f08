#pragma once

namespace vyn {

class HeroMainWindow;
class Item;

// Tell why the shown hero's mission can't begin, or ask whether it shall. `item` is that of the
// slot that was tapped.
void openAwakeMission(HeroMainWindow& screen, const Item& item);
void openAwakeTwiceMission(HeroMainWindow& screen);

}  // namespace vyn
