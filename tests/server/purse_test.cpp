#include <gtest/gtest.h>

#include <set>

#include "game/activities/centre/activity.h"
#include "game/activities/centre/event_calendar_table.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/steps.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

// What an event may give, so that the rest of the game keeps its worth. The sums are shares of what
// a player of level 40 earns on a day.
namespace server {
namespace {

using vyn::Activities;
using vyn::AwardStep;

constexpr int crystals = -1;

struct Purse {
  double crystals = 0, gold = 0, energy = 0, pieces = 0, drinks = 0, sweeps = 0;

  void add(const Gift& gift) {
    constexpr int sweepTicket = 50001013, spicedCocoa = 300;
    const auto count = static_cast<double>(gift.count);
    if (gift.item == -1) crystals += count;
    if (gift.item == -2) gold += count;
    if (gift.item == -13) energy += count;
    if (gift.item == sweepTicket) sweeps += count;
    if (gift.item / 1000 == 50020 || gift.item / 1000 == 50021) pieces += count;
    if (gift.item >= 50001001 && gift.item <= 50001004) {
      const int experience[] = {60, 300, 0, 1500};
      drinks += count * experience[gift.item - 50001001] / spicedCocoa;
    }
  }
};

constexpr Purse purses[] = {
    {20, 35'000, 0, 3, 15, 5}, {100, 130'000, 20, 25, 60, 18}, {250, 350'000, 60, 60, 155, 45}};
const Purse& purseOf(int activity) {
  const std::string& size = vyn::tables::eventCalendar->size(activity);
  return purses[size == "large" ? 2 : size == "middle" ? 1 : 0];
}

class PurseTest : public ServerAlone {
 protected:
  PurseTest() {
    world.player.set("lev", 40).set("vip", 0).set("charge", 0);
    world.player.remove("has_all_events");
  }

  // How many crystals a player buys and spends on a day.
  struct Habits {
    int64_t bought = 0, spent = 400;
  };

  // A player who has bought crystals puts them into funds, too.
  static bool isTaken(const AwardStep& step, const Habits& habits) {
    const bool isFund = !step.cost.empty() && step.cost.front().id == crystals &&
                        step.gifts.empty() && step.items.empty();
    return step.isFree() || (habits.bought > 0 && isFund);
  }

  // A day, and what the event gives for it.
  void playDay(int activity, Purse& got, const Habits& habits) {
    countDeed(world.player,
              {.name = deed::fightWon, .kind = vyn::CampaignType::NORMAL, .count = 20});
    countDeed(world.player, {.name = deed::fought, .count = 5});
    countDeed(world.player, {.name = deed::spentCrystals, .count = habits.spent});
    if (habits.bought > 0) {
      countDeed(world.player, {.name = deed::charged, .count = habits.bought});
    }
    const auto takeOne = [&] {
      const Value record = activityRecord(world, activity);
      for (const AwardStep& step : stepsOf(record, world.player, world.now())) {
        if (step.state() != AwardStep::Ready || !isTaken(step, habits)) continue;
        for (const vyn::Reward& part : step.cost) got.add({part.id, -part.count});
        for (int i = 0; i < std::min<int>(step.picks, std::ssize(step.gifts)); ++i) {
          for (const Gift& gift : unwrapGift(world.player, step.gifts[i])) got.add(gift);
        }
        for (const vyn::Reward& item : step.items) got.add({item.id, item.count});
        const Value choice =
            step.picks == 1 ? Value{{"sub_award_id", 1}} : Value{{"choice_ids", std::vector{1, 2}}};
        take(world, activity, step, choice);
        return true;
      }
      return false;
    };
    for (int taken = 0; takeOne(); ++taken)
      ASSERT_LT(taken, 100) << "it can be claimed without end";
  }

  Purse playRound(int activity, const Habits& habits) {
    prepare(world, "event", Value::list({activity}));
    Purse got;
    for (int day = 0; day < vyn::tables::eventCalendar->days(activity); ++day) {
      playDay(activity, got, habits);
      sleep();
    }
    return got;
  }
};

std::set<int> eventsWithSteps() {
  std::set<int> ids;
  for (const vyn::Activity& row : Registered<vyn::Activity>::all()) {
    if (row.steps && vyn::tables::eventCalendar->days(row.id) > 0) ids.insert(row.id);
  }
  return ids;
}

TEST_F(PurseTest, NoEventGivesMoreThanItsSizeAllowsNorAllOfThemTooMuch) {
  Purse ofYear;
  for (int activity : eventsWithSteps()) {
    SCOPED_TRACE(activity);
    const Purse got = playRound(activity, {});
    const Purse& max = purseOf(activity);
    EXPECT_LE(got.crystals, max.crystals);
    EXPECT_LE(got.gold, max.gold);
    EXPECT_LE(got.energy, max.energy);
    EXPECT_LE(got.pieces, max.pieces);
    EXPECT_LE(got.drinks, max.drinks);
    EXPECT_LE(got.sweeps, max.sweeps);
    if (vyn::tables::eventCalendar->cycle(activity) == vyn::EventCalendarTable::OfPlayer) continue;
    ofYear.crystals += got.crystals;
    ofYear.gold += got.gold;
    ofYear.pieces += got.pieces;
    ofYear.drinks += got.drinks;
  }
  // All events together give at most a quarter of what the rest of the game does.
  constexpr double days = 2 * vyn::EventCalendarTable::daysOfCycle;
  EXPECT_LE(ofYear.crystals, 460 * days / 4);
  EXPECT_LE(ofYear.gold, 435'000 * days / 4);
  EXPECT_LE(ofYear.pieces, 95 * days / 4);
  EXPECT_LE(ofYear.drinks, 310 * days / 4);
}

TEST_F(PurseTest, BoughtCrystalsDontComeBackFromAnEvent) {
  constexpr Habits paying{.bought = 1280, .spent = 1500};
  constexpr int64_t year = 365 * OneDaySec;
  world.player.set("vip", 5)
      .set("crystal", 1'000'000)
      .set("month_card_end", world.now() + 9 * year);
  const auto crystalsIn = [](const std::vector<vyn::Reward>& rewards) {
    int64_t sum = 0;
    for (const vyn::Reward& part : rewards) sum += part.id == crystals ? part.count : 0;
    return sum;
  };
  for (int activity : eventsWithSteps()) {
    SCOPED_TRACE(activity);
    prepare(world, "event", Value::list({activity}));
    for (const AwardStep& step :
         stepsOf(activityRecord(world, activity), world.player, world.now())) {
      const int64_t price = crystalsIn(step.cost);
      if (price > 0) EXPECT_LE(crystalsIn(step.rewards()), price) << step.id;
    }
    const auto spent =
        static_cast<double>(paying.spent * vyn::tables::eventCalendar->days(activity));
    EXPECT_LE(playRound(activity, paying).crystals, purseOf(activity).crystals + spent / 10);
  }
}

TEST_F(PurseTest, EachStepIsFoundByWhatItSends) {
  for (int activity : eventsWithSteps()) {
    prepare(world, "event", Value::list({activity}));
    std::set<std::pair<int, int>> sent;
    for (const AwardStep& step :
         stepsOf(activityRecord(world, activity), world.player, world.now())) {
      EXPECT_TRUE(sent.emplace(step.id, step.sub).second) << activity << " has two " << step.id;
    }
  }
}

}  // namespace
}  // namespace server
