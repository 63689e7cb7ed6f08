#pragma once

#include "game/events/common/point_track.h"
#include "server/world.h"

// The server's side of a PointTrack. `place` is where the player's details keep points,
// award_step_n and award_step_s.
namespace server {

// Sells points up to the next level, no more.
void buyPoints(Value& place, Value& player, const vyn::PointTrack& track, int points);
// Grants all gifts of the levels reached that the player may have, and returns them as awards;
// refuses when none is left.
Value takeLevelGifts(Value& place, Value& player, const vyn::PointTrack& track);
// Sends them by mail when the event is over.
void mailLevelGifts(const Value& place, Value& player, const vyn::PointTrack& track,
                    const std::string& event);

}  // namespace server
