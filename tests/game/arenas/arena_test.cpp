#include "game/arenas/arena/arena.h"

#include "game/arenas/records/fight_reports.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/mid.h"
#include "tests/support/veteran_test.h"

namespace vyn {
namespace {

class ArenaTest : public VeteranTest {
 protected:
  // Against the weakest of those on offer, with the first heroes of the list.
  void fight(int heroes, const std::string& ending) {
    play("enemy_pos3/challenge_button, until arena_select_team");
    for (int i = 1; i <= heroes; ++i) play("list_layer[" + std::to_string(i) + "], wait 0.5");
    play("button_battle");
    watch(ending);
    play("until arena");
  }
  void watch(const std::string& ending) {
    play("until battle_top, fight_out, until " + ending + ", wait 3, btn_return, wait 1");
  }
};

TEST_F(ArenaTest, AWinClimbsPaysAndCanBeReplayed) {
  walkTo("arena");
  const Arena& arena = model<Arena>();
  const int before = arena.getRank(), target = arena.enemies[2]["rank"].toInt();
  const int64_t crystals = selfPlayer().crystal;
  fight(5, "battle_win");
  EXPECT_EQ(arena.getRank(), target);
  EXPECT_EQ(selfPlayer().crystal, crystals + arena.getRankReward(before, target));
  EXPECT_EQ(text("arena/text_remain_num"), "4/5");

  play("enemy_pos3/challenge_button");
  EXPECT_FALSE(isOpen("arena_select_team"));
  play("record_button");
  for (int time = 0; time < 2; ++time) {
    play("until new_arena_record, list[1]/replay_btn");
    watch("battle_win");
  }
  EXPECT_EQ(asked(mid::LOAD_ARENA_FIGHT_REPORT).size(), 1u);
  restart();
  EXPECT_FALSE(model<FightReports>().arenaRedMarkEnable);
}

TEST_F(ArenaTest, ALossCostsTheTicketAndKeepsTheRank) {
  play("given arena_rank 4, home arena");
  fight(1, "battle_lose");
  EXPECT_EQ(model<Arena>().getRank(), 4);
  EXPECT_EQ(model<Arena>().leftTime, 4);
  play("sleep 301s, wait 2");
  EXPECT_FALSE(isShown("arena/count_down"));
}

TEST_F(ArenaTest, AnAttackIsNewsUntilItsRecordWasSeen) {
  play("given arena_rank 2, given arena_attack 3, home arena");
  EXPECT_EQ(model<Arena>().getRank(), 3);
  EXPECT_TRUE(isShown("arena/red_point_arena"));
  play("record_button");
  EXPECT_FALSE(isShown("arena/red_point_arena"));
  restart();
  EXPECT_FALSE(model<FightReports>().arenaRedMarkEnable);
}

TEST_F(ArenaTest, ALostDefenceCanBeAvenged) {
  walkTo("arena_record_player_info");
  play("avenge_btn, until arena_select_team, list_layer[1], wait 0.5, button_battle");
  watch("battle_lose");
  ASSERT_EQ(asked(mid::START_FIGHT).size(), 1u);
  EXPECT_EQ(asked(mid::START_FIGHT)[0]["is_avenge"].toInt(), 1);
  EXPECT_TRUE(isOpen("arena"));
}

TEST_F(ArenaTest, TicketsAreBoughtWhenNoneIsLeft) {
  play("given arena_tickets 0, home arena, enemy_pos1/challenge_button");
  EXPECT_FALSE(isOpen("arena_select_team"));
  const int64_t crystals = selfPlayer().crystal;
  play("wait 3, change_button, @OK, wait 1");
  EXPECT_EQ(text("arena/text_remain_num"), "5/5");
  EXPECT_EQ(selfPlayer().crystal, crystals - 50);
}

TEST_F(ArenaTest, TheWaitCanBeSkippedAndOthersAttackLater) {
  play("given arena_rank 4, home arena");
  fight(1, "battle_lose");
  play("change_button, @OK, wait 1");
  EXPECT_EQ(model<Arena>().coolDownLeft(), 0);
  EXPECT_FALSE(isShown("arena/count_down"));
  play("sleep 4h, wait 3");
  EXPECT_TRUE(isShown("arena/red_point_arena"));
}

TEST_F(ArenaTest, ABeginnerIsShownWhomToChallenge) {
  play("wait 1");
  StoryData::get().setGuideID(GuideStoryType::GUIDE_ARENA_START, true);
  play("home arena");
  EXPECT_EQ(StoryData::get().getGuideID(), GuideStoryType::GUIDE_ARENA_END);
  play("enemy_pos3/challenge_button, until arena_select_team");
}

TEST_F(ArenaTest, EachRankOfAClimbIsPaidAtItsOwnRate) {
  walkTo("arena");
  const int climbs[][3] = {
      {30, 5, 10 * 5 + 10 * 10 + 5 * 20}, {3, 1, 70}, {7, 7, 1}, {203, 200, 2}};
  for (const auto& [from, to, paid] : climbs)
    EXPECT_EQ(model<Arena>().getRankReward(from, to), paid);
}

}  // namespace
}  // namespace vyn
