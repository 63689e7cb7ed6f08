#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "game/events/common/point_track_view.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// Bubble Reef: one game after the other against a chain of bosses, whom the fish of the board
// drive away.
class BeachActivity : public EventModel {
 public:
  BeachActivity() : EventModel(Activities::BEACH) {}

  Detail<bool> isStart{*this, "is_fighting"};  // a game is running
  Detail<int> startTimes{*this, "play_times"};
  Detail<int> bossID{*this, "boss_index"};
  Detail<int> bossHp{*this, "boss_hp"};
  int matrixID() const;  // the layout of the board
  Detail<int> canAttackTimes{*this, "can_attack_times"};
  Detail<int> buyAttackTimes{*this, "buy_attack_times"};
  Detail<int> buyCritTimes{*this, "buy_critical_times"};
  TrackPlace place() const;
  bool isLevelDue() const;  // a reached level still has gifts to claim
  int64_t endTime() const { return details()["end_time"].integer(period().end); }

  bool isGameOver() const;  // the last boss is gone
  int critPrice() const;
  int attackPrice() const;

  Request<> startBeach{*this, mid::START_BEACH, {}, keepsGame()};
  void attack(const std::vector<int>& path, bool isCritical, Done done);
  // The awards in its reply, once the boss is gone. The window shows them.
  static const Value& awardsOf(const Value& reply);
  Request<> buyAttack{*this, mid::BUY_ATTACK_TIMES, {}, keepsGame()};
  Request<> giveUpGame{
      *this,
      mid::BEACH_GIVE_UP,
      {},
      [this](const Value&) { activityList().setDetail(activity, "is_fighting", 0); },
      keepsGame()};
  Request<int> buyPoint{*this, mid::BEACH_POINT_BUY, {"num"}, keeps("points")};
  Request<> getPointAward{
      *this, mid::BEACH_POINT_AWARD, {}, grants, keeps("award_step_n", "award_step_s")};

 private:
  // Keeps whatever a reply says about the game.
  std::function<void(const Value& reply)> keepsGame();
};

}  // namespace vyn
