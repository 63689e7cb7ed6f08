#pragma once

#include "game/events/anniversaries/fourth/map/campaign_tables.h"

// The rules of the balloon trip. Its window and the server go by them.
namespace vyn {

// The trip as the details keep it: base_info {story_type, normal_process, super_star}, awards_info
// (the flags of both kinds of awards) and campaigns (the normal points, then the hard ones). A
// point's number is 0 until it is won. Its last digit is the stars, and its tens say that it was
// won before the trip was restarted.
class Trip {
 public:
  explicit Trip(const Value& trip) : trip_(trip) {}
  static Value begin();

  int branch() const { return trip_["base_info"]["story_type"].toInt(); }  // 0: none is chosen yet
  static int branchOf(int point) { return point / 100 % 10; }
  static int start();             // of the normal mode
  static int headOf(int branch);  // the branch's first point
  bool isHardOpen() const;        // an end of the normal mode was reached once

  static bool isHard(int point);
  int value(int point) const;
  int stars(int point) const { return value(point) % 10; }
  bool isOnWay(int point) const { return branchOf(point) == 0 || branchOf(point) == branch(); }
  int current() const;  // the last normal point that was won; the start when there is none
  int next() const;     // the one to play; 0 at the end of a way

  // What progress brings in the normal mode, and stars in the hard one.
  struct Award {
    int need = 0, gift = 0;
    int64_t reached = 0;
    bool isTaken = false;
    bool isDue() const { return !isTaken && reached >= need; }
  };
  Award award(bool isHardMode, int id) const;
  bool isAwardDue(bool isHardMode) const;

  // Why a point can't be played now, as the key of a translation; empty when it can.
  std::string refusal(int point) const;
  // The points on show, in the order in which they are drawn. Until the story has continued, only
  // those that were won.
  std::vector<int> shown(bool isHardMode, bool hasNext) const;

 private:
  const Value trip_;
};

// Record a won fight, and a restart, which leaves only the tens of each point.
void winTripPoint(Value& trip, int point, int star);
void restartTrip(Value& trip);

}  // namespace vyn
