#include "game/events/festivals/dragon_boat/later/moonlight_race.h"

#include <gtest/gtest.h>

#include <functional>

namespace vyn {
namespace {

using Race = MoonlightRace;

// Rows a whole race. `strokes` tells how often a sign is struck while it shows.
int passed(uint64_t seed, const std::function<int(Race::Sign)>& strokes) {
  engine::Dice dice;
  dice.setSeed(seed);
  Race race(5, dice);
  while (!race.isOver()) {
    race.step();
    for (const Race::Event& event : race.takeEvents()) {
      if (event.kind != Race::Event::Show) continue;
      const auto sign = static_cast<Race::Sign>(event.number);
      for (int i = 0; i < strokes(sign); ++i) race.strike(sign);
    }
  }
  EXPECT_EQ(race.steps(), 750);
  return race.passed();
}

TEST(MoonlightRaceTest, PaddlesAndWavesAreStruckAndWhirlpoolsLeft) {
  const auto well = [](Race::Sign sign) {
    return sign == Race::Paddle ? 1 : sign == Race::Wave ? 10 : 0;
  };
  int idle = 0, waves = 0, lostToWhirlpools = 0;
  for (uint64_t seed = 0; seed < 30; ++seed) {
    EXPECT_EQ(passed(seed, well), 5);
    idle += passed(seed, [](Race::Sign) { return 0; });
    waves += 5 - passed(seed, [&](Race::Sign sign) { return sign == Race::Wave ? 9 : well(sign); });
    lostToWhirlpools += 5 - passed(seed, [](Race::Sign) { return 10; });
  }
  EXPECT_LT(idle, 10) << "only three whirlpools want no stroke at all";
  EXPECT_TRUE(waves > 40 && waves < 80) << waves << " of 120";
  EXPECT_GT(lostToWhirlpools, 30);
}

}  // namespace
}  // namespace vyn
