#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "game/events/common/saved_run.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// The lantern regatta: the races that are left, who was fastest on each day, and the race that is
// rowed.
//
// There are eight boards: 0 is that of the whole event, 1 to 7 are its days. An entry has the place
// (rank), the time (cost_time, in seconds), the boat and its crew, and who it is.
class DragonBoat : public EventModel {
 public:
  DragonBoat() : EventModel(Activities::DragonBoat) {}
  static constexpr int boards = 8;

  Detail<int> getTimes{*this, "times"};  // races left
  int getBuyTimesCost() const;
  static bool hasCrystals(int price);  // says so if not
  Detail<int> getLastBoatID{*this, "boat_id", 1};

  // {rank_list, self_rank}; nothing for a day that is still to come.
  const Value& getRankData(int board) const { return ranks_[keyOf(board)]; }
  // Those around the player.
  const Value& getSelfRankInfos(int board) const { return ownRanks_[keyOf(board)]; }
  Value getSelfRank(int board) const;  // the player's entry; rank and time are 0 without one

  const Value& getMatchPlayers() const { return rivals_; }  // of the race that was begun last

  // The first three call `done` only on success.
  void loadInfo(Done done = {});
  void buyTimes(Done done);
  void startBoating(int boat, Done done);
  // Without a time the race was given up. What it brings is the player's at once.
  struct Result {
    std::optional<int64_t> hundredths;
    std::vector<int64_t> crew;
    int boat;
  };
  void endBoating(const Result& result, Done done);

  SavedRun race{
      {.event = *this,
       .place = "race",
       .name = "lantern_race",
       .end = [this](const Value& result, Done done) { tellResult(result, done, Show::AtOnce); }}};
  void keepRace(const Result& result) { race.keep(told(result)); }
  int rejoinRace();  // whose start wasn't confirmed; returns its boat

 private:
  static std::string keyOf(int board) { return std::to_string(board > 0 ? board : -1); }
  static Value told(const Result& result);
  void tellResult(const Value& result, Done done, Show show);
  void applyRanks(const Value& reply);

  Value ranks_, ownRanks_, rivals_;
};

}  // namespace vyn
