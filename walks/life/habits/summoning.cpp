#include "walks/life/resident.h"

// Calls heroes with what has been saved up.
namespace vyn {
namespace {

void summon(Resident& player) {
  for (const char* lantern : {"summon/crystal_ten", "summon/mana_ten"}) {
    if (!player.chance(0.5) || !player.enter("summon")) continue;
    player.wait(0.4);
    player.tapAndAnswer(lantern);
  }
}

const Registered<Habit> summoning{{"summoning", 45, summon}};

}  // namespace
}  // namespace vyn
