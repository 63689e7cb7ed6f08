#pragma once

#include "game/activities/centre/event_model.h"

namespace vyn {

// Snowball Weather: figures run through the snow, and each one that is hit counts. The details
// hold the hits as `score`, and how often a super ball was given for bought crystals.
class SnowBall : public EventModel {
 public:
  SnowBall();

  enum Ball { Plain = 1, Super = 2 };  // a super ball always hits
  static int itemOf(Ball ball);
  // The chance that a plain ball hits somebody who runs at this speed.
  static double chance(double speed);

  Detail<int> score{*this, "score"};
  void loadInfo(Done done) { load(std::move(done)); }
  // The reply's `hit` says whether it hit.
  void throwAt(int figure, Ball ball, Done done);
  void buySnowBall(Done done = {});
  void getRankList(Done done);
  const Value& rankInfo() const { return rankInfo_; }  // as last loaded

 private:
  Value rankInfo_;
};

// The figures that run past, by their models.
struct ActivitySnowBallTable : ConfigTable {
  Column<double> speed{this, "base_speed"};
  ActivitySnowBallTable() { parse("activity_snowball", "model_id"); }
};
TABLE(ActivitySnowBallTable, activitySnowBall)

}  // namespace vyn
