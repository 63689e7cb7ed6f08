#pragma once

#include "game/activities/centre/event_model.h"

namespace vyn {

// Candles on the Lake: four wishes, for which all players light candles together.
class Candles : public EventModel {
 public:
  Candles();

  // How many burn for a wish, and how many it takes.
  int64_t lit(int wish) const;
  static std::string placeOf(int wish);  // where the details count them
  static int candlesPerWish();
  bool isFull(int wish) const { return lit(wish) >= candlesPerWish(); }

  static int item();
  static int64_t held();
  // With a candle, or with crystals in its place (WishCandleType).
  void light(int wish, int type, Done done);
};

}  // namespace vyn
