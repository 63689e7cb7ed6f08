#include "game/events/minigames/cards/scratch/scratch_card.h"

#include "engine/widgets/check_box.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

class ScratchCardTest : public VeteranTest {
 protected:
  // What lies under the fields: the second card are 3,000 gold, the sixth doubles.
  void hide(const std::vector<int>& cards) {
    player().edit("activities").edit("1055").edit("details").set("hidden", cards);
  }
};

TEST_F(ScratchCardTest, ASwitchThatIsRefusedGoesBack) {
  play("activity_page 1055, scratch_card, refuse CHANGE_AUTO_STATUS, btn_auto, wait 1");
  EXPECT_FALSE(node("btn_auto").as<CheckBox>()->isOn());
}

TEST_F(ScratchCardTest, AMorningOfLuckyCoins) {
  player().set("lucky_coin", 0);
  play("activity_page 1055, scratch_card, field_1/cover");
  EXPECT_TRUE(isOpen("buy_lucky_coin")) << "a player without coins is shown where to get them";
  const int64_t crystals = selfPlayer().crystal, gold = selfPlayer().mana;
  play("scroll[1]/buy_btn, wait 1");
  EXPECT_FALSE(node("scroll[1]/buy_btn").as<Button>()->isEnabled());
  play("buy_lucky_coin/close");
  EXPECT_EQ(selfPlayer().luckyCoin, 10) << "the first coins of the day are free";
  EXPECT_EQ(selfPlayer().crystal, crystals);

  hide({6, 6, 2, 1, 1, 1, 1, 1, 1});
  play("field_1/cover, wait 1, field_2/cover, wait 1, field_3/cover, wait 1");
  EXPECT_EQ(selfPlayer().luckyCoin, 4);
  EXPECT_EQ(selfPlayer().mana, gold + 4 * 3000) << "two doublings";
  EXPECT_EQ(text("field_3/num_label"), "12000");
  // All that the coins pay for, and no more.
  play("btn_auto, field_9/cover, wait 1");
  EXPECT_EQ(selfPlayer().luckyCoin, 0);
  EXPECT_EQ(selfPlayer().mana, gold + 4 * 3000 + 2 * 1000);

  play("btn_add, scroll[3]/buy_btn, common_alert/right, wait 1, buy_lucky_coin/close");
  EXPECT_EQ(selfPlayer().crystal, crystals - 55);
  play("field_5/cover, wait 1");
  EXPECT_TRUE(model<ScratchCard>().isWhollyScratched());
  const int64_t coins = selfPlayer().luckyCoin;
  play("btn_new, wait 1");
  EXPECT_EQ(selfPlayer().luckyCoin, coins);
  EXPECT_FALSE(model<ScratchCard>().isWhollyScratched());
  EXPECT_FALSE(model<ScratchCard>().details().has("hidden"));
  play("btn_new, wait 1");
  EXPECT_EQ(selfPlayer().luckyCoin, coins) << "a second tap asks first";
  play("@OK, wait 1");
  EXPECT_EQ(selfPlayer().luckyCoin, coins - 1);
}

struct ScratchRoundTest : EventRoundTest {
  ScratchRoundTest() : EventRoundTest(Activities::ScratchCard) {}
};

TEST_F(ScratchRoundTest, FiveMorningsWithoutACrystal) {
  player().set("lucky_coin", 0);
  skipToStart();
  const int64_t crystals = selfPlayer().crystal;
  for (int day = 1; day <= 5; ++day) {
    if (day > 1) nextDay();
    play("scratch_card, btn_add, scroll[1]/buy_btn, wait 1, buy_lucky_coin/close");
    for (int field = 1; selfPlayer().luckyCoin >= ScratchCard::price() && field <= 9; ++field) {
      if (isShown(format("field_%d/cover", field))) play(format("field_%d/cover, wait 1", field));
    }
  }
  EXPECT_GE(selfPlayer().crystal, crystals);
  skipToEnd();
  skipToNextRound();
  play("scratch_card, btn_add, scroll[1]/buy_btn, wait 1");
  EXPECT_GE(selfPlayer().luckyCoin, 10) << "each round begins with free coins";
}

const KeptReply coinReplies[] = {{"TheFreeCoins",
                                  Activities::ScratchCard,
                                  {{"is_has_free_coin", 1}},
                                  mid::BUY_LUCKY_COINS,
                                  {{"economy_", {{"lucky_coin", 5}}}},
                                  [] { model<ScratchCard>().buyLuckyCoins(1); },
                                  [] { return model<ScratchCard>().hasFreeCoin(); },
                                  false},
                                 {"OneTouchForAll",
                                  Activities::ScratchCard,
                                  {{"is_auto", 0}},
                                  mid::CHANGE_AUTO_STATUS,
                                  Value::record(),
                                  [] { model<ScratchCard>().changeAutoStatus(); },
                                  [] { return model<ScratchCard>().isAuto(); },
                                  true}};
INSTANTIATE_TEST_SUITE_P(LuckyCoins, ReplyKeptTest, testing::ValuesIn(coinReplies), nameOfKept);

}  // namespace
}  // namespace vyn
