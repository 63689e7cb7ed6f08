#pragma once

#include <functional>
#include <vector>

namespace vyn {

// A track of levels that points reach. Each has two gifts: one for everybody, and one for those who
// hold an item. Windows and the server go by the same track (point_track_view.h shows it).
struct PointTrack {
  struct Gift {
    int item = 0;  // below 0 money, as in rewards
    int count = 0;
  };

  int levels = 0;
  std::function<int(int level)> pointLev;  // the points that reach it, from the beginning
  std::function<Gift(int level)> normal, special;
  int unlockItem = 0;       // opens the special gifts
  double exchangeRate = 0;  // crystals for a point

  // The highest level that these points reach, 0 for none.
  int levelAt(int points) const;
  // How far they are on the way to the next one; at the top, beyond the level before it.
  struct Progress {
    int done, span;
    // What has begun is never shown as nothing, and what isn't full never as full.
    float percent() const;
  };
  Progress progressAt(int points) const;
  int pointsMissing(int points) const;  // to the next level; 0 at the top
  int price(int points) const;          // in crystals

  // What a claim pays after the levels that were paid before.
  std::vector<Gift> due(int points, int paidNormal, int paidSpecial, bool hasItem) const;
};

}  // namespace vyn
