#pragma once

#include <cstdint>

#include "base/vyn.h"

// Items as rewards, shops and results show them. Other icons explain themselves with addTips() of
// base/widgets/tips.h:
//
//   addTips(*icon, {{"id", item}});
namespace vyn {

struct Reward;

// While held, the icon explains the reward, which may be money. `more` goes to the tips.
void addRewardTips(Node& icon, const Reward& reward, Value more = {});

// These two fill a square as high as the container, at its left end. While held, the icon explains
// the item and says how many the player owns.
void setItemAndAddTips(Node& container, int itemId, int64_t count = 0);
// The picture and the number alone.
void setItemWithoutBg(Node& container, int itemId, int64_t count = 0);

// For the tips' param of this name: the player's heroes who still lack the item, each as {hero,
// plusType}. That is 1 for one whose level is enough to wear it, else 0.
Value itemHeroList(int itemId);

}  // namespace vyn
