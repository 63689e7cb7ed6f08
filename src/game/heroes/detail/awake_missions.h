#pragma once

namespace vyn {

class HeroMainWindow;
class Item;

// Say why the shown hero's mission can't begin, or ask whether to begin it. `item` is the one in
// the slot that was tapped.
void openAwakeMission(HeroMainWindow& screen, const Item& item);
void openAwakeTwiceMission(HeroMainWindow& screen);

}  // namespace vyn
