#include "base/requests/backend.h"
#include "base/text/format.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/events/festivals/all_night/boss/boss_tables.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

// A game that begins shortly before an event's games close, and ends a little later.
struct LateResult {
  int event;
  const char *walk, *begin, *end;
  int result;
  int secondsBefore = 60;
};

void PrintTo(const LateResult& late, std::ostream* out) { *out << late.walk; }

class LastMinuteTest : public VeteranTest {
 protected:
  // On its last days of play.
  void beginEvent(int event, int daysLeft = 1) {
    const int closing = tables::eventCalendar->closingDays(event),
              days = tables::eventCalendar->days(event);
    play(format("given event %d %d", event, closing + daysLeft - days));
  }
  // Until this many seconds before the end of the day.
  void sleepUntilEnd(int64_t secondsBefore) {
    const int64_t tomorrow = server::startOfDay(server::dayOf(world().now()) + 1);
    sleep(tomorrow - secondsBefore - world().now());
    passTime(1);
  }
};

struct LateResultTest : LastMinuteTest, testing::WithParamInterface<LateResult> {
  void playOverMidnight() {
    const LateResult& late = GetParam();
    walkTo(late.walk);
    sleepUntilEnd(late.secondsBefore);
    play(late.begin);
    sleep(late.secondsBefore + 120);
    play(late.end);
    const auto isResult = [&](const Wire::Exchange& one) { return one.mid == late.result; };
    const auto result = std::ranges::find_if(wire().exchanges, isResult);
    ASSERT_NE(result, wire().exchanges.end()) << whereAmI();
    EXPECT_EQ(result->reply["error_code"].integer(), 0);
    goHome();
  }
};

constexpr const char* team = "list_layer[1], list_layer[2], list_layer[3], button_battle";
const std::string stage = std::string("start, wait 1, ") + team;
const std::string guest = std::string("btn_battle, ") + team;
const std::string lampEater = std::string("fight, ") + team;
const std::string exam = std::string("btn_start, ") + team;
const std::string giant = std::string("alone, giant_3/area, fight, wait 1, ") + team;
const std::string snowman = "rivals[1]/fight, list_layer[1], list_layer[2], button_battle";

TEST_P(LateResultTest, CountsLikeAnyOther) {
  beginEvent(GetParam().event);
  playOverMidnight();
}

TEST_P(LateResultTest, CountsOnTheNextDayOfTheEvent) {
  beginEvent(GetParam().event, 2);
  playOverMidnight();
}

INSTANTIATE_TEST_SUITE_P(
    All, LateResultTest,
    testing::Values(
        LateResult{1199, "all_night_map_detail", stage.c_str(), "fight_out win",
                   mid::POLAR_NIGHT_FIGHT_RESULT},
        LateResult{1199, "all_night_boss", guest.c_str(), "fight_out",
                   mid::POLAR_NIGHT_BOSS_FIGHT_RESULT},
        LateResult{1177, "chocolate_map_detail", stage.c_str(), "fight_out win",
                   mid::CHOCOLATE_FIGHT_RESULT},
        LateResult{1203, "activity_ragnarok_map_detail", stage.c_str(), "fight_out win",
                   mid::RAGNAROK_FIGHT_RESULT},
        LateResult{1203, "ragnarok_main", giant.c_str(), "fight_out",
                   mid::RAGNAROK_SINGLE_FIGHT_RESULT},
        LateResult{1203, "ragnarok_main", "alone",
                   "ragnarok_battle/close, common_alert/right, wait 1",
                   mid::RAGNAROK_END_SINGLE_FIGHT},
        LateResult{1324, "fourth_annni_map_detail", stage.c_str(), "fight_out win",
                   mid::FOURTH_ANNI_MAP_BATTLE},
        LateResult{1324, "fourth_anni_ufocatcher", "btn_one, common_alert/right, wait 1",
                   "until alert_award 20, see_awards", mid::FOURTH_ANNI_UFOCATCHER_END_CATCH},
        LateResult{1402, "ferrow_small_house", lampEater.c_str(), "fight_out",
                   mid::FERROW_FIGHT_BOSS},
        LateResult{1393, "tutor_exam_detail", exam.c_str(), "fight_out win",
                   mid::TUTOR_END_CAMPAIGN},
        LateResult{1343, "brannoc_story.thief", "touch",
                   "fight_out, until battle_win, wait 3, btn_return, until brannoc_story, touch, "
                   "see_awards, wait 1",
                   mid::BRANNOC_GO_FORWARD},
        LateResult{1385, "snow_battle", snowman.c_str(), "fight_out",
                   mid::SNOW_ACTIVITY_FIGHT_RESULT},
        LateResult{1408, "third_diglett_main", "challege_btn1, alert_green/right, wait 8",
                   "third_diglett_hammer/close, common_alert/right, wait 1",
                   mid::THIRD_ANNI_DIGLETT_END, 330},
        LateResult{1404, "flappy_bird_main", "btn_start, fly 3", "return_btn, wait 1",
                   mid::FLAPPY_BIRD_END_GAME},
        LateResult{1226, "activity_fishing_main", "btn_start_1, wait 1.6",
                   "pull_line in_time, activity_fishing_success/close", mid::ACTIVITY_FISHING_END},
        LateResult{1177, "chocolate_slot_machine", "btn_one, btn_confirm, wait 1",
                   "wait 7, chocolate_slot_machine_award/close", mid::CHOCOLATE_SLOT}),
    [](const auto& info) {
      std::string name = std::to_string(info.index) + "_" + info.param.walk;
      std::ranges::replace(name, '.', '_');
      return name;
    });

// A refused result already fails the test.
TEST_F(LastMinuteTest, AFightOfEachModeOutlastsItsDay) {
  const struct {
    const char *walk, *begin;
  } fights[] = {{"map_detail_window.elite", "start"},
                {"boss_map_detail_window", "start"},
                {"select_cloud_difficult", "list[1]/enter, start"},
                {"preperation_battle_prepare", "start"},
                {"march", "stage_1"},
                {"pet_campaign", "fight"},
                {"hunqi_campaign", "fight"},
                {"conquer_school", "btn_fight"},
                {"memories_of_school", "grid_3, until battle_select_team"},
                {"dream_world_enemy_detail", "btn_battle"},
                {"occult_campaign_detail", "btn_single"},
                {"adventure_defense_monster_detail", "btn_challenge"},
                {"adventure_illusion", "btn_single"}};
  for (size_t i = 0; i < 2 * std::size(fights); ++i) {
    const auto& [walk, begin] = fights[i / 2];
    const bool isLoadedAnew = i % 2 == 1;  // so that the server has begun the new day's run
    SCOPED_TRACE(std::string(walk) + (isLoadedAnew ? ", and the login was loaded again" : ""));
    resetAll();
    sleep(server::startOfDay(server::dayOf(world().now()) + 1) - 250 - world().now());
    walkTo(walk);
    play(std::string(begin) + ", " + team + ", wait 2");
    sleep(400);
    if (isLoadedAnew) backend().markOutOfDate();
    play("wait 1, fight_out win, wait 4");
    if (isOpen("alert_award")) play("see_awards");
    play("wait 2, go_home");
    EXPECT_NE(player()["march"]["map_info"]["stage_done"], 1)
        << "yesterday's fight has won today's first stage";
    expectSameBelongings();
    for (const std::string& problem : takeProblems()) ADD_FAILURE() << problem;
  }
}

TEST_F(LastMinuteTest, AMarchThatEndsTheNextMorningCountsForItsDay) {
  sleepUntilEnd(250);
  walkTo("march");
  play(std::string("stage_1, ") + team + ", wait 2");
  sleep(3 * 3600);
  backend().markOutOfDate();
  play("wait 1, fight_out win, wait 4");
  if (isOpen("alert_award")) play("see_awards");
  play("wait 2, go_home");
  EXPECT_NE(player()["march"]["map_info"]["stage_done"], 1)
      << "yesterday's fight has won today's first stage";
  expectSameBelongings();
}

// The event's letters wait for the last fights.
TEST_F(LastMinuteTest, WhatALateFightReachesComesByMail) {
  beginEvent(1199);
  walkTo("all_night_boss");
  const int64_t goal = tables::activityPolarNightBossMission->damage(1);
  player()
      .edit("activities")
      .edit("1199")
      .edit("details")
      .edit("boss_info")
      .set("self_damage", goal - 1);
  sleepUntilEnd(60);
  play(guest);
  sleep(180);
  play("fight_out");
  const auto letters = [&] {
    return std::ranges::count_if(player()["mails"], [](const Value& letter) {
      return letter["title"].text() == "Thanks from the guests of the night";
    });
  };
  EXPECT_EQ(letters(), 0);
  sleep(600);
  passTime(1.1);
  EXPECT_EQ(letters(), 1);
}

TEST_F(LastMinuteTest, ARunWhosePointsNobodyCouldSpendDoesntBegin) {
  beginEvent(1408);
  walkTo("third_diglett_main");
  sleepUntilEnd(240);
  play("challege_btn1");
  EXPECT_EQ(text("toast/message"), tr("CATCH_TOO_LATE"));
  EXPECT_NE(errorCodeOf(mid::THIRD_ANNI_DIGLETT_START, {{"bt_type", 1}}), 0);
}

}  // namespace
}  // namespace vyn
