#include <gtest/gtest.h>

#include <map>

#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"
#include "tests/game/events/festivals/chocolate/fruit/fruit_player.h"

namespace vyn {
namespace {

using Body = FruitGame::Body;
using FruitEvent = FruitGame::Event;
using Step = FruitGame::Step;

struct FruitTest : testing::Test {
  FruitTest() { engine::files().setSearchFolders({engine::contentFolder()}); }
};

constexpr FruitPlayer careless{.reaction = 0.35, .error = 0.35, .plans = false};
constexpr FruitPlayer practised{.reaction = 0.2, .error = 0.04};

// The median of fifteen runs.
FruitResult usual(int mode, const FruitPlayer& player, int FruitResult::*by) {
  std::vector<FruitResult> results;
  for (uint64_t seed = 1; seed <= 15; ++seed) results.push_back(playFruit(mode, player, seed));
  std::ranges::sort(results, {}, by);
  return results[7];
}

TEST_F(FruitTest, EverybodyClearsTheFirstLevelAndThePractisedTheFifth) {
  for (uint64_t seed = 1; seed <= 15; ++seed) {
    EXPECT_GE(playFruit(FruitGame::Unlimit, careless, seed).stagesCleared, 1);
  }
  EXPECT_LE(usual(FruitGame::Unlimit, careless, &FruitResult::stagesCleared).stagesCleared, 2);
  EXPECT_GE(usual(FruitGame::Unlimit, practised, &FruitResult::stagesCleared).stagesCleared, 5);
  EXPECT_GE(usual(FruitGame::Normal, practised, &FruitResult::points).points,
            1.2 * usual(FruitGame::Normal, careless, &FruitResult::points).points);
}

TEST_F(FruitTest, ImpossibleResultsAreRecognised) {
  EXPECT_TRUE(FruitGame::isPossible(FruitGame::Normal, 40, 800));
  EXPECT_FALSE(FruitGame::isPossible(FruitGame::Normal, 40, 2'000));
  EXPECT_FALSE(FruitGame::isPossible(FruitGame::Normal, 40, -1));
  EXPECT_FALSE(FruitGame::isPossible(FruitGame::Unlimit, 100, 500, 3)) << "three take two minutes";
  for (uint64_t seed = 1; seed <= 5; ++seed) {
    const FruitResult run = playFruit(FruitGame::Unlimit, practised, seed);
    EXPECT_TRUE(
        FruitGame::isPossible(FruitGame::Unlimit, run.seconds, run.points, run.stagesCleared));
  }
}

// Each kind comes in its time, and as often as was drawn for it, whatever the dice say in between.
TEST_F(FruitTest, ASpawnerBringsAllThatItHolds) {
  const ActivityChocolateFruitTable& fruits = *tables::activityChocolateFruit;
  for (int stage : {1, 3, 15}) {
    for (uint64_t seed = 1; seed <= 20; ++seed) {
      engine::Dice dice;
      dice.setSeed(seed);
      FruitSpawner spawner(stage, dice);
      std::map<int, int> born;
      for (int step = 1; step <= 40 * FruitSpawner::stepsPerSecond; ++step) {
        for (int kind : spawner.next(step, dice)) {
          ++born[kind];
          EXPECT_GT(step, 30 * fruits.open(kind)[0]);
          EXPECT_LE(step, 30 * fruits.open(kind)[1]);
        }
      }
      for (int kind : fruits.ids()) {
        EXPECT_LE(born[kind], FruitSpawner::max(kind, stage));
        EXPECT_GE(born[kind], stage == 1 ? fruits.num(kind)[0] : 1);
      }
    }
  }
}

TEST_F(FruitTest, AThrowLeadsThroughItsTarget) {
  const engine::Point from{300, 126}, to{1157, 285};
  double speedY = 18;
  const double gravity = -0.45, speedX = FruitGame::speedTo(from, to, gravity, speedY);
  engine::Point place = from;
  while (speedY > 0 || place.y > to.y) {
    place =
        place + engine::Point{static_cast<float>(speedX), static_cast<float>(speedY + gravity / 2)};
    speedY += gravity;
  }
  EXPECT_NEAR(place.x, to.x, std::abs(speedX));
  // A target above the top of the flight still gives a number.
  EXPECT_TRUE(std::isfinite(FruitGame::speedTo({0, 0}, {100, 900}, gravity, 5)));
  EXPECT_EQ(FruitGame::speedTo({0, 0}, {100, 0}, gravity, 0), 0);
}

TEST_F(FruitTest, TheCooksStandBesideTheCloth) {
  EXPECT_EQ(FruitGame::bodyAt({0, 90}), Body::None);
  EXPECT_EQ(FruitGame::bodyAt({-130, 60}), Body::OuterLeft);
  EXPECT_EQ(FruitGame::bodyAt({-100, 60}), Body::InnerLeft);
  EXPECT_EQ(FruitGame::bodyAt({105, 60}), Body::InnerRight);
  EXPECT_EQ(FruitGame::bodyAt({140, 60}), Body::OuterRight);
  EXPECT_EQ(FruitGame::bodyAt({-122, 150}), Body::None) << "above the hat";
  EXPECT_EQ(FruitGame::bodyAt({-122, -5}), Body::None);
  EXPECT_EQ(FruitGame::bodyAt({-122, 900}), Body::None);
}

struct FruitGameTest : FruitTest {
  void begin(int mode, uint64_t seed) {
    dice.setSeed(seed);
    game.emplace(mode, dice);
  }
  // Plays until `what` has happened to a thing of this kind. The cooks stay where they are.
  std::optional<FruitEvent> await(FruitEvent::What what, int kind) {
    for (uint64_t seed = 1; seed < 100; ++seed) {
      begin(FruitGame::Unlimit, seed);
      while (game->step() == Step::Going) {
        for (const FruitEvent& one : game->events()) {
          if (one.what == what && one.kind == kind) return one;
        }
      }
    }
    return {};
  }
  engine::Dice dice;
  std::optional<FruitGame> game;
};

TEST_F(FruitGameTest, TheCooksRunAFifteenthOfTheWayButNotTooSlowly) {
  begin(FruitGame::Normal, 1);
  EXPECT_TRUE(game->touch(940));
  game->step();
  EXPECT_FLOAT_EQ(game->catcher(), 660);
  game->moveTouch(game->catcher() + 100);
  game->step();
  EXPECT_FLOAT_EQ(game->catcher(), 672);
  game->moveTouch(game->catcher() + 6);
  game->step();
  EXPECT_FLOAT_EQ(game->catcher(), 672.4f);
  game->moveTouch(5'000);
  for (int i = 0; i < 60; ++i) game->step();
  EXPECT_FLOAT_EQ(game->catcher(), 1190);
}

TEST_F(FruitGameTest, ABombOnTheClothCostsPointsAndStunsForASecond) {
  ASSERT_TRUE(await(FruitEvent::OnCloth, ActivityChocolateFruitTable::Bomb));
  EXPECT_GE(game->points(), 0) << "never below zero";
  EXPECT_GE(game->bombs(), 1);
  EXPECT_TRUE(game->isStunned());
  EXPECT_FALSE(game->touch(100));
  for (int i = 0; i < 29; ++i) game->step();
  EXPECT_TRUE(game->isStunned());
  game->step();
  EXPECT_FALSE(game->isStunned());
}

TEST_F(FruitGameTest, AnOrangeIsThrownOnTwiceAndThenFallsIntoTheBasket) {
  const std::optional<FruitEvent> first = await(FruitEvent::ThrownOn, 4);
  ASSERT_TRUE(first);
  auto orange = [&] {
    return std::ranges::find(game->fruits(), first->fruit, &FruitGame::Fruit::number);
  };
  EXPECT_EQ(orange()->touches, 1);
  EXPECT_GT(orange()->speedY, 0);
  const int before = game->points();
  for (int throws = 1; orange() != game->fruits().end();) {
    const FruitGame::Fruit now = *orange();
    const bool isRising = now.speedY > 0;
    if (!isRising && throws == 1) game->touch(now.place.x + 3 * static_cast<float>(now.speedX));
    ASSERT_EQ(game->step(), Step::Going);
    for (const FruitEvent& one : game->events()) {
      throws += one.fruit == first->fruit && one.what == FruitEvent::ThrownOn;
      if (one.fruit == first->fruit && one.what == FruitEvent::InBasket) {
        EXPECT_EQ(throws, 2);
        EXPECT_EQ(one.points, 30);
        EXPECT_GE(game->points(), before);
        return;
      }
    }
  }
  FAIL() << "the fruit never reached the basket";
}

TEST_F(FruitGameTest, LeavingDuringAPauseKeepsThePoints) {
  ASSERT_TRUE(await(FruitEvent::InBasket, 3));
  const int points = game->points();
  game->setPaused(true);
  EXPECT_EQ(game->step(), Step::Going);
  game->leave();
  EXPECT_EQ(game->step(), Step::Over);
  EXPECT_EQ(game->points(), points);
  EXPECT_FALSE(game->touch(100));
}

TEST_F(FruitGameTest, ANormalRunIsOneStageLong) {
  begin(FruitGame::Normal, 3);
  int steps = 0;
  while (game->step() == Step::Going) ++steps;
  EXPECT_EQ(steps, 40 * FruitGame::stepsPerSecond);
  EXPECT_EQ(game->secondsShown(), 0);
  EXPECT_EQ(game->stagesCleared(), 0);
}

}  // namespace
}  // namespace vyn
