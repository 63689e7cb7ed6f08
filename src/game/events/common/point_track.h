#pragma once

#include <functional>
#include <vector>

namespace vyn {

// A track of levels that points reach. Each has two gifts: one for everybody, and one for those who
// hold an item. Windows and the server use the same track (point_track_view.h shows it).
struct PointTrack {
  struct Gift {
    int item = 0;  // below 0 a currency, as in rewards
    int count = 0;
  };

  int levels = 0;
  std::function<int(int level)> pointLev;  // the total points that it takes
  std::function<Gift(int level)> normal, special;
  int unlockItem = 0;       // opens the special gifts
  double exchangeRate = 0;  // crystals for a point

  // The highest level that these points reach, 0 for none.
  int levelAt(int points) const;
  // The progress towards the next level; at the top, the points beyond the level before it.
  struct Progress {
    int done, span;
    // Never 0 once there is some progress, and never 100 before it is complete.
    float percent() const;
  };
  Progress progressAt(int points) const;
  int pointsMissing(int points) const;  // to the next level; 0 at the top
  int price(int points) const;          // in crystals

  // The gifts that a claim brings, without those of levels that were already paid.
  std::vector<Gift> due(int points, int paidNormal, int paidSpecial, bool hasItem) const;
};

}  // namespace vyn
