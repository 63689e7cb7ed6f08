#pragma once

#include "server/answers/coop/rooms.h"
#include "server/growth.h"

namespace server {

// The one team that members of a room put together, and its fight. It is kept in the room's state.
//
//   TeamPicks picks(room);
//   picks.pick(request);
//   room.notify(TEAM_FIGHT_SELECT, {{"player_id", room.self()}, {"self_info", picks.of(...)}});
class TeamPicks {
 public:
  // Everybody brings what their seat says, the pet only where the fight `hasPet`.
  static TeamPicks begin(Room room, bool hasPet = true);
  static bool areOpen(Room room) { return room.state().has("picks"); }
  explicit TeamPicks(Room room);  // refuses unless they are open
  void end();

  // {formation, pet, is_prepare}, and all of them by player id.
  Value of(int64_t playerID) { return all()[std::to_string(playerID)]; }
  Value all() { return room_.state()["picks"]; }
  bool isReady(int64_t playerID) { return of(playerID)["is_prepare"].toInt() == 1; }
  bool areAllReady();

  // The player's {partner_id, pos} or {pet_id}. Refuses a kind of hero that stands in the team
  // already, and anything while the player is ready.
  void pick(const Value& request);
  // Refuses to be ready with fewer than two picks, where the seat has room for them.
  void setReady(bool isReady);
  // A mate picks the next hero, or else gets ready.
  enum Step { Nothing, Picked, GotReady };
  Step letAct(int64_t mate, const std::function<bool(const Value& hero)>& mayPick = {});

  // The pet and all heroes, for a fight of the feature's own.
  std::vector<Ref<Unit>> team();
  int64_t bringerOf(int tableID);  // of a hero; 0 for nobody

  struct Fought {
    std::string report;
    int64_t key;  // for keptReport()
    int64_t damage;
    int star;
  };
  // Against the first wave of a battle. Refuses unless all are ready; counts the player's actions.
  Fought fight(int campaignType, int battleID);

 private:
  Value& setupOf(int64_t playerID) {
    return room_.state().edit("picks").edit(std::to_string(playerID));
  }
  vyn::TeamSeat seatOf(int64_t playerID);
  bool isTaken(int tableID) { return bringerOf(tableID) != 0; }

  Room room_;
};

// The last team fight's report stays, and is fetched as a list of one {content}.
int64_t keepReport(Value& player, const std::string& report);
Value keptReport(const Value& player, const Value& key);

}  // namespace server
