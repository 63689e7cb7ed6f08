#include "base/time/server_time.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"

// The server has carried a request out, but its reply is lost.
namespace vyn {
namespace {

struct GivenUp {
  const char *way, *request, *deed;
  const char* place;  // whose text shows that it was carried out
};

class GivenUpTest : public VeteranTest, public testing::WithParamInterface<GivenUp> {};

// Or the player would pay for it again.
TEST_P(GivenUpTest, TheWindowShowsWhatItWouldHaveShown) {
  const auto [way, request, deed, place] = GetParam();
  play(way);
  const std::string before = text(place);
  play(deed);
  passTime(1);
  const std::string after = text(place);
  ASSERT_NE(after, before);

  resetAll();
  play(way);
  play(format("lose_reply %s, %s, until common_alert, common_alert/left, wait 1", request, deed));
  EXPECT_EQ(text(place), after);
}

const GivenUp givenUpActions[] = {
    {"given arena_tickets 0, home arena", "ARENA_BUY_TICKET", "change_button, @OK",
     "arena/text_remain_num"},
    {"given arena_tickets 0, via arena.duel", "ARENA_MODE_BUY_TICKET", "change_button, @OK",
     "arena/text_remain_num"},
    {"given peak_used 10, home peak_arena", "BUY_PEAK_TIMES", "challenge_btn, @OK",
     "peak_arena/left_times"},
    {"via academy_arena_recruit", "ACADEMY_RECRUIT", "hero_list[4], common_alert/right",
     "academy_arena_recruit/summon_point"},
    {"via academy_arena.choosing", "ACADEMY_MOVE_COMMAND", "academy_arena/53",
     "academy_arena/action_point"},
    {"via illusion", "ILLUSION_BUY_TIMES", "btn_buy, @OK", "illusion/tries"},
    {"at monday 03:00, home illusion, btn_bet, slots[4]/raise, ok", "SET_ILLUSION_BET", "btn_place",
     "slots[4]/placed"},
    {"via drink_self", "BUY_DRINK", "teas[3]/buy_btn, right", "teas[3]/cups"},
    {"via team_tea_talk", "TEA_TALK_PRESENT", "wishes[1]/give_btn", "wishes[1]/progress"},
    {"via choose_heros.pets", "RENT_PET", "units[1]/plate, right", "hire_hero/note"},
    {"via sell_detail", "SELL_ITEM", "sell_detail/sell_button", "backpack/num_txt"},
};
INSTANTIATE_TEST_SUITE_P(GivenUp, GivenUpTest, testing::ValuesIn(givenUpActions),
                         [](const auto& one) { return one.param.request; });

using GivenUpRequestTest = VeteranTest;

TEST_F(GivenUpRequestTest, ARoomThatHasSetOutLeadsToItsMap) {
  play("via occult, btn_create, prepare room_fills 5, wait 1, lose_reply START_CHALLENGE");
  play("btn_prepare, until common_alert, common_alert/left, until occult_sub_map");
  EXPECT_FALSE(isOpen("occult_prepare"));
}

TEST_F(GivenUpRequestTest, AnOutageThatGoesOnAfterTheLoginHidesNoAction) {
  play("given arena_tickets 0, home arena");
  const std::string before = text("arena/text_remain_num");
  play("lose_reply ARENA_BUY_TICKET, change_button, @OK, until common_alert");
  wire().beforeAnswer = [this](int mid) {
    if (mid == mid::LOAD_ARENA) wire().cutOff(Wire::Outage::LosesRequests);
  };
  play("common_alert/left, wait 30");
  EXPECT_EQ(text("arena/text_remain_num"), before);
  wire().beforeAnswer = {};
  wire().reconnect();
  play("wait 40");
  EXPECT_NE(text("arena/text_remain_num"), before);
}

TEST_F(GivenUpRequestTest, ALeaguesFightShowsInItsStanding) {
  play("via champions_select_team, list_layer[1], wait 0.5");
  const std::string before = text("champions_league/num_my_score");
  play("lose_reply CHAMPIONS_LEAGUE_FIGHT, button_battle, until common_alert, common_alert/left");
  play("wait 1");
  EXPECT_NE(text("champions_league/num_my_score"), before);
}

TEST_F(GivenUpRequestTest, ARetryOnTheNextDayTakesNothingFromThatDay) {
  play("lose_reply USE_GOLDEN_HAND, via golden_hand, use_btn, until common_alert, sleep 1d");
  play("common_alert/right, wait 2");
  EXPECT_EQ(selfPlayer().buyManaTimes, 0);
}

TEST_F(GivenUpRequestTest, ALateRetrySetsNoClockBack) {
  play("lose_reply LOAD_ARENA, home arena, until common_alert, wait 30, common_alert/right");
  play("until arena");
  EXPECT_NEAR(serverTime().getServerTime(), world().now(), 1);
}

}  // namespace
}  // namespace vyn
