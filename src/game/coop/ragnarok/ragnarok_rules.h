#pragma once

#include "game/activities/draws/prize_pool.h"

namespace vyn {

class Unit;

// What client and server both know of the giants.
namespace ragnarok {

// A row of the table misc, without its "activity_ragnarok_".
Value setting(const char* name);
inline int ticket() { return setting("boss_ticket").toInt(); }  // for each win over the giants
inline int rune() { return setting("rune").toInt(); }           // what its shops take
inline int light() { return setting("light").toInt(); }         // what melts the ice
inline int unlockStage() { return setting("function_unlock").toInt(); }

constexpr int giants = 3;
// Before any wounds. Nothing that strengthens a giant adds to it.
int64_t lifeOf(int giant);
// Whether rooms of three are open, by the state of the map's stages.
bool areRoomsOpen(const Value& stages);

// What the ice holds, by rows of its table.
PrizePool ice();

// Everybody meets the giants in full strength, whatever the player has made of them. It changes the
// hero or pet that it is given; skills that are better already stay.
void strengthen(Unit& unit);

}  // namespace ragnarok
}  // namespace vyn
