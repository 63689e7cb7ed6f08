#include "game/events/festivals/singles_day/single_day.h"

#include "base/tables/translation.h"
#include "engine/scene/edit_box.h"
#include "game/events/festivals/singles_day/single_day_tables.h"
#include "game/state/player/self_player.h"
#include "server/deeds.h"
#include "server/people.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class SingleDayTest : public VeteranTest {
 protected:
  SingleDay& pairs_ = model<SingleDay>();
  Value share(const char* side, int day, int letter) {
    return fieldAt(pairs_.details(), letters::placeOf(side, day, letter));
  }
};

TEST_F(SingleDayTest, OthersReplyToRequestsAndTheirOwnCanBeAccepted) {
  play("activity_page 1381, single_day, people[1]/act, wait 1");
  EXPECT_FALSE(node("people[1]/act").as<Button>()->isEnabled()) << "this player was already asked";
  play("pages[2], wait 1, people[1]/act, wait 1");
  EXPECT_FALSE(node("people[1]/act")) << "the request was taken back";
  play("sleep 30m, wait 2");
  EXPECT_TRUE(pairs_.isApplyRedMarkShow()) << "they weren't looked at yet";
  play("pages[3], wait 1");
  EXPECT_FALSE(pairs_.isApplyRedMarkShow());
  play("people[1]/act, wait 1");
  EXPECT_NE(pairs_.fellowID(), 0);
  EXPECT_TRUE(isShown("letters"));
}

TEST_F(SingleDayTest, SomebodyIsFoundByName) {
  const std::string name = server::neighbour(5)["player_name"].text();
  play("activity_page 1381, single_day, pages[2], wait 1");
  node("typed").as<EditBox>()->setText(name);
  play("lose SINGLE_DAY_RECOMMEND_FELLOWS, search, common_alert/right, wait 1");
  EXPECT_EQ(text("people[1]/name_txt"), name) << "also when suggestions come late";
}

TEST_F(SingleDayTest, ADayIsDoneWhenBothHaveDoneTheirPart) {
  play("given fellow 3, activity_page 1381, single_day");
  play("letters[1]/task_1, wait 1");
  EXPECT_EQ(share("self", 1, 1)["task_id"].toInt(), 11);
  EXPECT_EQ(share("fellow", 1, 1)["task_id"].toInt(), 12);
  EXPECT_NE(errorCodeOf(mid::SINGLE_DAY_SELECT_TASK, {{"mission_id", 12}}), 0);

  server::countDeed(player(), {.name = deed::fightWon, .count = 4});
  EXPECT_FALSE(letters::isDone(share("self", 1, 1)));
  server::countDeed(player(), {.name = deed::fightWon, .count = 4});
  server::countDeed(player(), {.name = deed::summoned, .count = 3});
  play("sleep 3h, wait 2");
  EXPECT_TRUE(letters::isDoneByBoth(pairs_.details(), 1, 1));
  EXPECT_EQ(letters::privity(pairs_.details()), 20);
  EXPECT_FALSE(node("claim").as<Button>()->isEnabled()) << "one task is left: the Lonely Heart";

  const int64_t crystals = selfPlayer().crystal;
  play("letters[3]/fight, fight, list_layer[1], list_layer[2], list_layer[3], button_battle");
  play("fight_out, until single_day_battle_result, wait 1, leave, until single_day, wait 2");
  EXPECT_TRUE(letters::isDone(share("self", 1, 3)));
  play("claim, see_awards, wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals + 10);
}

TEST_F(SingleDayTest, PartingKeepsWhatIsDoneAndRestartsTheRest) {
  play("given fellow 3, activity_page 1381, single_day, letters[1]/task_1");
  server::countDeed(player(), {.name = deed::summoned, .count = 3});
  play("sleep 3h, wait 2");
  EXPECT_NE(errorCodeOf(mid::SINGLE_DAY_FORCE_DELETE_PARTENER), 0)
      << "the partner has to be asked first";
  play("part, common_alert/right, wait 1");
  EXPECT_EQ(pairs_.removeApply(), SingleDay::AskedByPlayer);
  EXPECT_NE(errorCodeOf(mid::SINGLE_DAY_FORCE_DELETE_PARTENER), 0)
      << "the partner may still answer";
  for (int hours = 0; pairs_.fellowID() != 0 && hours < 40; hours += 2) {
    play("sleep 2h, wait 2");
    if (pairs_.fellowID() != 0) play("part, common_alert/right, wait 1");
  }
  EXPECT_EQ(pairs_.fellowID(), 0);
  EXPECT_EQ(share("self", 1, 1)["task_id"].toInt(), 0);
  EXPECT_TRUE(letters::isDoneByBoth(pairs_.details(), 1, 2));
  play("again, wait 1");
  EXPECT_EQ(Value(pairs_.fellowID()), server::neighbour(3)["player_id"]);
  // By now it may be another day, whose letters are shown.
  play("days[1], letters[1]/open, wait 1, letters[1]/task_2, wait 1");
  EXPECT_EQ(share("fellow", 1, 1)["task_id"].toInt(), 11);
}

TEST_F(SingleDayTest, FriendshipIsOfferedOnceAndToNobodyWhoIsAFriend) {
  play("activity_page 1381, single_day, friends, wait 1");
  for (const char* row : {"people[1]/act", "people[2]/act", "people[3]/act"}) {
    if (text(row) == tr("SINGLE_DAY_BEFRIEND")) {
      play(std::string(row) + ", send_btn, wait 1");
      EXPECT_EQ(text(row), tr("SINGLE_DAY_WAITS"));
    }
    EXPECT_FALSE(node(row).as<Button>()->isEnabled());
  }
}

TEST_F(SingleDayTest, ACompanionWhoWantsToPartCanBeKeptOrLetGo) {
  play("given fellow 3, given fellow_tires, activity_page 1381, single_day, part_no, wait 1");
  EXPECT_NE(pairs_.fellowID(), 0);
  play("go_home, prepare fellow_tires, activity_page 1381, single_day, wait 1, part_yes, wait 1");
  EXPECT_EQ(pairs_.fellowID(), 0);
}

TEST_F(SingleDayTest, DaysEndAtTheFirstGap) {
  EXPECT_EQ(tables::activitySingle->days(), 7);
  EXPECT_EQ(letters::tasksOf(1, 1), std::vector({11, 12}));
  EXPECT_EQ(letters::tasksOf(1, 3), std::vector{15});
  EXPECT_TRUE(letters::tasksOf(9, 1).empty());
}

}  // namespace
}  // namespace vyn
