#include "walks/life/search.h"

// Uses something in the bag, and looks at what comes of it.
namespace vyn {
namespace {

void useBelongings(Resident& player) {
  constexpr int rowsSeen = 30;
  if (player.manner.isShy || !player.chance(0.4) || !player.enter("backpack")) return;
  if (!isInFront("backpack")) player.stepBack();  // news of old goods
  player.tap(format("backpack/list[%d]", 1 + player.anyOf(rowsSeen)));
  if (player.tap("backpack/make_button")) Search(player, Search::Care::Curious).look();
}

const Registered<Habit> belongings{{"belongings", 68, useBelongings}};

}  // namespace
}  // namespace vyn
