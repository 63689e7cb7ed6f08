#include "game/events/minigames/fish/fishing/fishing.h"
#include "game/state/backpack/item_count.h"
#include "names/Activities.h"

#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "tests/fixtures/marks.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

class FishingTest : public VeteranTest {
 protected:
  static int64_t owned(int item) { return itemCount(item); }
  static int coin() { return tables::fishMisc->fishingCoin; }
  static int bait() { return tables::fishMisc->baits.front(); }
};

TEST_F(FishingTest, ACatchIsSoldAndTeaches) {
  walkTo("activity_fishing_main");
  const int64_t coins = owned(coin()), baits = owned(bait());
  play("btn_start_1, pull_line in_time");
  const Value& caught = player()["activities"]["1226"]["details"]["self_collect"];
  ASSERT_EQ(caught.size(), 1u);
  const int fish = Value(caught.fields().front().first).toInt();
  EXPECT_EQ(text("txt_fish_name"), tables::activityFish->name(fish));
  EXPECT_EQ(owned(coin()), coins + tables::activityFish->price(fish));
  EXPECT_EQ(owned(bait()), baits - 1);
  play("activity_fishing_success/close, wait 1");
  EXPECT_EQ(text("txt_exp"), std::to_string(tables::activityFish->exp(fish)) + "/60");
  EXPECT_TRUE(isShown("btn_start_1"));
}

TEST_F(FishingTest, ALandedFishIsSoldEvenIfItIsReportedLate) {
  walkTo("activity_fishing_main");
  const int64_t coins = owned(coin());
  play("lose ACTIVITY_FISHING_END, btn_start_1, bite, btn_end_1, until common_alert");
  restart();
  play("activity_page 1226, activity_fishing_main, wait 1, see_awards");
  EXPECT_GT(owned(coin()), coins);
  EXPECT_FALSE(player()["activities"]["1226"]["details"].has("cast"));
}

TEST_F(FishingTest, NobodyCatchesWithoutCastingOrSoonerThanAFishCanBite) {
  walkTo("activity_fishing_main");
  const Value landed{{"is_success", 1}}, lost{{"is_success", 0}};
  EXPECT_NE(errorCodeOf(mid::ACTIVITY_FISHING_END, landed), 0);
  EXPECT_EQ(errorCodeOf(mid::ACTIVITY_FISHING_START), 0);
  EXPECT_NE(errorCodeOf(mid::ACTIVITY_FISHING_END, landed), 0);
  sleep(3);
  EXPECT_EQ(errorCodeOf(mid::ACTIVITY_FISHING_END, lost), 0);
  EXPECT_NE(errorCodeOf(mid::ACTIVITY_FISHING_END, landed), 0) << "a cast has only one result";
  restart();
}

TEST_F(FishingTest, LevelsRiseByTheTable) {
  const struct {
    int64_t exp;
    int lev;
    int64_t rest, need;
  } cases[] = {{0, 1, 0, 60},       {59, 1, 59, 60}, {60, 2, 0, 120},   {179, 2, 119, 120},
               {1319, 6, 399, 400}, {1320, 7, 0, 0}, {5000, 7, 3680, 0}};
  for (const auto& one : cases) {
    const FishingLevel level = fishingLevel(one.exp);
    EXPECT_EQ(level.lev, one.lev) << one.exp;
    EXPECT_EQ(level.exp, one.rest) << one.exp;
    EXPECT_EQ(level.need, one.need) << one.exp;
  }
}

// The shop shows what can be had first, and a second rod only to the owner of the first.
TEST_F(FishingTest, TheShopOffersWhatTheAnglerIsReadyFor) {
  walkTo("activity_fishing_shop");
  EXPECT_EQ(text("list[1]/left"), "0/10 today");
  play("list[1], max, ok, see_awards");
  EXPECT_EQ(text("list[1]/name"), "Shrimp") << "crumbs are sold out now";
  EXPECT_EQ(text("list[1]/left"), "From level 2");
  play("sleep 1d, wait 1");
  EXPECT_EQ(text("list[1]/left"), "0/10 today");
}

TEST_F(FishingTest, AFishThatBitesDuringACallBitesAgain) {
  walkTo("activity_fishing_main");
  play("btn_start_1, bite, sleep 1h, wait 1, bite, btn_end_1, until activity_fishing_success");
}

TEST_F(FishingTest, AFishWaitsWhileTheRulesAreRead) {
  walkTo("activity_fishing_main");
  play("btn_start_1, btn_rule, wait 30, new_text_rule/close");
  play("bite, btn_end_1, until activity_fishing_success");
}

TEST_F(FishingTest, AFullBookIsMarkedUntilItsGiftIsClaimed) {
  play("given caught_all_fish");
  walkTo("activity_fishing_main");
  EXPECT_EQ(attentionMarksIn("activity_fishing_main").size(), 1u);
  play("btn_book, claim, see_awards, activity_fishing_book/close, wait 1");
  EXPECT_TRUE(attentionMarksIn("activity_fishing_main").empty());
}

using FishBookTest = ActivityTest;

TEST_F(FishBookTest, ItsGiftWaitsForTheLastFish) {
  Value catches = Value::record();
  for (int fish = 1; fish <= ActivityFishTable::count; ++fish) {
    catches.set(std::to_string(fish), {{"count", 1}});
  }
  const auto isWaiting = [&] {
    run({timed(Activities::FISH, {{"self_collect", catches}, {"is_award", 0}})});
    return isAwardWaiting(ActivityFacts::of(activityList().getActivityInfo(Activities::FISH)));
  };
  EXPECT_TRUE(isWaiting());
  catches.edit("7").set("count", 0);
  EXPECT_FALSE(isWaiting());
}

Fishing& fishing() { return model<Fishing>(); }
KeptReply atThePier(const char* name, int mid, Value reply, std::function<void()> ask,
                    std::function<Value()> read, Value then) {
  return {
      name,
      Activities::FISH,
      {{"fishing_info", {{"fishing_exp", 0}}}, {"shop_info", {{"buy_times", std::vector{0, 0}}}}},
      mid,
      std::move(reply),
      std::move(ask),
      std::move(read),
      std::move(then)};
}
KeptReply chosen(const char* name, const FishingGear& gear) {
  return atThePier(
      name, gear.changeMid, Value::record(), [&gear] { fishing().choose(gear, 2, {}); },
      [&gear] { return fishing().chosen(gear); }, 2);
}

const KeptReply pierReplies[] = {
    chosen("AnotherRod", FishingGear::rod),
    chosen("AnotherHook", FishingGear::hook),
    chosen("AnotherBait", FishingGear::bait),
    atThePier(
        "WhatACatchTeaches", mid::ACTIVITY_FISHING_END, {{"fish_id", "1"}, {"fish_weight", 2}},
        [] { fishing().end(true, {}); }, [] { return fishing().level().exp; }, 6),
    atThePier(
        "BoughtBait", mid::ACTIVITY_FISHING_BUY_ITEM, {{"awards", Value::list()}},
        [] { fishing().buy(1, 3); }, [] { return fishing().bought(1); }, 3),
    atThePier(
        "TheGiftOfTheBook", mid::ACTIVITY_FISHING_COLLECT_AWARD, {{"awards", Value::list()}},
        [] { fishing().claimBook(); }, [] { return fishing().isBookClaimed(); }, true)};
INSTANTIATE_TEST_SUITE_P(Pier, ReplyKeptTest, testing::ValuesIn(pierReplies), nameOfKept);

}  // namespace
}  // namespace vyn
