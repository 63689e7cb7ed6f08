#pragma once

#include "game/activities/centre/event_model.h"
#include "game/activities/draws/prize_pool.h"

namespace vyn {

// Pop the Balloons: darts for nine balloons on a wall, and then for the next wall. Its details hold
// the `wall`, what was `popped` on it by place, and the state of its `pool`.
class Balloons : public EventModel {
 public:
  static constexpr int onWall = 9;
  enum Claim { popOne = 1, newOnes = 2 };  // sent as sub_award_id

  Balloons();

  static int dart();
  static int64_t held();  // darts
  // What is in the balloons of a wall: rows of the table activityBalloonDropbox.
  static PrizePool prizesOf(int wall);
  // The price of a new wall before this one is done; below 0 if there are no more today.
  static int priceOfNew(const Value& details);

  void pop(int place, Done done = {});
  void hangNew(Done done = {});
  void buyDarts(int count, Done done = {});
};

}  // namespace vyn
