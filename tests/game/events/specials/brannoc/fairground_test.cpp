#include "base/tables/misc.h"
#include "engine/device/sound.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class FairgroundTest : public VeteranTest {
 protected:
  const Value& details() { return player()["activities"]["1343"]["details"]; }
  static BrannocFestival& fair() { return model<BrannocFestival>(); }
};

TEST_F(FairgroundTest, NothingIsSoldBeforeTheFairHasArrived) {
  play("given fair_road 15, activity_page 1343");
  for (int mid : {mid::BRANNOC_EXCHANGE_ITEMS, mid::BRANNOC_REPAIR, mid::BRANNOC_BATTLE}) {
    EXPECT_NE(errorCodeOf(mid, {{"id", 1}}), 0);
  }
  EXPECT_NE(errorCodeOf(mid::BRANNOC_SUMMON, {{"type", 1}, {"times", 1}}), 0);
}

// Twelve prizes lie on a board: with the last one all of them come back.
TEST_F(FairgroundTest, ABoardIsDrawnEmptyBeforeItIsFilledAnew) {
  walkTo("brannoc_raffle");
  const int64_t coins = selfPlayer().brannocCoin;
  play("draw_one, wait 6, see_awards");
  EXPECT_EQ(fair().drawnOn(BrannocFestival::Normal).size(), 1u);
  EXPECT_EQ(fair().freeSummonTimes(), 0);
  play("draw_five, wait 6, see_awards, draw_five, wait 6, see_awards");
  EXPECT_EQ(fair().drawnOn(BrannocFestival::Normal).size(), 11u);
  play("draw_one, wait 6, see_awards");
  EXPECT_TRUE(fair().drawnOn(BrannocFestival::Normal).empty());
  EXPECT_EQ(fair().luckyStar(), 12);
  const MiscTable& misc = *tables::misc;
  constexpr int coinsOnBoard = 25;
  EXPECT_EQ(selfPlayer().brannocCoin,
            coins - 2 * misc.brannocCostFive - misc.brannocCostOnce + coinsOnBoard);
}

TEST_F(FairgroundTest, PortraitsComeOutOneAfterTheOther) {
  walkTo("brannoc_ostrel");
  EXPECT_NE(errorCodeOf(mid::BRANNOC_GET_CARD, {{"id", 2}}), 0);
  play("goods[1]/buy, @OK, see_awards, goods[1]/buy, @OK, see_awards");
  EXPECT_NE(errorCodeOf(mid::BRANNOC_GET_CARD, {{"id", 1}}), 0) << "sold out";
  play("goods[2]/buy, @OK, see_awards");
  EXPECT_EQ(details()["ostrel_times"].toInt(), 3);
  EXPECT_EQ(text("brannoc_ostrel/goods[3]/limit"), "and 3 lucky stars");
}

TEST_F(FairgroundTest, ATicketCostsCrystals) {
  walkTo("brannoc_goods");
  const int64_t crystals = selfPlayer().crystal, coins = selfPlayer().brannocCoin;
  play("goods[6]/buy, @OK, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 30);
  EXPECT_EQ(selfPlayer().brannocCoin, coins);
}

TEST_F(FairgroundTest, AMatchWhoseReplyIsLostIsNotRequestedAgain) {
  play("given event 1343");
  walkTo("brannoc_world_campus");
  const int ticket = tables::misc->brannocMatchTicket;
  const int64_t tickets = held(ticket);
  play("lose_reply BRANNOC_BATTLE, btn_match, wait 2");
  EXPECT_EQ(text("toast/message"),
            "No answer came. Your matches show whether this one was fought.");
  EXPECT_FALSE(isOpen("brannoc_world_campus_result"));
  EXPECT_EQ(held(ticket), tickets - 1);
  expectSameBelongings();
  play("btn_match, wait 1, btn_watch, fight_out, wait 4, btn_return");
  play("until brannoc_world_campus, btn_record");
  EXPECT_TRUE(node("brannoc_world_campus_record/records[2]"));
  play("go_home, sleep 10d, wait 1");
  EXPECT_GE(letters("The ring of the Wandering Fair"), 1);
}

TEST_F(FairgroundTest, TheBarrelOrganMakesWayForABattle) {
  auto* heard = new engine::SilentSound;
  engine::setSound(std::unique_ptr<engine::Sound>(heard));
  walkTo("brannoc_world_campus_result");
  EXPECT_EQ(heard->music, "sound/fair_bgm.ogg");
  play("btn_watch, fight_until ready");
  EXPECT_EQ(heard->music, "sound/battle_bg_music_1.ogg");
  play("fight_out, wait 4, btn_return, until brannoc_world_campus");
  EXPECT_EQ(heard->music, "sound/fair_bgm.ogg");
  play("go_home, wait 1");
  EXPECT_EQ(heard->music, "sound/home_bg_music.ogg");
}

}  // namespace
}  // namespace vyn
