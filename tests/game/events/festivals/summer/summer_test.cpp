#include "game/events/festivals/summer/summer.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/events/festivals/summer/summer_tables.h"
#include "game/state/player/self_player.h"
#include "server/belongings.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int paperNet = 50'178'001, silkNet = 50'178'002;

class SummerTest : public VeteranTest {
 protected:
  const Value& details() { return player()["activities"]["1392"]["details"]; }
  const Value& climb() { return details()["big_pass_info"]; }
  int rightAnswer() { return tables::activitySummerQuiz->answer(climb()["question"].integer()); }
  void answer(int place) { play("answers[" + std::to_string(place) + "], wait 2"); }
};

TEST_F(SummerTest, CaughtFishBringPointsNetsAndErrands) {
  keep(paperNet, 0);
  keep(silkNet, 60);
  walkTo("summer_fishing");
  play("net[2]");
  const int64_t before = model<Summer>().totalPoint();
  for (int i = 0; i < 12; ++i) play("wait 2, passer_2");
  play("wait 1");
  EXPECT_GT(model<Summer>().totalPoint(), before);
  EXPECT_LT(held(silkNet), 60);
  play("return_btn, until summer_fish, wait 1, claims[1]/claim, see_awards, wait 1");
  EXPECT_EQ(model<Summer>().tasks()[0]["task_id"].toInt(), 2);
}

TEST_F(SummerTest, NetsCostCrystalsAndGoodsCostPoints) {
  walkTo("summer_fish");
  const int64_t nets = held(paperNet), silk = held(silkNet);
  play("buy, right, see_awards, wait 1");
  EXPECT_EQ(text("nets"), num2ThousandsStr(nets + 10));
  play("shop, goods[1]/buy, ok, wait 1, see_awards");
  EXPECT_EQ(held(silkNet), silk + 1);
  EXPECT_EQ(model<Summer>().points(), 120 - 40);
  EXPECT_TRUE(isOpen("summer_fishing"));
  play("goods[1]/buy, ok, wait 1, see_awards");  // the shop lies over the pond
  EXPECT_EQ(model<Summer>().points(), 120 - 2 * 40);
  play("close, wait 1, return_btn, wait 1, ranks, wait 1, close");
  for (int64_t tooMany : {int64_t{5}, INT64_MAX}) {
    EXPECT_NE(errorCodeOf(mid::BUY_GOLDFISH_ITEM, {{"id", 1}, {"num", tooMany}}), 0);
  }
}

TEST_F(SummerTest, BoughtCrystalsBringNets) {
  walkTo("summer_fish");
  const int64_t nets = held(paperNet);
  server::charge(player(), 2 * tables::misc->summerGoldFishRechargeCost + 5);
  play("ranks, wait 1, close, wait 1");
  EXPECT_EQ(held(paperNet), nets + 2 * tables::misc->summerGoldFishRechargeNum);
  EXPECT_EQ(text("summer_fish/nets"), num2ThousandsStr(held(paperNet)));
}

TEST_F(SummerTest, NetsThatComeTogetherAreShownInOneToast) {
  const auto nets = [](int id, int count) { return Value{{"item_id", id}, {"item_num", count}}; };
  walkTo("summer_fish");
  model<Summer>().updateFishNet(
      {{"awards", Value::list({nets(paperNet, 3), nets(silkNet, 2), nets(paperNet, 4)})}});
  EXPECT_EQ(text("toast/message"), "Free with your crystals: Paper net X 7, Silk net X 2");
}

TEST_F(SummerTest, AWrongAnswerCostsCrystalsOrAWhile) {
  play("at 14:00, activity_page 1392, summer_main, to_quiz");
  answer(rightAnswer());
  EXPECT_EQ(climb()["now_pos"].toInt(), 2);
  answer(rightAnswer() % 4 + 1);
  EXPECT_TRUE(Summer::hasSlipped(climb()));
  EXPECT_NE(errorCodeOf(mid::ANSER_QUIZ, {{"answer", 1}}), 0);

  const int64_t crystals = selfPlayer().crystal;
  play("sleep 11m, wait 1, revive, wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals);
  answer(rightAnswer() % 4 + 1);
  play("revive, wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals - tables::misc->summerQuizReviveCost);
  EXPECT_EQ(climb()["now_pos"].toInt(), 2);
}

TEST_F(SummerTest, ThePondKingBarsTheWay) {
  play("at 14:00, given quiz_step 6, activity_page 1392, summer_main, to_quiz");
  EXPECT_NE(errorCodeOf(mid::ANSER_QUIZ, {{"answer", 1}}), 0);
  play("fight, list_layer[1], list_layer[2], list_layer[3], button_battle, fight_out");
  play("until battle_win, btn_return, until summer_quiz, wait 1");
  EXPECT_EQ(climb()["now_pos"].toInt(), 7);
  play("summer_quiz/return_btn, wait 1, summer_main/to_quiz, until summer_quiz");
}

TEST_F(SummerTest, TheStairIsOpenOnlyInItsHours) {
  const auto first = static_cast<int>(tables::misc->summerQuizStartTime);
  const auto last = static_cast<int>(tables::misc->summerQuizEndTime);
  EXPECT_FALSE(Summer::isQuizTime(first));
  EXPECT_TRUE(Summer::isQuizTime(first + 1));
  EXPECT_FALSE(Summer::isQuizTime(last));
  play("at 23:00, activity_page 1392, summer_main, to_quiz");
  EXPECT_TRUE(isShown("rest"));
  EXPECT_NE(errorCodeOf(mid::ANSER_QUIZ, {{"answer", 1}}), 0);
}

}  // namespace
}  // namespace vyn
