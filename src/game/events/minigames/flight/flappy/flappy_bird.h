#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "game/events/common/point_track_view.h"
#include "game/events/common/saved_run.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// The flying game as the server keeps it: the flights that are left, the partners, the day's
// missions, the points and what they have brought, and the place in the ranking.
class FlappyBird : public EventModel {
 public:
  FlappyBird() : EventModel(Activities::FlappyBird) {}

  struct Mission {
    int id, count;
    bool isAwarded;
    bool isDone() const;
  };

  int heroIndex = 1;  // the partner who was chosen last

  const Value& baseInfo() const { return details()["base_info"]; }
  int challengeTimes() const { return baseInfo()["challenge_times"].toInt(); }  // flights left
  int playTimes() const { return baseInfo()["play_times"].toInt(); }            // flights made
  bool isUnlocked(int partner) const;
  TrackPlace place() const;
  std::vector<Mission> missions() const;
  bool isMissionDue() const;                   // its points can be claimed
  bool isLevelDue() const;                     // its gifts can be claimed
  Detail<Value> rankInfo{*this, "rank_info"};  // {score, self_rank}

  Request<> getInfo{
      *this, mid::FLAPPY_BIRD_GET_INFO, {}, keeps("base_info", "mission_list", "rank_info")};
  Request<> getRankList{*this, mid::FLAPPY_BIRD_GET_RANK_LIST, {}};
  void startGame(int partner, Done done);
  Request<int, int, int, int, int> endGame{*this,
                                           mid::FLAPPY_BIRD_END_GAME,
                                           {"hero_idx", "score", "cross_num", "skill_num", "coin"},
                                           keeps(points, "mission_list", "rank_info"),
                                           [this](const Value&) { flight.finish(); }};
  SavedRun flight{{.event = *this,
                   .place = "flight",
                   .name = "flappy_flight",
                   .end = [this](const Value& reached, Done done) {
                     const auto number = [&](size_t place) { return reached[place].toInt(); };
                     endGame(number(0), number(1), number(2), number(3), number(4), done);
                   }}};
  Request<int> unlockHero{
      *this, mid::FLAPPY_BIRD_UNLOCK_HERO, {"hero_idx"}, keeps(Kept{"status", "base_info.status"})};
  void getAward(int mission, Done done = {});
  Request<int> buyPoint{*this, mid::FLAPPY_BIRD_POINT_BUY, {"num"}, keeps(points)};
  Request<> getPointAward{*this,
                          mid::FLAPPY_BIRD_POINT_AWARD,
                          {},
                          grants,
                          keeps(Kept{"award_step_n", "base_info.award_step_n"},
                                Kept{"award_step_s", "base_info.award_step_s"})};

 private:
  static inline const Kept points{"points", "base_info.points"};
};

}  // namespace vyn
