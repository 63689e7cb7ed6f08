#pragma once

#include "base/models/model.h"

namespace vyn {

// Turns crystals into gold. Each use of a day costs more of them, and luck may multiply the gold.
class GoldenHand : public BaseModel {
 public:
  void useGoldenHand(Done done = {});
  // Ten times the gold for some more crystals, with a daily limit of its own.
  void useTenfoldGoldenHand(Done done = {});
  // Loads how often that was done today. `done` is called only on success.
  void checkTenfoldUseTimes(Done done = {});
  int tenfoldTimes = 0;

  // The last use of either kind.
  int64_t coinNum = 0;   // the gold that it gave
  int64_t diamond = 0;   // the crystals that it took
  int crit = 1;          // how luck had multiplied the gold
  int buyManaTimes = 0;  // today's single uses, after the last of them

  // The next use.
  int price() const;
  int tenfoldPrice() const;
  int64_t minGold() const;
  int usesLeft() const;  // today
  int usesPerDay() const;

  // The next uses that all cost the same.
  struct Row {
    int uses;
    int64_t cost, minGold;
  };
  Row nextRow() const;

  // What the n-th use of a day gives at least.
  static int64_t minGold(int64_t playerLevel, int use);

 private:
  void applyResult(const Value& reply);
};

}  // namespace vyn
