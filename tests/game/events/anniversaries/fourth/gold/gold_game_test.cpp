#include <gtest/gtest.h>

#include <map>
#include <tuple>

#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "tests/game/events/anniversaries/fourth/gold/gold_player.h"

namespace vyn {
namespace {

using Step = GoldGame::Step;

struct GoldTest : testing::Test {
  GoldTest() { engine::files().setSearchFolders({engine::contentFolder()}); }
};

// How many of fifty runs clear the level, in percent.
int clearing(int level, const GoldPlayer& player, int mode = GoldGame::Normal) {
  int cleared = 0;
  for (uint64_t seed = 1; seed <= 50; ++seed) {
    cleared += 2 * (playGold(mode, player, seed).levelsCleared >= level);
  }
  return cleared;
}

TEST_F(GoldTest, EverybodyClearsTheFirstLevelAndThePractisedTheFifth) {
  const GoldPlayer careless{
      .reaction = 0.35, .hesitation = 1.2, .error = 0.16, .choosesWell = false};
  const GoldPlayer practised{.reaction = 0.2, .hesitation = 0.2, .error = 0.05};
  EXPECT_GE(clearing(1, careless), 98);
  EXPECT_LE(clearing(5, careless), 25);
  EXPECT_GE(clearing(5, practised), 90);
  EXPECT_GE(clearing(1, careless, GoldGame::Unlimit), 98);
  EXPECT_GE(clearing(8, practised, GoldGame::Unlimit), 80);
}

// Whatever the draw, all things lie apart from each other and within the field.
TEST_F(GoldTest, NoLayoutLetsThingsOverlap) {
  const GoldLevel things = GoldLevel::ofAllThings();
  for (int layout = 1; layout <= ActivityAnni4thGoldMapTable::layouts; ++layout) {
    std::vector<int> owners(1280 * 720);  // of the pixels
    std::map<std::tuple<int, int, int>, int> spots;
    auto occupy = [&](int kind, int x, int y) {
      if (!spots.try_emplace({kind, x, y}, spots.size() + 1).second) return;  // shared by a group
      const int spot = spots[{kind, x, y}];
      const GoldLevel::Item& model = things.item(kind * 10);
      for (int dx = -60; dx <= 60; ++dx) {
        for (int dy = -60; dy <= 60; ++dy) {
          const int px = static_cast<int>(model.place.x) + dx;
          const int py = static_cast<int>(model.place.y) + dy;
          if (things.at(px, py) != kind * 10) continue;
          ASSERT_TRUE(x + dx >= 0 && x + dx < 1180 && y + dy >= 0 && y + dy < 560) << layout;
          int& owner = owners.at(static_cast<size_t>((y + dy) * 1280 + x + dx));
          EXPECT_TRUE(owner == 0 || owner == spot) << layout;
          owner = spot;
        }
      }
    };
    for (int slot = 1; slot <= ActivityAnni4thGoldMapTable::slots; ++slot) {
      const std::vector<int>& cell = tables::activityAnni4thGoldMap->level(slot, layout);
      for (size_t i = !cell.empty() && cell[0] == 0 ? 2 : 0; i + 1 < cell.size(); i += 2) {
        occupy(GoldLevel::kindOfSlot(slot), cell[i], cell[i + 1]);
      }
    }
    EXPECT_GE(spots.size(), 12u) << layout;
  }
}

struct GoldGameTest : GoldTest {
  GoldGameTest() { begin(5); }
  void begin(uint64_t seed) {
    dice.setSeed(seed);
    finger.setSeed(seed);
    game.emplace(GoldGame::Unlimit, dice);
    game->startLevel();
  }
  void play(int steps) {
    for (; steps > 0; --steps) game->step();
  }
  // Throws the hook at whatever comes by.
  Step dig() {
    if (finger.chance(0.03)) game->throwHook();
    return game->step();
  }
  // Does so until one of these kinds hangs on it for the first time.
  void fish(int firstKind, int lastKind) {
    for (uint64_t seed = 1; seed < 100; ++seed) {
      begin(seed);
      while (dig() == Step::Going) {
        const int held = game->held();
        const int kind = held > 0 ? game->map().item(held).kind : 0;
        if (kind >= firstKind && kind <= lastKind) return;
      }
    }
    FAIL() << "the hook never caught an item of these kinds";
  }
  void land() {
    for (int i = 0; game->hook() != GoldGame::Hook::Swinging; ++i) {
      ASSERT_LT(i, 1000);
      ASSERT_EQ(game->step(), Step::Going);
    }
  }

  engine::Dice dice, finger;
  std::optional<GoldGame> game;
};

TEST_F(GoldGameTest, TheHookSwingsAStepBeyondItsEndAndComesHomeAtIt) {
  play(107);
  EXPECT_DOUBLE_EQ(game->angle(), 80.5);
  play(1);
  EXPECT_DOUBLE_EQ(game->angle(), 79);
  game->throwHook();
  play(1);
  EXPECT_EQ(game->hook(), GoldGame::Hook::GoingOut);
  land();
  EXPECT_DOUBLE_EQ(game->angle(), 80);
  play(1);
  EXPECT_DOUBLE_EQ(game->angle(), 78.5);
}

TEST_F(GoldGameTest, WaterTurnsAStoneIntoGoldOfItsSizeAndWorksOnNothingElse) {
  EXPECT_FALSE(game->useWater());
  fish(GoldKind::SmallGold, GoldKind::SmallGold);
  EXPECT_FALSE(game->useWater());
  fish(GoldKind::MiddleStone, GoldKind::MiddleStone);
  EXPECT_TRUE(game->useWater());
  EXPECT_EQ(game->tools().water, 1);
  land();
  EXPECT_EQ(game->gains().back().points, 250);
}

TEST_F(GoldGameTest, ABombFreesTheHookAndASecondClockIsKept) {
  EXPECT_FALSE(game->useBomb());
  fish(GoldKind::BigGold, GoldKind::BigStone);
  EXPECT_TRUE(game->useClock());
  EXPECT_FALSE(game->useClock());
  const size_t gains = game->gains().size();
  EXPECT_TRUE(game->useBomb());
  EXPECT_EQ(game->held(), 0);
  land();
  EXPECT_EQ(game->gains().size(), gains);
}

TEST_F(GoldGameTest, PointsOnTheirWayHoldTheEndOfALevelAndCount) {
  for (uint64_t seed = 1; game->secondsLeft() > 0 || game->gains().empty(); ++seed) {
    ASSERT_LT(seed, 1000u);
    begin(seed);
    while (game->secondsLeft() > 0 && dig() == Step::Going) continue;
  }
  const int before = game->points(), coming = game->gains().back().points;
  Step step = Step::Going;
  for (int i = 0; i < 1000 && step == Step::Going; ++i) step = game->step();
  EXPECT_GE(game->points(), before + coming);
}

TEST_F(GoldGameTest, ALevelWhoseTimeIsOverCountsEvenIfThePlayerLeaves) {
  const auto isReached = [this] {
    return game->secondsLeft() == 0 && game->points() >= game->threshold() &&
           !game->gains().empty() && game->gains().back().stepsLeft > GoldGame::stepsPerSecond;
  };
  for (uint64_t seed = 1; !isReached(); ++seed) {
    ASSERT_LT(seed, 1000u);
    begin(seed);
    while (game->secondsLeft() > 0 && dig() == Step::Going) continue;
  }
  play(GoldGame::stepsPerSecond);  // the time is up, and the last points are still on their way
  game->setCovered(true);
  play(100);
  EXPECT_EQ(game->level(), 1) << "while the player is asked whether to leave";
  game->leave();
  play(100);
  EXPECT_TRUE(game->isOver());
  EXPECT_EQ(game->levelsCleared(), 1);
}

TEST_F(GoldGameTest, ThePauseButtonWorksTwiceALevel) {
  EXPECT_TRUE(game->pressPause());
  play(30);
  EXPECT_EQ(game->secondsLeft(), 30);
  game->setCovered(true);
  game->setCovered(false);
  EXPECT_TRUE(game->isPaused());
  EXPECT_TRUE(game->pressPause());
  EXPECT_FALSE(game->isPaused());
  EXPECT_FALSE(game->pressPause());
}

TEST_F(GoldGameTest, LeavingKeepsThePointsEvenDuringAPause) {
  fish(GoldKind::BigGold, GoldKind::SmallGold);
  land();
  const int coming = game->gains().back().points;
  game->setCovered(true);
  game->leave();
  play(50);
  EXPECT_TRUE(game->isOver());
  EXPECT_GE(game->points(), coming);
  EXPECT_EQ(game->levelsCleared(), 0);
  EXPECT_FALSE(game->throwHook());
}

TEST_F(GoldTest, ImpossibleResultsAreRecognised) {
  EXPECT_TRUE(GoldGame::isPossible(GoldGame::Normal, 20, 1200));
  EXPECT_FALSE(GoldGame::isPossible(GoldGame::Normal, 20, 30'000));
  EXPECT_TRUE(GoldGame::isPossible(GoldGame::Unlimit, 130, 3500, 4));
  EXPECT_FALSE(GoldGame::isPossible(GoldGame::Unlimit, 100, 3500, 4));  // four take two minutes
  EXPECT_FALSE(GoldGame::isPossible(GoldGame::Unlimit, 130, 3000, 4));  // the fourth asks for more
  EXPECT_FALSE(GoldGame::isPossible(GoldGame::Normal, 20, -1));
  // Results of real games aren't refused.
  const GoldPlayer best{.reaction = 0.05, .hesitation = 0, .error = 0};
  for (uint64_t seed = 1; seed <= 5; ++seed) {
    const GoldResult result = playGold(GoldGame::Unlimit, best, seed);
    EXPECT_TRUE(GoldGame::isPossible(GoldGame::Unlimit, 30 * (result.levelsCleared + 1),
                                     result.points, result.levelsCleared));
  }
}

TEST_F(GoldTest, ATicketADayPaysForTheShop) {
  int64_t price = 0;
  const auto& shop = *tables::activityAnni4thGoldShop;
  for (int id : shop.ids()) price += int64_t{shop.price(id)} * shop.limitNum(id);

  constexpr int days = 11;
  int64_t points = 0;
  for (uint64_t day = 1; day <= days; ++day) {
    points += playGold(GoldGame::Normal, {.reaction = 0.25, .hesitation = 0.5, .error = 0.08}, day)
                  .points;
  }
  EXPECT_GE(points, price);
  EXPECT_LE(points, 2 * price) << "something is left to wish for";
}

}  // namespace
}  // namespace vyn
