#pragma once

#include "game/coop/rooms/room_rules.h"
#include "game/coop/rooms/team_room.h"
#include "game/state/hero/unit.h"

namespace vyn {

// A room whose members put one team together, which the server then lets fight. Its windows derive
// from those of team_fight_windows.h.
class TeamFightRoom : public TeamRoom {
 public:
  // What each has picked, by player id: {formation, pet, is_prepare}. `formation` has the heroes'
  // records by position; an empty one is a free slot.
  Value teamFightInfos;

  const Value& setupOf(int64_t playerID) const { return teamFightInfos[std::to_string(playerID)]; }
  const Value& ownSetup() const;
  bool isPrepared(int64_t playerID) const { return setupOf(playerID)["is_prepare"].toInt() != 0; }
  // There is only one hero of each kind in the room, whoever owns it. Only the master's pet counts.
  bool isHeroSelected(const Unit& unit) const;

  // In the order in which they are shown.
  using Seat = TeamSeat;
  virtual std::vector<Seat> seats() const;

 protected:
  using TeamRoom::TeamRoom;
  void applySetup(const Value& playerID, const Value& setup);
};

}  // namespace vyn
