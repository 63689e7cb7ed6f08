#include "game/modes/world_boss/score_boss.h"

#include "game/modes/world_boss/boss_tables.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

struct ScoreBossTest : VeteranTest {};

TEST_F(ScoreBossTest, TheWorldBossIsFoughtSweptAndNewTheNextDay) {
  const WorldBoss& boss = model<WorldBoss>();
  walkTo("world_boss_battle_over");
  play("btn_return, until world_boss_battle_pre");
  const int64_t damage = boss.total_damage;
  const int fought = boss.boss_id;
  EXPECT_TRUE(damage > 0 && boss.total_rank > 0);
  play("sweep, until alert_award");
  EXPECT_EQ(boss.total_damage, 2 * damage);
  EXPECT_EQ(boss.challenge_times, 0);
  play("sleep 1d");
  restart();
  EXPECT_EQ(model<WorldBoss>().challenge_times, 2);
  EXPECT_TRUE(model<WorldBoss>().boss_id != fought);
}

TEST_F(ScoreBossTest, ABoughtFightCountsAtOnceAndTheBestAreListed) {
  walkTo("world_boss_battle_pre");
  const int before = model<WorldBoss>().challenge_times;
  play("buy, @OK, wait 1");
  EXPECT_EQ(text("tries"), std::to_string(before + 1));
  play("ranks, until boss_rank");
  EXPECT_TRUE(isShown("boss_rank/ranks[1]/name"));
}

TEST_F(ScoreBossTest, TheNianLeadsBackToItsPanel) {
  walkTo("nian_boss_battle_over");
  play("btn_return, until nian_boss_battle_pre, sweep, until alert_award");
  EXPECT_EQ(model<NianBoss>().total_damage, 2 * model<NianBoss>().the_damage);
}

TEST_F(ScoreBossTest, TheThiefLeadsBackToItsPageAndSparesTheNiansTries) {
  walkTo("thief_boss_battle_over");
  play("btn_return, until activities, thief_boss_battle_pre");
  EXPECT_EQ(model<ThiefBoss>().challenge_times, 1);
  play("go_home, home nian_boss");
  EXPECT_EQ(model<NianBoss>().challenge_times, 2);
}

TEST_F(ScoreBossTest, EachStateReachesItsOwnModel) {
  walkTo("thief_boss_battle_over");
  play("btn_return, until activities, thief_boss_battle_pre");
  NianBoss& nian = model<NianBoss>();
  WorldBoss& world = model<WorldBoss>();
  world.challenge_times = 0;
  nian.load({});
  world.load({});
  play("wait 1");
  model<ThiefBoss>().load({});
  play("wait 1");
  EXPECT_EQ(world.challenge_times, 2);
  EXPECT_EQ(nian.challenge_times, 2);
  EXPECT_EQ(model<ThiefBoss>().challenge_times, 1);
}

TEST_F(ScoreBossTest, AFightThatBeganYesterdayIsPaidOnce) {
  walkTo("world_boss");
  const Value result{
      {"campaign_id", model<WorldBoss>().boss_id}, {"total_damage", 50'000}, {"formation", "1|2"}};
  const int64_t gold = player()["mana"].integer();
  const int64_t now = world().now(), nextDay = server::startOfDay(server::dayOf(now) + 1);
  play("sleep " + std::to_string(nextDay + 180 - now) + "s");
  EXPECT_EQ(errorCodeOf(mid::WORLD_BOSS_FIGHT_RESULT, result), 0);
  EXPECT_GT(player()["mana"].integer(), gold);
  EXPECT_NE(errorCodeOf(mid::WORLD_BOSS_FIGHT_RESULT, result), 0);
  EXPECT_NE(errorCodeOf(mid::WORLD_BOSS_FIGHT_RESULT, Value(result).set("formation", "")), 0);
  restart();
  EXPECT_EQ(model<WorldBoss>().challenge_times, 2);
}

TEST_F(ScoreBossTest, TheServerTakesNoFightOfABeginner) {
  walkTo("nian_boss_battle_pre");
  const Value level = player()["lev"];
  player().set("lev", ScoreBossTable::minLevel - 1);
  play("fight, list_layer[1], button_battle, fight_out, until nian_boss_battle_pre");
  expectRefusedResult();
  player().set("lev", level);
  restart();
  walkTo("nian_boss_battle_pre");
  EXPECT_EQ(model<NianBoss>().total_damage, 0);
}

TEST_F(ScoreBossTest, ABracketHoldsUpToItsRange) {
  const std::pair<int64_t, int> cases[] = {
      {0, 0}, {1, 1}, {5000, 1}, {5001, 2}, {1'000'000'000, 0}};
  for (const auto& [damage, stones] : cases) {
    EXPECT_EQ(tables::worldBossReward->getStone(damage), stones);
  }
}

}  // namespace
}  // namespace vyn
