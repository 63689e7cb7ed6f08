#include "game/events/festivals/beach/beach.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

BeachActivity& reef() { return model<BeachActivity>(); }
Value strokesLeft() { return reef().canAttackTimes(); }
Value runs() { return reef().isStart(); }

KeptReply onReef(const char* name, Value before, int mid, Value reply, std::function<void()> ask,
                 std::function<Value()> read, Value then) {
  return {name,           Activities::BEACH, std::move(before), mid, std::move(reply),
          std::move(ask), std::move(read),   std::move(then)};
}

const KeptReply reefReplies[] = {
    onReef(
        "StrokesOfANewGame", {{"play_times", 0}}, mid::START_BEACH,
        {{"is_fighting", 1}, {"can_attack_times", 8}, {"boss_index", 1}, {"boss_hp", 90}},
        [] { reef().startBeach(); }, strokesLeft, 8),
    onReef(
        "ABoardThatIsntNamed", {{"boss_card_index", 3}}, mid::START_BEACH, {{"boss_card_index", 0}},
        [] { reef().startBeach(); }, [] { return reef().matrixID(); }, 1),
    onReef(
        "TheGuestAfterAStroke", {{"boss_index", 1}, {"boss_hp", 90}}, mid::BEACH_ATTACK,
        {{"boss_info", {{"boss_index", 1}, {"boss_hp", 40}}}, {"can_attack_times", 7}},
        [] {
          reef().attack({1, 2}, false, {});
        },
        [] { return reef().bossHp(); }, 40),
    onReef(
        "StrokesAfterAStroke", {{"can_attack_times", 8}}, mid::BEACH_ATTACK,
        {{"boss_info", {{"boss_hp", 40}}}, {"can_attack_times", 7}},
        [] {
          reef().attack({1, 2}, false, {});
        },
        strokesLeft, 7),
    onReef(
        "ABoughtStroke", {{"can_attack_times", 0}}, mid::BUY_ATTACK_TIMES,
        {{"can_attack_times", 1}, {"buy_attack_times", 1}}, [] { reef().buyAttack(); }, strokesLeft,
        1),
    onReef(
        "AGameGivenUp", {{"is_fighting", 1}}, mid::BEACH_GIVE_UP, {{"is_fighting", 0}},
        [] { reef().giveUpGame(); }, runs, false),
    onReef(
        "BoughtPoints", {{"points", 10}}, mid::BEACH_POINT_BUY, {{"points", 50}},
        [] { reef().buyPoint(40); }, [] { return reef().place().points; }, 50),
    onReef(
        "ClaimedLevels", {{"award_step_n", 0}}, mid::BEACH_POINT_AWARD,
        {{"awards", Value::list()}, {"award_step_n", 2}, {"award_step_s", 0}},
        [] { reef().getPointAward(); }, [] { return reef().place().awardStepNormal; }, 2)};
INSTANTIATE_TEST_SUITE_P(Reef, ReplyKeptTest, testing::ValuesIn(reefReplies), nameOfKept);

class ReefRepliesTest : public ActivityTest {};

TEST_F(ReefRepliesTest, GivingUpLeadsBackToTheDoor) {
  run({timed(Activities::BEACH,
             {{"is_fighting", 1}, {"play_times", 1}, {"boss_index", 2}, {"boss_hp", 90}})});
  server.on(mid::BEACH_GIVE_UP, Value::record());
  open("beach_main_wnd");
  tap("give_up_btn");
  tap("common_alert/right");
  EXPECT_FALSE(isOpen("beach_main_wnd"));
  EXPECT_TRUE(isOpen("beach_enter_wnd"));
}

TEST_F(ReefRepliesTest, TheDoorClosesWhenTheReefSays) {
  run({timed(Activities::BEACH, {{"end_time", now() + 60}})});
  open("beach_enter_wnd");
  sleep(61);
  passTime(1);
  EXPECT_FALSE(isOpen("beach_enter_wnd"));
}

}  // namespace
}  // namespace vyn
