#include "game/events/specials/super_rich/super_rich.h"

#include "base/tables/misc.h"
#include "game/state/player/self_player.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

class SuperRichTest : public VeteranTest {
 protected:
  const Value& kept() { return player()["activities"]["1409"]["details"]; }
  const Value& base() { return kept()["base_info"]; }
  SuperRich& square() { return model<SuperRich>(); }
};

TEST_F(SuperRichTest, ALoadedDieFallsAsOneLikesAndAShopPaysAtTheNextVisit) {
  walkTo("super_rich_main");
  const int loaded = tables::misc->activityRichRemoteDiceItem;
  const int64_t dice = held(tables::misc->activityRichDiceItem), before = held(loaded);
  play("btn_choose, cells[3], wait 3");
  EXPECT_EQ(base()["pos"].toInt(), 4);
  EXPECT_EQ(held(loaded), before - 1);
  EXPECT_EQ(held(tables::misc->activityRichDiceItem), dice);
  const int64_t stamps = base()["stamps"].integer();
  play("btn_do, wait 1");
  EXPECT_EQ(kept()["grid_info"][3]["lev"].toInt(), 1);
  EXPECT_EQ(base()["stamps"].integer(), stamps - rich::priceOfShop(0));
  EXPECT_FALSE(isShown("btn_do"));
}

// A month of dice, with whatever the notices bring.
TEST_F(SuperRichTest, ManyDiceLeadAroundTheSquareAndNothingGetsStuck) {
  keep(tables::misc->activityRichDiceItem, 90);
  walkTo("super_rich_main");
  for (int turn = 0; turn < 60; ++turn) {
    play("btn_roll, wait 5");
    ASSERT_EQ(text("super_rich_main/place").empty(), false);
    if (square().chooseSkip() == 1) {
      play("btn_do, wait 3");
    } else if (isShown("btn_do") && square().pos() != 17) {
      play("btn_do, wait 1, see_awards");
    }
    if (isShown("btn_errand")) play("btn_errand, see_awards");
  }
  EXPECT_GT(base()["earned"].integer(), 400);
  EXPECT_EQ(square().pos(), base()["pos"].toInt());
}

TEST_F(SuperRichTest, ALetterIsAnsweredByAWonFightAndOnlyThen) {
  walkTo("battle_select_team.letter");
  EXPECT_NE(refusalOf(mid::MONOPOLY_FIGHT_WIN), 0);
  play("list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5], button_battle");
  play("fight_out, until battle_win, see_awards, wait 2, btn_return, until super_rich_main");
  EXPECT_EQ(kept()["fight_info"]["lev"].toInt(), 2);
  EXPECT_EQ(kept()["fight_info"]["times"].toInt(), 2);
  EXPECT_NE(refusalOf(mid::MONOPOLY_FIGHT_WIN), 0);
}

TEST_F(SuperRichTest, DiceAreBoughtByTheNumber) {
  player().set("crystal", 40);
  walkTo("dice_buy_consume");
  play("btn_add1, btn_add1");
  EXPECT_EQ(text("dice_buy_consume/cost"), "45");
  play("btn_yes");
  EXPECT_TRUE(asked(mid::MONOPOLY_BUY_DICE).empty());
  play("common_alert/left, btn_minus1, btn_yes, common_alert/right, see_awards");
  EXPECT_FALSE(isOpen("dice_buy_consume"));
  EXPECT_EQ(player()["crystal"].integer(), 10);
}

}  // namespace
}  // namespace vyn
