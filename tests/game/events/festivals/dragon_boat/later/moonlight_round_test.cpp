#include "base/data/lists.h"
#include "engine/scene/input.h"
#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"
#include "game/events/festivals/dragon_boat/later/moonlight_race_window.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int ticket = 50175101, pearl = 50175102;

class MoonlightRoundTest : public VeteranTest {
 protected:
  void enter(int tickets) {
    keep(ticket, tickets);
    keep(pearl, 0);
    play("given event 1104 0, activity_page 1104, dragon_boat2017_main, pic_tip/background");
  }
  int endRace(int passed) {
    return errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1104}, {"award_id", passed}});
  }
};

TEST_F(MoonlightRoundTest, TicketsFindPearlsAndPearlsBuy) {
  enter(0);
  DragonBoat2017& boats = model<DragonBoat2017>();
  play("boating_btn, @OK");
  EXPECT_FALSE(isOpen("dragon_boat2017_confirm_start")) << "without a ticket";
  boats.claim(1001);
  play("wait 1, see_awards");
  EXPECT_EQ(held(ticket), 3);
  EXPECT_EQ(boats.dailyTicketNum(), 3);

  // A better boat, and all tickets at once.
  play("select_team_btn, button_switch_2, button_boating, wait 0.5");
  EXPECT_EQ(boats.getBoatID(), 2);
  const int64_t crystals = selfPlayer().crystal;
  play("boating_btn, max, ok, @OK, until dragon_boat2017_boating");
  EXPECT_EQ(selfPlayer().crystal, crystals - 15);
  EXPECT_EQ(text("dragon_boat2017_main/remain_time_txt"), "x0");
  EXPECT_NE(endRace(5), 0) << "the race has only begun";
  play("row_by_moonlight 60, wait 4, see_awards, wait 1");
  EXPECT_FALSE(isOpen("dragon_boat2017_boating"));
  EXPECT_EQ(held(pearl), 3 * (1 + 5) + 3);
  EXPECT_NE(endRace(5), 0) << "a race has only one result";

  play("rank_btn, until dragon_boat2017_rank");
  EXPECT_EQ(text("dragon_boat2017_rank/total_reward_txt"), "21");
  play("dragon_boat2017_rank/close, exchange_btn, until dragon_boat2017_shop");
  EXPECT_EQ(boats.goods().size(), 7) << "one row is for fans";
  EXPECT_NE(errorCodeOf(mid::DRAGON_BOAT2017_EXCHANGE, {{"id", 2}}), 0);
  play("goods[1]/buy, @OK, wait 0.5, see_awards");
  EXPECT_EQ(held(pearl), 6);
  EXPECT_EQ(boats.goods().front().bought, 1);
}

// Perry finds a pearl more for each of his stars, and Vesper's fans may buy what others don't see.
TEST_F(MoonlightRoundTest, SomeHeroesAreWorthMoreByMoonlight) {
  constexpr int perry = 10001162, vesper = 10001190;
  const auto stars = [](int hero) { return selfPlayer().getHeroIgnoreAwaken(hero)->getStar(); };
  prepare("hero", Value::list({perry, 4}));
  prepare("hero", Value::list({vesper, 2}));
  enter(1);
  ASSERT_EQ(stars(perry), 4);
  play("select_team_btn, until dragon_boat2017_select_team");
  EXPECT_EQ(text("dragon_boat2017_select_team/list[1]/luck"), "Finds 4 more");
  play("list[1], button_boating, wait 0.5, boating_btn, ok, until dragon_boat2017_boating");
  play("row_by_moonlight 60, wait 4, see_awards, wait 1");
  EXPECT_EQ(held(pearl), 1 + 5 + 4);

  const auto isShopOfFans = [] {
    return isInTable(model<DragonBoat2017>().goods(), 2, &Goods::id);
  };
  keep(pearl, 30);
  EXPECT_FALSE(isShopOfFans()) << "two stars are too few";
  EXPECT_NE(errorCodeOf(mid::DRAGON_BOAT2017_EXCHANGE, {{"id", 2}}), 0);
  prepare("hero_has", Value::list({vesper, "star", "3"}));
  restart();
  play("wait 1");
  EXPECT_TRUE(isShopOfFans());
  model<DragonBoat2017>().exchange(2, {});
  play("wait 1, see_awards");
  EXPECT_EQ(held(pearl), 30 - 15);
}

TEST_F(MoonlightRoundTest, AFingerThatSlipsOffThePaddleDoesNotRow) {
  enter(1);
  play("boating_btn, ok, until dragon_boat2017_boating, wait 4.3");
  const auto window =
      WindowManager::get().getWindow("dragon_boat2017_boating").as<DragonBoat2017BoatingWindow>();
  ASSERT_EQ(window->race().sign(), MoonlightRace::Paddle);
  const Point paddle = window->node("paddle_btn")->toWorld({100, 100});
  for (float slip : {300, 0}) {
    input().touchBegan(theFinger, paddle);
    input().touchEnded(theFinger, {paddle.x + slip, paddle.y});
    EXPECT_EQ(window->race().strikes(), slip > 0 ? 0 : 1);
  }
  play("row_by_moonlight 60, wait 4, see_awards, wait 1");
}

TEST_F(MoonlightRoundTest, ARaceThatWasBegunInTimeIsPaidAfterTheEnd) {
  enter(2);
  model<DragonBoat2017>().startBoating(1, 1, {});
  play("wait 1, go_home, sleep 7d, wait 1");
  EXPECT_NE(errorCodeOf(mid::START_BOAT2017_FIGHT, {{"boat_id", 1}, {"ticket_num", 1}}), 0);
  model<DragonBoat2017>().endBoating(5, {});
  play("wait 1");
  EXPECT_EQ(held(pearl), 6);
  EXPECT_NE(endRace(5), 0) << "a race has only one result";

  // The last day is for spending.
  play("activity_page 1104, dragon_boat2017_main, boating_btn, @OK");
  EXPECT_FALSE(isOpen("dragon_boat2017_confirm_start"));
  model<DragonBoat2017>().exchange(8, {});
  play("wait 1, see_awards, go_home");
  EXPECT_EQ(held(pearl), 4);
  play("sleep 1d, wait 1");
  EXPECT_NE(errorCodeOf(mid::DRAGON_BOAT2017_EXCHANGE, {{"id", 8}}), 0);
}

TEST_F(MoonlightRoundTest, NothingIsLostWhenTheAppDies) {
  const auto comeBack = [this] {
    restart();
    play("activity_page 1104, dragon_boat2017_main, wait 1, see_awards, pic_tip/background");
  };
  enter(2);
  play("boating_btn, max, ok, until dragon_boat2017_boating, row_by_moonlight 12");
  const auto window =
      WindowManager::get().getWindow("dragon_boat2017_boating").as<DragonBoat2017BoatingWindow>();
  const int passed = window->race().passed();
  ASSERT_GT(passed, 0);
  comeBack();
  EXPECT_EQ(held(pearl), 2 * (1 + passed)) << "the restart came in the middle of a race";

  keep(ticket, 1);
  comeBack();
  play("lose_reply START_BOAT2017_FIGHT, boating_btn, ok, until common_alert");
  comeBack();
  play("boating_btn, until dragon_boat2017_boating, row_by_moonlight 60, wait 4, see_awards");
  EXPECT_EQ(held(pearl), 2 * (1 + passed) + 1 + 5) << "the restart came before the race had begun";
}

TEST_F(MoonlightRoundTest, ManyPearlsWinAPrize) {
  enter(15);
  play("boating_btn, max, ok, until dragon_boat2017_boating, row_by_moonlight 60, see_awards");
  EXPECT_EQ(held(pearl), 90);
  play("wait 4, go_home, sleep 8d, wait 1");
  int letters = 0;
  for (const Value& mail : player()["mails"]) {
    letters += mail["title"].text() == "Moonlight Regatta";
  }
  EXPECT_EQ(letters, 1);
}

}  // namespace
}  // namespace vyn
