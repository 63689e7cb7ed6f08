#include "game/events/specials/super_rich/super_rich.h"

#include "base/tables/misc.h"
#include "game/events/specials/super_rich/super_rich_tables.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class SuperRichTest : public EventRoundTest {
 protected:
  SuperRichTest() : EventRoundTest(Activities::SuperRich) {}
  const Value& base() { return details()["base_info"]; }
  SuperRich& square() { return model<SuperRich>(); }

  // A throw, and whatever it offers.
  void takeTurn() {
    play("btn_roll, wait 5");
    ASSERT_FALSE(text("super_rich_main/place").empty());
    if (square().chooseSkip() == 1) {
      play("btn_do, wait 3");
    } else if (isShown("btn_do") && square().pos() != 17) {
      play("btn_do, wait 1, see_awards");
    }
    if (isShown("btn_errand")) play("btn_errand, see_awards");
  }
};

TEST_F(SuperRichTest, ALoadedDieLandsAsChosenAndAShopPaysAtTheNextVisit) {
  walkTo("super_rich_main");
  const int loaded = tables::misc->activityRichRemoteDiceItem;
  const int64_t dice = held(tables::misc->activityRichDiceItem), before = held(loaded);
  play("btn_choose, cells[3], wait 3");
  EXPECT_EQ(base()["pos"].toInt(), 4);
  EXPECT_EQ(held(loaded), before - 1);
  EXPECT_EQ(held(tables::misc->activityRichDiceItem), dice);
  const int64_t stamps = base()["stamps"].integer();
  play("btn_do, wait 1");
  EXPECT_EQ(details()["grid_info"][3]["lev"].toInt(), 1);
  EXPECT_EQ(base()["stamps"].integer(), stamps - rich::priceOfShop(0));
  EXPECT_FALSE(isShown("btn_do"));
}

// A month of dice, with whatever the notices bring.
TEST_F(SuperRichTest, ManyDiceLeadAroundTheSquareAndNothingGetsStuck) {
  keep(tables::misc->activityRichDiceItem, 90);
  walkTo("super_rich_main");
  for (int turn = 0; turn < 60; ++turn) takeTurn();
  EXPECT_GT(base()["earned"].integer(), 400);
  EXPECT_EQ(square().pos(), base()["pos"].toInt());
}

TEST_F(SuperRichTest, ALetterIsAnsweredByAWonFightAndOnlyThen) {
  walkTo("battle_select_team.letter");
  EXPECT_NE(errorCodeOf(mid::MONOPOLY_FIGHT_WIN), 0);
  play("list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5], button_battle");
  play("fight_out, until battle_win, see_awards, wait 2, btn_return, until super_rich_main");
  EXPECT_EQ(details()["fight_info"]["lev"].toInt(), 2);
  EXPECT_EQ(details()["fight_info"]["times"].toInt(), 2);
  EXPECT_NE(errorCodeOf(mid::MONOPOLY_FIGHT_WIN), 0);
}

TEST_F(SuperRichTest, ACardAtTheFountainKeepsThePipesThatLieThere) {
  walkTo("super_rich_main");
  int place = 1;
  while (tables::activityRichMap->type(place) != rich::Place::Pipes) ++place;
  play(format("prepare market_place %d", place));
  player().edit("activities").edit("1409").edit("details").edit("pipe_info").set("pipe_nums", 4);
  EXPECT_EQ(errorCodeOf(mid::MONOPOLY_USE_CARD, {{"grid_type", int{rich::Place::Pipes}}}), 0);
  EXPECT_EQ(details()["pipe_info"]["pipe_nums"].integer(), 4);
  restart();
}

TEST_F(SuperRichTest, DiceAreBoughtByTheNumber) {
  player().set("crystal", 40);
  walkTo("dice_buy_consume");
  play("plus, plus");
  EXPECT_EQ(text("dice_buy_consume/price"), "45");
  play("ok");
  EXPECT_TRUE(asked(mid::MONOPOLY_BUY_DICE).empty());
  play("common_alert/left, minus, ok, common_alert/right, see_awards");
  EXPECT_FALSE(isOpen("dice_buy_consume"));
  EXPECT_EQ(player()["crystal"].integer(), 10);
}

TEST_F(SuperRichTest, TenDaysOnTheSquareEndWithAPrize) {
  const int die = tables::misc->activityRichDiceItem;
  keep(die, 0);
  skipToStart();
  // A card at the wheel, and one pipe for the fountain.
  play("super_rich_main, btn_choose, cells[4], wait 3, btn_card, wait 0.5, see_awards");
  play("btn_choose, cells[3], wait 3, btn_choose, cells[5], wait 3, btn_do, wait 0.5");
  EXPECT_EQ(details()["pipe_info"]["pipe_nums"].integer(), 1);
  play("go_home, activity_page 1409");
  for (int day = 1; day <= 9; ++day) {
    simulateBusyDay();
    takeAll();
    play("super_rich_main");
    while (held(die) > 0) takeTurn();
    if (day < 9) nextDay();
  }
  play(
      "btn_shop, goods[1]/buy, count/ok, @OK, see_awards, super_rich_shop/close, btn_rank, wait 1");
  const Value done{{"times", 1}, {"reqs", "2|1|1"}, {"counts", "2|1|1"}};
  player().edit("activities").edit("1409").edit("details").set("mission_info", done);
  skipToEnd();
  EXPECT_EQ(letters("The market square closes its books"), 1);
  EXPECT_EQ(letters("Your errand on the market square"), 1);
  skipToNextRound();
  EXPECT_EQ(base()["earned"].integer(), 0);
}

}  // namespace
}  // namespace vyn
