#include <gtest/gtest.h>

#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/event_calendar_table.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/steps.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

// Players who have earned or paid for something in an event, and don't come back before it is over,
// get it by mail.
namespace server {
namespace {

using vyn::Activities;
using vyn::AwardStep;

constexpr int crystals = -1;

class LastEveningTest : public ServerAlone {
 protected:
  LastEveningTest() {
    world.player.set("lev", 60).set("vip", 10).set("crystal", 1'000'000);
    world.player.remove("has_all_events");
  }

  void playDay() {
    using vyn::CampaignType;
    countDeed(world.player, {.name = deed::fightWon, .kind = CampaignType::NORMAL, .count = 20});
    countDeed(world.player, {.name = deed::spentCrystals, .count = 1500});
    countDeed(world.player, {.name = deed::spentEnergy, .count = 150});
    countDeed(world.player, {.name = deed::charged, .count = 1280});
  }
  void playToTheLastEvening(int activity) {
    prepare(world, "event", Value::list({activity}));
    activityRecord(world, activity);
    for (int day = 1; day < vyn::tables::eventCalendar->days(activity); ++day) {
      playDay();
      sleep();
    }
    playDay();
  }

  // The reached step with the highest target, or nothing.
  template <class IsWanted>
  std::optional<AwardStep> readyStep(int activity, const IsWanted& isWanted) {
    std::optional<AwardStep> best;
    for (const AwardStep& step :
         stepsOf(activityRecord(world, activity), world.player, world.now())) {
      const bool isReady = step.state() == AwardStep::Ready && !step.isDaily && isWanted(step);
      if (isReady && (!best || step.target > best->target)) best = step;
    }
    return best;
  }
  void takeStep(int activity, const AwardStep& step) {
    std::vector<int> picks(static_cast<size_t>(step.picks));
    for (size_t i = 0; i < picks.size(); ++i) picks[i] = static_cast<int>(i) + 1;
    take(world, activity, step, {{"choice_ids", picks}});
  }
  // Funds, which pay only once they were bought.
  void buyFunds(int activity) {
    const auto isFund = [](const AwardStep& step) {
      const bool isSold = step.offer || (!step.cost.empty() && step.cost.front().id == crystals);
      return isSold && step.gifts.empty();
    };
    while (const auto fund = readyStep(activity, isFund)) takeStep(activity, *fund);
  }
  Mail takenByHand(int activity) {
    Mail all;
    while (const auto step = readyStep(activity, [](const auto& it) { return it.isFree(); })) {
      for (const vyn::Reward& reward : step->rewards()) all.add({reward.id, reward.count});
      takeStep(activity, *step);
    }
    return all;
  }

  // What was sent under the activity's name: its words as `content`, and by item how much.
  Value letterFor(int activity) const {
    Value all;
    for (const Value& letter : world.player["mails"]) {
      if (letter["title"].text() != vyn::tables::activities->name(activity)) continue;
      all.set("content", all["content"].text() + letter["content"].text());
      for (const Value& part : letter["attach"]) {
        Value& sent = all.edit(part["item"].text());
        sent = sent.integer() + part["num"].integer();
      }
    }
    return all;
  }
};

TEST_F(LastEveningTest, WhatCouldBeTakenThenComesByMail) {
  for (const vyn::Activity& row : Registered<vyn::Activity>::all()) {
    if (!row.steps || vyn::tables::eventCalendar->days(row.id) <= 0) continue;
    SCOPED_TRACE(vyn::tables::activities->name(row.id) + " " + std::to_string(row.id));
    playToTheLastEvening(row.id);
    buyFunds(row.id);
    const Value evening = world.player;
    const Mail taken = takenByHand(row.id);
    world.player = Value(evening).set("mails", Value::list());
    sleep();
    const Value sent = letterFor(row.id);
    for (const Gift& item : taken.items) {
      EXPECT_GE(sent[std::to_string(item.item)].integer(), item.count) << item.item;
    }
    for (const auto& [name, amount] : taken.money) EXPECT_GE(sent[name].integer(), amount) << name;
  }
}

TEST_F(LastEveningTest, SavedPointsBuyTheDearestThing) {
  playToTheLastEvening(Activities::PointExchange);
  const auto isOpen = [](const AwardStep&) { return true; };
  const std::optional<AwardStep> dearest = readyStep(Activities::PointExchange, isOpen);
  ASSERT_TRUE(dearest);
  sleep();
  const Value letter = letterFor(Activities::PointExchange);
  EXPECT_NE(letter["content"].text().find(dearest->text), std::string::npos) << toJson(letter);
}

}  // namespace
}  // namespace server
