#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activity_list.h"
#include "game/events/specials/popularity/popularity_contest.h"
#include "names/Activities.h"
#include "names/PopularityLoadDataType.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

constexpr int ballot = 50188001, golden = 50188002, wren = 10001001, kestrel = 10001007;

TEST_F(VeteranTest, VotesAreCountedAndAPredictionCanComeTrue) {
  keep(ballot, 5);
  keep(golden, 5);
  play("given event 1367, activity_page 1367, popularity_contest");
  play("type typed Kestrel, search, candidates[1]/vote, max, ok, until popularity_show_reward");
  EXPECT_EQ(held(ballot), 0);
  play("popularity_show_reward/ok, own");
  EXPECT_EQ(text("popularity_own/cells[1]/note"), tr("POPULARITY_VOTES", "5"));
  play("close, predict, cells[3], button_1");
  EXPECT_EQ(text("popularity_contest/favourite"), "Isolde Vane");

  // Golden ballots don't count yet, and later nobody can say who will win.
  const Value vote{{"table_id", kestrel}, {"model_id", kestrel}, {"poll_type", 2}, {"poll_num", 1}};
  EXPECT_NE(errorCodeOf(mid::POPULARITY_POLL, vote), 0);
  sleep(3 * OneDaySec);
  EXPECT_EQ(errorCodeOf(mid::POPULARITY_POLL, vote), 0);
  EXPECT_NE(errorCodeOf(mid::POPULARITY_PREDICT, {{"table_id", wren}}), 0);
  restart();
}

TEST_F(VeteranTest, PagesOfCandidatesShowFiveAgain) {
  play("given event 1367, activity_page 1367, popularity_contest");
  PopularityContest& contest = model<PopularityContest>();
  EXPECT_EQ(contest.getPollInfo().size(), 10u);
  EXPECT_EQ(contest.startOf(PopularityLoadDataType::FRONT), 1);
  play("after");
  EXPECT_EQ(contest.getStartPos(), 6);
  play("after");
  EXPECT_EQ(contest.getStartPos(), 11);
  EXPECT_EQ(contest.getPollInfo().size(), 7u);
  play("place_2/vote, ok, until popularity_show_reward, popularity_show_reward/ok");
  ASSERT_EQ(contest.getLeaders().size(), 3u) << "the leaders are updated on every page";
  EXPECT_EQ(contest.getLeaders()[0]["rank"].toInt(), 1);
  EXPECT_EQ(contest.getStartPos(), 11);
  EXPECT_EQ(contest.startOf(PopularityLoadDataType::FRONT), 6);
}

TEST_F(VeteranTest, TheFormWithMostVotesIsShown) {
  const Value entry{
      {"table_id", wren}, {"10001001", Value::list({10, 0})}, {"11001001", Value::list({0, 3})}};
  EXPECT_EQ(getShowModel(false, entry).model, 10001001);
  EXPECT_EQ(getShowModel(true, entry).model, 11001001);
  EXPECT_EQ(getShowModel(true, entry).score, 15);
  const Value even{
      {"table_id", wren}, {"10001001", Value::list({5, 0})}, {"11001001", Value::list({5, 0})}};
  EXPECT_EQ(getShowModel(true, even).place, 1);
}

struct StarOfTheAcademyTest : EventRoundTest {
  StarOfTheAcademyTest() : EventRoundTest(Activities::PopularityContest) {}

  // Who has won when it ends, if the player does nothing.
  std::string winner() {
    const int64_t now = world().now() - player()["clock_ahead"].integer();
    server::World future{{.now = [now] { return now; }}};
    future.player = player();
    future.moveClock(
        activityList().getActivityInfo(Activities::PopularityContest)["end_time"].integer() -
        future.now() - 1);
    const Value reply =
        future.ask(mid::POPULARITY_POLL_LIST,
                   {{"token", future.newToken()}, {"start_pos", 1}, {"query_num", 1}});
    return tables::hero->name(reply["poll_list"][0]["table_id"].integer());
  }
  // All ballots of this kind for whoever is first, in any form.
  void voteForTheFirst(const std::string& kind) {
    play("place_1/vote, popularity_vote/" + kind + ", max, popularity_vote/ok");
    play("until popularity_show_reward, popularity_show_reward/ok");
  }
};

TEST_F(StarOfTheAcademyTest, AWeekOfBallotsFromThePredictionToTheCrown) {
  keep(ballot, 0);
  keep(golden, 0);
  skipToStart();
  simulateBusyDay();
  takeAll();
  play("popularity_contest");
  const std::string favourite = winner();
  play("predict");
  int cell = 1;
  while (text("cells[" + std::to_string(cell) + "]/name") != favourite) ++cell;
  play("cells[" + std::to_string(cell) + "], button_1");
  voteForTheFirst("normal");
  play("place_1/voters");
  EXPECT_EQ(text("popularity_voters/txt_num"), "7");

  nextDay(2);
  simulateBusyDay();
  takeAll();
  play("popularity_contest");
  voteForTheFirst("normal");
  voteForTheFirst("super");
  EXPECT_EQ(held(golden), 0);
  skipToEnd();
  EXPECT_EQ(letters("You knew it!"), 1);
  EXPECT_EQ(letters("Star of the Academy"), 1)
      << "a letter brings the unclaimed gift for ten votes";
  skipToNextRound();
  EXPECT_EQ(details()["base_info"]["predict_hero"].integer(), 0);
}

const Value ballotBox{{"base_info", {{"predict_hero", 0}}}, {"votes", 1}};
PopularityContest& contest() { return model<PopularityContest>(); }

const KeptReply contestReplies[] = {
    {"APrediction",
     Activities::PopularityContest,
     ballotBox,
     mid::POPULARITY_PREDICT,
     {{"base_info", {{"predict_hero", 7}}}},
     [] { contest().predict(7); },
     [] { return contest().getPredictHero(); },
     7},
    {"TheOwnVotes",
     Activities::PopularityContest,
     ballotBox,
     mid::POPULARITY_POLL,
     {{"poll_record", {{"7", 2}}}},
     [] { contest().poll(7, 1, 1, 2, {}); },
     [] { return contest().getPollRecord()["7"]; },
     2},
    {"VotesTowardsAGoal", Activities::PopularityContest, ballotBox, mid::POPULARITY_POLL,
     Value::record(), [] { contest().poll(7, 1, 1, 2, {}); },
     [] { return contest().details()["votes"]; }, 3},
    {"NoDayInAReply",
     Activities::PopularityContest,
     {{"base_info", {{"day_count", 2}}}},
     mid::POPULARITY_PREDICT,
     {{"base_info", {{"predict_hero", 7}}}},
     [] { contest().predict(7); },
     [] {
       return Value::list({contest().getPredictHero(), contest().dayCount()});
     },
     Value::list({7, 2})},
    {"RanksOfAPage",
     Activities::PopularityContest,
     ballotBox,
     mid::POPULARITY_POLL_LIST,
     {{"poll_list", Value::list({{{"table_id", wren}}})}},
     [] { contest().getPollList(PopularityLoadDataType::NONE, {}); },
     [] { return Value(contest().getPollInfo())[0]["rank"]; },
     1}};
INSTANTIATE_TEST_SUITE_P(Popularity, ReplyKeptTest, testing::ValuesIn(contestReplies), nameOfKept);

}  // namespace
}  // namespace vyn
