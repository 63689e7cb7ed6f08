#pragma once

#include <vector>

#include "engine/core/value.h"

namespace vyn {

// One open land of a garden and the plant on it, for the client and the server alike.
struct GardenLand {
  static constexpr int64_t unit = 600;  // seconds; growth, thirst and fertiliser count in these

  int id = 0;
  bool isPlanted = false;
  int flower = 0;  // a row of the flower table, which records call seed_id
  int64_t endTime = 0, thirstyTime = 0;
  int thirstyValue = 0;  // units of thirst before the last watering
  int fertilizeTimes = 0, stealTimes = 0;
  std::vector<int> stealPlayers = {};

  static GardenLand from(const engine::Value& record);

  bool isOpen() const { return id != 0; }
  bool isRipe(int64_t now) const { return isPlanted && endTime <= now; }
  bool isGrowing(int64_t now) const { return isPlanted && endTime > now; }
  bool isThirsty(int64_t now) const { return isGrowing(now) && thirstyTime <= now; }
  bool wasPickedBy(int64_t player) const;
  bool isPickedBare() const;  // no more visitors may
  bool mayBePickedBy(int64_t visitor, int64_t now) const {
    return isRipe(now) && !isPickedBare() && !wasPickedBy(visitor);
  }
  // The units of thirst that cost flowers: up to a limit, and no more once the flower is ripe.
  int thirst(int64_t now) const;
  // Flowers for its owner.
  int harvest(int64_t now) const;
};

// What one fertiliser takes off the growth.
int64_t fertiliserSeconds();

}  // namespace vyn
