#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "game/events/anniversaries/fourth/map/trip.h"
#include "game/events/anniversaries/fourth/painting/painting_board.h"
#include "game/state/player/self_player.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

FourthAnniversary& jubilee() { return model<FourthAnniversary>(); }
PaintingBoard& paintedBoard() { return model<PaintingBoard>(); }

Value mineNow() {
  const CatchGame& gold = jubilee().gold;
  return Value::list({gold.challengeTimes(), gold.points(), gold.goods()[0].bought});
}
// Games that count for the bonus, dolls, whether a game runs, and new dolls that were paid for.
Value clawNow() {
  const Value& claw = jubilee().details()["act_catch"];
  return Value::list(
      {claw["award_times"], claw["pos_info"], claw["is_catching"], claw["refresh_times"]});
}
const Value& tripNow() { return jubilee().details()["act_campaign"]; }
Value wayNow() {
  return Value::list({tripNow()["base_info"]["story_type"], tripNow()["campaigns"][0]["1101"]});
}

const Value oldDolls = Value::list({1, 2, 3}), newDolls = Value::list({3, 2, 1});

KeptReply jubileeRow(const char* name, int mid, Value reply, std::function<void()> ask,
                     std::function<Value()> read, Value then) {
  const Value before{
      {"mine_info",
       {{"challenge_times", 5}, {"point", 500}, {"exchange_times", Value::list({1, 0})}}},
      {"act_catch",
       {{"award_times", 3}, {"pos_info", oldDolls}, {"is_catching", 0}, {"refresh_times", 0}}},
      {"act_campaign",
       {{"base_info", {{"story_type", 1}, {"normal_process", 2}, {"super_star", 0}}},
        {"awards_info", Value::list({Value::list({0, 0}), Value::list({0, 0})})},
        {"campaigns", Value::list({{{"1001", 3}, {"1101", 3}}, {{"2001", 0}}})},
        {"shop_buy_info", {{"1", 1}}}}},
      {"act_paint",
       {{"stage", 7}, {"is_award", Value::list({0, 0})}, {"vote_num", 12}, {"not_show", 0}}}};
  return {name, Activities::FourthAnniversary, before, mid, reply, ask, read, then};
}

INSTANTIATE_TEST_SUITE_P(
    Jubilee, ReplyKeptTest,
    testing::Values(
        jubileeRow(
            "ItsMine", mid::FOURTH_ANNI_GET_INFO,
            {{"mine_info", {{"challenge_times", 6}, {"point", 40}}}},
            [] { jubilee().fourthAnniInfo(); }, mineNow, Value::list({6, 40, 0})),
        jubileeRow(
            "GamesThatAreStillOpen", mid::FOURTH_ANNI_GET_INFO, {{"stage", 1}},
            [] { jubilee().fourthAnniInfo(); }, [] { return jubilee().stage(); }, 1),
        jubileeRow(
            "ItsMap", mid::FOURTH_ANNI_GET_INFO,
            {{"act_campaign",
              {{"base_info", {{"story_type", 2}}}, {"campaigns", Value::list({{{"1101", 1}}})}}}},
            [] { jubilee().enterMap(); }, wayNow, Value::list({2, 1})),
        jubileeRow(
            "GoldOfARun", mid::FOURTH_ANNIVERSARY_GOLD_END,
            {{"score", 40}, {"point", 540}, {"challenge_times", 6}},
            [] { jubilee().gold.end(CatchGame::Normal, 40, 0, {}); }, mineNow,
            Value::list({6, 540, 1})),
        jubileeRow(
            "ATripThatBeginsAnew", mid::FOURTH_ANNI_MAP_RESTART,
            {{"base_info", {{"story_type", 0}}}, {"normal_campaigns", {{"1101", 10}}}},
            [] { jubilee().mapRestart(); }, wayNow, Value::list({0, 10})),
        jubileeRow(
            "TheChosenWay", mid::FOURTH_ANNI_MAP_CHOOSE_STORY, {{"base_info", {{"story_type", 2}}}},
            [] { jubilee().mapChooseStory(1201); }, [] { return tripNow()["base_info"]; },
            {{"story_type", 2}, {"normal_process", 2}, {"super_star", 0}}),
        jubileeRow(
            "ATakenBagOfTheMap", mid::FOURTH_ANNI_MAP_GET_AWARD,
            {{"awards_info", Value::list({Value::list({1, 0}), Value::list({0, 0})})}},
            [] { jubilee().getMapAward(1, 1); }, [] { return tripNow()["awards_info"][0]; },
            Value::list({1, 0})),
        jubileeRow(
            "GoodsOfTheMap", mid::FOURTH_ANNI_SHOP_BUY, {{"shop_buy_info", {{"1", 3}}}},
            [] { jubilee().mapShoppingBuy(1, 2); }, [] { return tripNow()["shop_buy_info"]; },
            {{"1", 3}}),
        jubileeRow(
            "FreshDolls", mid::FOURTH_ANNI_UFOCATCHER_REFRESH,
            {{"pos_info", newDolls}, {"refresh_times", 1}}, [] { jubilee().ufocatcherRefresh(); },
            clawNow, Value::list({3, newDolls, 0, 1})),
        jubileeRow(
            "APaidGame", mid::FOURTH_ANNI_UFOCATCHER_START_CATCH, {{"award_times", 4}},
            [] { jubilee().ufocatcherStartCatch(); }, clawNow, Value::list({4, oldDolls, 1, 0})),
        jubileeRow(
            "DollsAfterACatch", mid::FOURTH_ANNI_UFOCATCHER_CATCH,
            {{"is_success", 1}, {"pos_info", newDolls}}, [] { jubilee().ufocatcherCatch(9, 1); },
            clawNow, Value::list({3, newDolls, 0, 0})),
        jubileeRow(
            "DollsAfterAGame", mid::FOURTH_ANNI_UFOCATCHER_END_CATCH, {{"pos_info", newDolls}},
            [] { jubilee().ufocatcherEndCatch(); }, clawNow, Value::list({3, newDolls, 0, 0})),
        jubileeRow(
            "DollsForTickets", mid::FOURTH_ANNI_UFOCATCHER_AUTO_CATCH,
            {{"award_times", 4}, {"pos_info", newDolls}},
            [] { jubilee().ufocatcherAutoCatch(1, 1); }, clawNow, Value::list({4, newDolls, 0, 0})),
        jubileeRow(
            "TheBonusOfTheClaw", mid::FOURTH_ANNI_UFOCATCHER_CATCH_GET_EXTRA, {{"award_times", 1}},
            [] { jubilee().ufocatcherCatchGetExtra(1); }, clawNow,
            Value::list({1, oldDolls, 0, 0})),
        jubileeRow(
            "ThePaintingBoard", mid::FOURTH_ANNI_PAINT_INFO, {{"stage", 2}, {"vote_num", 15}},
            [] { paintedBoard().loadBoard(); },
            [] {
              return Value::list({paintedBoard().stage(), paintedBoard().votes()});
            },
            Value::list({2, 15})),
        jubileeRow(
            "AGiftForAPicture", mid::FOURTH_ANNI_PAINT_AWARD, {{"awards", Value::list()}},
            [] { paintedBoard().claimGift(2); },
            [] { return paintedBoard().details()["act_paint"]["is_award"]; }, Value::list({0, 1})),
        jubileeRow(
            "AHiddenDrawing", mid::FOURTH_ANNI_PAINT_SET_SHOW, Value::record(),
            [] { paintedBoard().hide(1); }, [] { return paintedBoard().isHidden(); }, true),
        jubileeRow(
            "VotesForTheOwnDrawing", mid::FOURTH_ANNI_PAINT_VOTE, Value::record(),
            [] { paintedBoard().vote(selfPlayer().playerID, 3, {}); },
            [] { return paintedBoard().votes(); }, 15)),
    nameOfKept);

class JubileeRepliesTest : public ActivityTest {
 protected:
  static CellPicture painted() { return CellPicture::ofMasks(paintedBoard().map()); }
};

TEST_F(JubileeRepliesTest, APictureIsFinishedWithItsLastCell) {
  const CellPicture wanted = tables::fourthAnniPaintingTable->picture(1);
  CellPicture nearly = wanted;
  std::vector<CellPicture::Cell> missing;
  for (int row = 1; missing.size() < 2; ++row) {
    if (wanted[{20, row}] == 0) continue;
    missing.push_back({20, row});
    nearly.paint({20, row}, 0);
  }
  run({timed(Activities::FourthAnniversary, {{"act_paint", {{"map", nearly.asMasks()}}}})});
  server.on(mid::FOURTH_ANNI_PAINT_BLOCKS, Value::record());
  for (int left = 1; left >= 0; --left) {
    paintedBoard().paint({missing[static_cast<size_t>(left)]}, 1, {});
    server.answer();
    EXPECT_EQ(paintedBoard().stage(), left == 0 ? 2 : 1);
    EXPECT_EQ(painted().countPainted(), left == 0 ? 0 : wanted.countPainted() - 1);
  }
}

TEST_F(JubileeRepliesTest, AClawGameWhoseEndIsRefusedMakesRoomForTheNextOne) {
  run({timed(Activities::FourthAnniversary,
             {{"act_catch", {{"pos_info", newDolls}, {"is_catching", 1}, {"end_time", 1}}}})});
  selfPlayer().crystal = 1000;
  server.on(mid::FOURTH_ANNI_UFOCATCHER_END_CATCH, {{"error_code", 7}});
  open("fourth_anni_ufocatcher");
  passTime(1);
  tap("btn_one");
  EXPECT_TRUE(isOpen("common_alert")) << "it asks about the price of the next game";
}

// The reply to the choice doesn't contain the isles beyond the fork.
TEST_F(JubileeRepliesTest, TheStoryLeadsOnToTheFirstIsleOfTheChosenWay) {
  run({timed(Activities::FourthAnniversary, Value::record(), 9 * day)});
  server.on(
      mid::FOURTH_ANNI_GET_INFO,
      {{"stage", 1},
       {"act_campaign",
        {{"base_info", {{"story_type", 0}}},
         {"campaigns", Value::list({{{std::to_string(Trip::start()), 3}}, Value::record()})}}}});
  server.on(mid::FOURTH_ANNI_MAP_CHOOSE_STORY, {{"base_info", {{"story_type", 2}}}});
  jubilee().enterMap();
  passTime(1);
  for (int line = 0; line < 30 && isOpen("fourth_annni_map_story"); ++line) {
    passTime(1.2);
    tap(isShown("list[2]/btn") ? "list[2]/btn" : "touch");
  }
  passTime(3);
  EXPECT_TRUE(isShown("point" + std::to_string(Trip::headOf(2))));
}

}  // namespace
}  // namespace vyn
