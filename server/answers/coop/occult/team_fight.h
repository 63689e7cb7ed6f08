#pragma once

#include "server/answers/coop/occult/expedition.h"

namespace server {

// The fight into which one member of an expedition invites the others. When all have accepted they
// pick their heroes, and its starter begins it. Each step returns what the client is sent about it.
class OccultTeamFight {
 public:
  static bool exists(Expedition& map) { return map.room.state().has("team_fight"); }
  static OccultTeamFight invite(Expedition& map, int64_t starter, Expedition::Stage stage);
  explicit OccultTeamFight(Expedition& map);  // refuses when there is none

  // {start_player, campaign_id, sub_id, end_time, accept_players}; team_fight_infos once formed.
  Value info();
  int64_t starter() { return info()["start_player"].integer(); }
  bool hasAccepted(int64_t member);
  bool isFormed() { return TeamPicks::areOpen(map_.room); }
  // The first who hasn't accepted or isn't ready; else the starter.
  int64_t awaited();

  Value accept(int64_t member);
  Value quit(int64_t member);  // it is off for all
  Value pick(const Value& request);
  Value setReady(bool isReady);
  void letPick(int64_t mate);  // pushes by itself
  bool areAllReady() { return isFormed() && TeamPicks(map_.room).areAllReady(); }
  // Returns {report_key, battle_report}.
  Value fight();

 private:
  Value setupOf(int64_t member);
  int newPicksOf(int64_t member);
  void end();

  Expedition& map_;
};

// Called each second: lets a mate walk, fight or answer, and ends what was waited for too long.
void takeOccultTurn(Expedition map, int64_t mate);

}  // namespace server
