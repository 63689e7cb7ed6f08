#include "game/events/festivals/summer/summer.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

Summer& summer() { return model<Summer>(); }
Value points() { return summer().points(); }
Value firstErrand() { return summer().tasks()[0]["task_id"].toInt(); }
Value stepOfStair() { return summer().nowPos(); }

Value errands(int first) { return Value::list({{{"task_id", first}}}); }

KeptReply inSummer(const char* name, int mid, Value reply, std::function<void()> ask,
                   std::function<Value()> read, Value then) {
  return {name,
          Activities::Summer,
          {{"goldfish_info", {{"points", 1}, {"task_list", errands(1)}}},
           {"big_pass_info", {{"now_pos", 1}}}},
          mid,
          std::move(reply),
          std::move(ask),
          std::move(read),
          std::move(then)};
}
KeptReply onStair(const char* name, int mid, std::function<void()> ask) {
  return inSummer(name, mid, {{"big_pass_info", {{"now_pos", 4}}}}, std::move(ask), stepOfStair, 4);
}

const KeptReply summerReplies[] = {
    inSummer(
        "PointsOfACatch", mid::CATCH_FISH, {{"goldfish_info", {{"points", 7}}}},
        [] { summer().catchFish(1, 0, {}); }, points, 7),
    inSummer(
        "ErrandsAfterACatch", mid::CATCH_FISH,
        {{"goldfish_info", {{"points", 7}, {"task_list", errands(2)}}}, {"task_list", errands(3)}},
        [] { summer().catchFish(1, 0, {}); }, firstErrand, 3),
    inSummer(
        "PointsAfterAPurchase", mid::BUY_GOLDFISH_ITEM, {{"goldfish_info", {{"points", 0}}}},
        [] { summer().buyGoldfishItem(1, 1, {}); }, points, 0),
    inSummer(
        "TheNextErrand", mid::SUMMER_TASK, {{"awards", Value::list()}, {"task_list", errands(2)}},
        [] { summer().getReward(1); }, firstErrand, 2),
    onStair("AnAnswer", mid::ANSER_QUIZ, [] { summer().anserQuiz(1, {}); }),
    onStair("ARevival", mid::QUIZ_REVIVE, [] { summer().quizRevive(); }),
    onStair("ABeatenKing", mid::FIGHT_QUIZ_BOSS, [] { summer().fightQuizBoss({}, {}); })};
INSTANTIATE_TEST_SUITE_P(Summer, ReplyKeptTest, testing::ValuesIn(summerReplies), nameOfKept);

class PondRepliesTest : public ActivityTest {
 protected:
  void SetUp() override {
    ActivityTest::SetUp();
    run({timed(Activities::Summer, {{"goldfish_info", {{"task_list", errands(1)}}}})});
    server.on(mid::CATCH_FISH, {{"goldfish_info", {{"points", 7}}}});
  }
};

TEST_F(PondRepliesTest, ErrandsStayWhenTheReplyHasOnlyPoints) {
  summer().catchFish(1, 0, {});
  server.answer();
  EXPECT_EQ(firstErrand(), 1);
  EXPECT_TRUE(isOpen("summer_fishing"));
}

TEST_F(PondRepliesTest, ThePondDoesntReopenOnceThePlayerHasLeft) {
  open("summer_fishing");
  summer().catchFish(1, 0, {});
  closeWindow("summer_fishing", {.immediately = true});
  server.answer();
  EXPECT_EQ(points(), 7);
  EXPECT_FALSE(isOpen("summer_fishing"));
}

}  // namespace
}  // namespace vyn
