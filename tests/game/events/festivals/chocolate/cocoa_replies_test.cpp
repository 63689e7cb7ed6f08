#include "game/events/festivals/chocolate/chocolate.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

Chocolate& cocoaFeast() { return model<Chocolate>(); }
Value fruitNow() {
  const CatchGame& fruit = cocoaFeast().fruit;
  return Value::list({fruit.challengeTimes(), fruit.points(), fruit.goods()[0].bought});
}
Value potNow() {
  return Value::list({cocoaFeast().poolNumber(), cocoaFeast().details()["pool"]["drop_info"]});
}
Value chestNow() { return cocoaFeast().chestSpins(); }
Value starsTaken() { return cocoaFeast().details()["map"]["star_award"]; }

KeptReply feastRow(const char* name, int mid, Value reply, std::function<void()> ask,
                   std::function<Value()> read, Value then) {
  const Value before{
      {"fruit", {{"challenge_times", 7}, {"point", 500}, {"exchange_times", Value::list({1, 0})}}},
      {"chocolate_slot", {{"award_times", 99}}},
      {"pool", {{"base_info", {{"pool_id", 1}}}, {"drop_info", {{"101", 1}}}}},
      {"map", {{"total_star", 9}, {"star_award", Value::list({0, 0})}}}};
  return {name, Activities::CHOCOLATE, before, mid, reply, ask, read, then};
}

INSTANTIATE_TEST_SUITE_P(
    CocoaFeast, ReplyKeptTest,
    testing::Values(
        feastRow(
            "ItsGames", mid::CHOCOLATE_INFO,
            {{"fruit", {{"challenge_times", 2}, {"point", 30}, {"exchange_times", {}}}},
             {"chocolate_slot", {{"award_times", 5}}}},
            [] { cocoaFeast().chocolateInfo(); },
            [] {
              return Value::list({fruitNow(), chestNow()});
            },
            Value::list({Value::list({2, 30, 0}), 5})),
        feastRow(
            "ABegunRun", mid::CHOCOLATE_FRUIT_START, {{"challenge_times", 2}},
            [] { cocoaFeast().fruit.startUnlimited(); }, fruitNow, Value::list({2, 500, 1})),
        feastRow(
            "CaughtFruit", mid::CHOCOLATE_FRUIT_END,
            {{"score", 50}, {"challenge_times", 8}, {"point", 550}},
            [] { cocoaFeast().fruit.end(CatchGame::Normal, 50, 0, {}); }, fruitNow,
            Value::list({8, 550, 1})),
        feastRow(
            "TenfoldFruit", mid::CHOCOLATE_FRUIT_MUL, {{"point", 950}},
            [] { cocoaFeast().fruit.multiply(); }, fruitNow, Value::list({7, 950, 1})),
        feastRow(
            "BoughtGoods", mid::CHOCOLATE_FRUIT_EXCHANGE, {{"point", 30}},
            [] { cocoaFeast().fruit.exchange(1, 2); }, fruitNow, Value::list({7, 30, 3})),
        feastRow(
            "SpinsForTheChest", mid::CHOCOLATE_SLOT, {{"award_times", 100}},
            [] { cocoaFeast().getChocolateSlot(1, 0); }, chestNow, 100),
        feastRow(
            "AnOpenedChest", mid::CHOCOLATE_SLOT_GET_EXTRA, {{"awards", Value::list()}},
            [] { cocoaFeast().chocolateSlotGetExtra(); },
            [] { return cocoaFeast().chestSpins() + Chocolate::spinsForChest(); }, 99),
        feastRow(
            "ADrawFromThePot", mid::CHOCOLATE_DRAW_POOL,
            {{"base_info", {{"pool_id", 1}}}, {"drop_info", {{"101", 1}, {"102", 1}}}},
            [] { cocoaFeast().chocolateDrawPool(1); }, potNow,
            Value::list({1, {{"101", 1}, {"102", 1}}})),
        feastRow(
            "TheNextPot", mid::CHOCOLATE_GO_NEXT,
            {{"base_info", {{"pool_id", 2}}}, {"drop_info", Value::record()}},
            [] { cocoaFeast().chocolateGoNext(); }, potNow, Value::list({2, Value::record()})),
        feastRow(
            "StarsOnTheMap", mid::CHOCOLATE_MAP_INFO,
            {{"base_info", {{"total_star", 12}, {"star_award", Value::list({1, 0})}}}},
            [] { cocoaFeast().loadMap({}); }, starsTaken, Value::list({1, 0})),
        feastRow(
            "AnAwardForStars", mid::CHOCOLATE_STAR_AWARD, {{"awards", Value::list()}},
            [] { cocoaFeast().claimStars(2); }, starsTaken, Value::list({0, 1}))),
    nameOfKept);

using CocoaRepliesTest = ActivityTest;

// The server only has to say for hard stages whether they are open.
TEST_F(CocoaRepliesTest, TheMapPlaysWhatAFightHasChanged) {
  run({timed(Activities::CHOCOLATE, Value::record())});
  const ChocolateCampaignTable& stages = *tables::chocolateCampaignTable;
  const int start = stages.startPoints()[0];
  const auto load = [&](int star, const std::vector<int>& opened) {
    Value list{{std::to_string(start), {{"count", star > 0 ? 1 : 0}, {"star", star}}}};
    for (int stage : opened) list.set(std::to_string(stage), {{"count", 0}, {"star", 0}});
    server.on(mid::CHOCOLATE_MAP_INFO, {{"campaign_list", list}});
    cocoaFeast().loadMap({});
    server.answer();
  };
  load(0, {});
  cocoaFeast().lastFight = MapResult{start, true, {{"star", 3}}};
  std::vector<int> opened = stages.nextCampaignId(start);
  std::erase(opened, 0);
  opened.push_back(stages.itemCampaignId(start));
  load(3, opened);
  EXPECT_TRUE(cocoaFeast().lastFight);
  load(3, {});
  EXPECT_FALSE(cocoaFeast().lastFight) << "the fight leads elsewhere";
}

TEST_F(CocoaRepliesTest, GamesStayOpenAsLongAsTheServerSays) {
  run({timed(Activities::CHOCOLATE, Value::record())});
  EXPECT_EQ(cocoaFeast().stage(), 2) << "by the calendar these are its last days";
  server.on(mid::CHOCOLATE_INFO, {{"stage", 1}});
  cocoaFeast().chocolateInfo();
  server.answer();
  run(records);
  EXPECT_EQ(cocoaFeast().stage(), 1);
}

TEST_F(CocoaRepliesTest, TheChestOfTheMapCountsTheStarsThatTheServerSends) {
  run({timed(Activities::CHOCOLATE, Value::record(), 9 * day)});
  const std::string start = std::to_string(tables::chocolateCampaignTable->startPoints()[0]);
  server.on(mid::CHOCOLATE_MAP_INFO,
            {{"base_info", {{"total_star", 7}, {"star_award", Value::list({1, 0, 0})}}},
             {"campaign_list", {{start, {{"count", 0}, {"star", 0}}}}}});
  cocoaFeast().enterMap();
  server.answer();
  passTime(1);
  EXPECT_EQ(text("chocolate_map/txt"), "7/12");
}

}  // namespace
}  // namespace vyn
