#include <gtest/gtest.h>

#include <algorithm>

#include "game/events/festivals/dragon_boat/common/race_stage.h"
#include "game/events/festivals/dragon_boat/first/boat_race.h"
#include "walks/features/boat_pilot.h"

namespace vyn {
namespace {

using Setup = BoatRace::Setup;

BoatRace begun(const Setup& setup, uint64_t seed = 1) {
  engine::Dice dice;
  dice.setSeed(seed);
  BoatRace race(setup, dice);
  while (race.state() == BoatRace::State::Countdown) race.step();
  return race;
}

// A whole stroke: the paddle dips, and leaves the water.
BoatRace::Stroke stroke(BoatRace& race, BoatRace::Side side) {
  const BoatRace::Stroke done = race.row(side);
  race.release(side);
  return done;
}

double rowedBy(BoatPilot::Skill skill, int boat, uint64_t seed) {
  BoatRace race = begun({.boat = boat, .freeRun = 1000. * (boat - 1)}, seed);
  BoatPilot pilot(skill, seed);
  while (race.state() == BoatRace::State::Running) {
    if (const auto side = pilot.strike(race)) stroke(race, *side);
    race.step();
  }
  return static_cast<double>(race.time()) / 100;
}
double middleTime(BoatPilot::Skill skill, int boat) {
  std::vector<double> times;
  for (uint64_t seed = 0; seed < 51; ++seed) times.push_back(rowedBy(skill, boat, seed));
  std::ranges::sort(times);
  return times[25];
}

// Better hands and better boats are both worth having, and nobody waits for minutes.
TEST(BoatRaceTest, PracticeAndBoatsMakeFaster) {
  for (int boat = 1; boat <= 4; ++boat) {
    const double slow = middleTime(BoatPilot::beginner, boat),
                 usual = middleTime(BoatPilot::ordinary, boat),
                 fast = middleTime(BoatPilot::practised, boat);
    std::printf("boat %d: %.2f, %.2f, %.2f seconds\n", boat, slow, usual, fast);
    EXPECT_TRUE(slow > usual && usual > fast) << boat;
    EXPECT_LT(slow, 70) << boat;
    EXPECT_GT(fast, BoatRace::fewestSeconds) << boat;
  }
  EXPECT_GT(middleTime(BoatPilot::ordinary, 1), middleTime(BoatPilot::ordinary, 4) + 5);
}

TEST(BoatRaceTest, StrokesCountInTurn) {
  using Stroke = BoatRace::Stroke;
  BoatRace race = begun({});
  EXPECT_EQ(stroke(race, BoatRace::Left), Stroke::Good);
  EXPECT_DOUBLE_EQ(race.speed(), 2);
  EXPECT_EQ(stroke(race, BoatRace::Right), Stroke::Good);
  EXPECT_EQ(stroke(race, BoatRace::Left), Stroke::Good);
  const double before = race.speed();
  EXPECT_EQ(stroke(race, BoatRace::Left), Stroke::Bad);
  EXPECT_DOUBLE_EQ(race.speed(), before / 2);
  EXPECT_EQ(stroke(race, BoatRace::Right), Stroke::Good);
}

TEST(BoatRaceTest, APaddleThatIsStillInTheWaterKeepsItsTurn) {
  using Stroke = BoatRace::Stroke;
  BoatRace race = begun({});
  EXPECT_EQ(race.row(BoatRace::Left), Stroke::Good);
  EXPECT_EQ(race.row(BoatRace::Right), Stroke::Good);
  race.release(BoatRace::Left);
  EXPECT_EQ(race.row(BoatRace::Left), Stroke::Bad) << "the right one was not lifted yet";
  race.release(BoatRace::Right);
  EXPECT_EQ(race.row(BoatRace::Left), Stroke::Good);
}

TEST(BoatRaceTest, AWhirlpoolLeavesTheOtherSideFree) {
  BoatRace race = begun({});
  const BoatRace::Whirlpool next = race.whirlpools().front();
  EXPECT_EQ(next.side, next.start % 2 == 1 ? BoatRace::Left : BoatRace::Right);
  const auto free = next.side == BoatRace::Left ? BoatRace::Right : BoatRace::Left;
  while (race.steps() < next.start - 30) race.step();
  EXPECT_TRUE(race.danger() && !race.danger()->isHere);
  EXPECT_DOUBLE_EQ(race.danger()->left, 50);
  while (race.steps() < next.start) race.step();
  for (int i = 0; i < 3; ++i) EXPECT_EQ(stroke(race, free), BoatRace::Stroke::Good);
  EXPECT_EQ(stroke(race, next.side), BoatRace::Stroke::Bad);
  while (race.steps() < next.start + next.length) race.step();
  EXPECT_EQ(race.whirlpools().size(), 4);
}

TEST(BoatRaceTest, ABoatRunsByItselfAtFirst) {
  BoatRace race = begun({.boat = 4, .freeRun = 3000});
  EXPECT_EQ(stroke(race, BoatRace::Left), BoatRace::Stroke::None);
  while (race.covered() <= 3000) {
    EXPECT_DOUBLE_EQ(race.speed(), BoatRace::runSpeed);
    race.step();
  }
  EXPECT_LT(race.speed(), BoatRace::runSpeed);
  EXPECT_NE(stroke(race, BoatRace::Left), BoatRace::Stroke::None);
}

TEST(BoatRaceTest, ABoatWithoutStrokesRunsOutOfTime) {
  BoatRace race = begun({.rivals = {50, -1, 0}});
  EXPECT_EQ(race.rivals().size(), 1) << "a rival who gave up isn't met";
  while (race.state() == BoatRace::State::Running) race.step();
  EXPECT_EQ(race.state(), BoatRace::State::TimedOut);
  EXPECT_EQ(race.steps(), 5400);
}

TEST(RaceClockTest, CountsWholeHundredths) {
  for (const auto& [seconds, text] :
       {std::pair{83.456, "01'23\"45"}, {59.999, "00'59\"99"}, {1.13, "00'01\"13"}}) {
    EXPECT_EQ(raceClock(hundredthsOf(seconds)), text);
  }
}

}  // namespace
}  // namespace vyn
