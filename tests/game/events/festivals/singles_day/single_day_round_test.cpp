#include "game/events/festivals/singles_day/single_day.h"
#include "game/events/festivals/singles_day/single_day_tables.h"
#include "names/Activities.h"
#include "server/deeds.h"
#include "server/people.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class SingleDayRoundTest : public EventRoundTest {
 protected:
  SingleDayRoundTest() : EventRoundTest(Activities::SingleDay) {}
  Value share(int letter) {
    return fieldAt(pairs_.details(), letters::placeOf("self", pairs_.day(), letter));
  }
  void tapIfShown(const std::string& place) {
    if (isShown(place)) play(place + ", wait 1");
  }
  void doTask(int letter) {
    const std::string cell = "letters[" + std::to_string(letter) + "]/";
    tapIfShown(cell + "open");
    tapIfShown(cell + "task_1");
    const int task = share(letter)["task_id"].toInt();
    const GoalColumns& goal = tables::activitySingleMission->goal;
    server::countDeed(
        player(),
        {.name = goal.deed(task), .kind = goal.kind(task), .count = letters::needed(task)});
  }
  void hurtTheLonelyHeart() {
    tapIfShown("letters[3]/open");
    play("letters[3]/fight, fight, wait 1");
    if (pairs_.day() == 1) play("list_layer[1], list_layer[2], list_layer[3]");
    play("button_battle, fight_out, until single_day_battle_result, wait 1");
    play("leave, until single_day, wait 2");
    EXPECT_TRUE(letters::isDone(share(3))) << "on day " << pairs_.day();
  }
  void stay() { tapIfShown("part_no"); }

  SingleDay& pairs_ = model<SingleDay>();
};

TEST_F(SingleDayRoundTest, AWeekOfLettersForTwo) {
  skipToStart();
  play("prepare fellow 3");
  for (int day = 1; day <= 7; ++day) {
    play("single_day, wait 1");
    stay();
    doTask(1);
    doTask(2);
    hurtTheLonelyHeart();
    play("sleep 3h, wait 2");
    stay();
    EXPECT_EQ(letters::privity(pairs_.details()), 40 * day);
    if (day == 7) break;
    play("claim, see_awards");
    nextDay();
  }
  play("go_home, activity_page 1381");
  skipToEnd();
  EXPECT_EQ(letters("Two by Two"), 2) << "the prize, and the gift that nobody took";
  skipToNextRound();
  EXPECT_EQ(pairs_.fellowID(), 0);
  play("single_day");
  const std::string parted = tr("SINGLE_DAY_NEWS_PARTED", server::neighbour(3)["player_name"]);
  EXPECT_FALSE(node("toast/\"" + parted + "\"")) << "all pairs have ended with their week";
  play("again, wait 1");
  EXPECT_NE(pairs_.fellowID(), 0);
}

TEST_F(SingleDayRoundTest, NobodyStandsInTwoPairsOfTheRanking) {
  const auto ranked = [this] {
    Value list;
    pairs_.getRankInfo({pairs_, [&](const Value& reply) { list = reply["rank_list"]; }});
    play("wait 1");
    return list;
  };
  const auto nameTwice = [&]() -> std::string {
    std::vector<std::string> names;
    for (const Value& pair : ranked()) {
      names.insert(names.end(), {pair["player_name"].text(), pair["fellow_name"].text()});
    }
    std::ranges::sort(names);
    const auto twice = std::ranges::adjacent_find(names);
    return twice == names.end() ? "" : *twice;
  };
  skipToStart();
  const int first = server::numberFromID(ranked()[0]["player_id"]).value();
  play("prepare fellow " + std::to_string(first) + ", single_day, wait 1");
  stay();
  doTask(1);
  doTask(2);
  play("sleep 3h, wait 2");
  stay();
  EXPECT_EQ(nameTwice(), "");
  play("prepare fellow_tires");
  pairs_.acceptRemove();
  EXPECT_EQ(nameTwice(), "") << "after they have parted";
}

}  // namespace
}  // namespace vyn
