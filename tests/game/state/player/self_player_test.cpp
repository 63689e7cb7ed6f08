#include "game/state/player/self_player.h"
#include "base/names/constants.h"
#include "game/state/backpack/item_count.h"

#include <gmock/gmock.h>

#include "base/tables/misc.h"
#include "engine/scene/input.h"
#include "game/arenas/records/fight_reports.h"
#include "game/heroes/summon/summon.h"
#include "game/state/player/avatar_table.h"
#include "game/state/player/login_parts.h"
#include "game/state/player/player_table.h"
#include "game/state/player/redmark.h"
#include "names/CheckMiddleRed.h"
#include "names/FunctionID.h"
#include "names/ShopType.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;

class SelfPlayerTest : public PlayedGame {
 protected:
  // The params of every event of that name from now on.
  std::vector<Value>& told(int name) {
    auto& params = told_[name];
    listen(name, *owner, [&params](const Event& event) { params.push_back(event.params()); });
    return params;
  }
  std::map<int, std::vector<Value>> told_;
};

TEST_F(SelfPlayerTest, TheLoginFillsThePlayer) {
  world.player.set("guild_id", 700);
  logIn();
  const SelfPlayer& player = selfPlayer();
  EXPECT_TRUE(player.hasLogin());
  EXPECT_EQ(player.playerID, 330'001);
  EXPECT_EQ(player.uid, "ann");
  EXPECT_EQ(player.mana, 20'000);
  EXPECT_EQ(player.guildID, 700);
  EXPECT_EQ(player.isComment, 0);
  EXPECT_EQ(player.expMulti, 3);  // the server doesn't send it
  EXPECT_EQ(player.getHeros().size(), 5u);
  EXPECT_EQ(player.getHeros()[0]->getName(), "Wren Halloway");
}

TEST_F(SelfPlayerTest, APlayerWithoutAFaceGetsTheFirstOne) {
  SelfPlayer& player = selfPlayer();
  player.onPlayerInfo({{"avatar_id", 0}});
  EXPECT_TRUE(files().exists("images/avatars/" + std::to_string(player.avatarId) + ".png"));
  EXPECT_TRUE(tables::avatar->has(player.avatarFrame));
  player.onPlayerInfo({{"avatar_id", 10001005}});
  EXPECT_EQ(player.avatarId, 10001005);
}

TEST_F(SelfPlayerTest, ATemporaryFaceIsRemovedWhenItExpires) {
  constexpr int lent = 110006002;
  logIn();
  SelfPlayer& player = selfPlayer();
  const Value row{{"table_id", lent}, {"item_num", 1}, {"time", serverTime().getServerTime()}};
  player.applyBackpack({{"list", Value::list({row})}});
  player.avatarId = tables::avatar->icon_(lent);
  sleep(tables::avatar->getAvatarTime(lent) * OneDaySec - 5);
  EXPECT_EQ(player.getMyCurrentAvatarID(), tables::avatar->icon_(lent));
  sleep(10);
  EXPECT_EQ(player.getMyCurrentAvatarID(), tables::avatar->icon_(110001001));
  EXPECT_EQ(player.getBackpack().getItemNumByID(lent), 0);
}

TEST_F(SelfPlayerTest, InvalidFunctionIdsOpenNothing) {
  logIn();
  auto& guides = told(event::PLAY_FUNC_GUIDE);
  selfPlayer().onNewFuncOpen(Value::list({0, -3, "x"}).integers());
  EXPECT_FALSE(selfPlayer().isFuncOpen(0));
  EXPECT_TRUE(guides.empty());
}

TEST_F(SelfPlayerTest, PartsOfTheLoginThatFailedChangeNothing) {
  logIn();
  dispatchLoginParts(
      {{std::to_string(mid::LOAD_HEROS), {{"error_msg", ""}, {"heros", Value::list()}}},
       {std::to_string(mid::RED_POINT),
        Value::list({{{"function_id", 7}, {"redmark_list", Value::list({1})}}})},
       {"999999", 1}});
  EXPECT_EQ(selfPlayer().getHeros().size(), 5u);
  EXPECT_TRUE(model<Redmark>().isRedmark(7));
}

TEST_F(SelfPlayerTest, ARecordRaisesTheLevelUpToTheHighestThatIsOpen) {
  SelfPlayer& player = selfPlayer();
  const int64_t exp = tables::player->totalExp(9);
  struct {
    Value record;
    int lev;
  } cases[] = {{{{"lev", 5}, {"exp", exp}, {"max_lev", 8}}, 8},
               {{{"lev", 5}, {"exp", exp}, {"max_lev", 30}}, 10},
               {{{"lev", 5}, {"exp", exp}}, 5}};
  for (const auto& [record, lev] : cases) {
    player.onPlayerInfo(record);
    EXPECT_EQ(player.lev, lev);
  }
}

TEST_F(SelfPlayerTest, SomebodyElsesRecordAndHeroesStayTheirs) {
  logIn();
  server.on(mid::LOAD_PLAYER_INFO, {{"player_id", 330'777}, {"player_name", "Bea"}, {"mana", 1}});
  server.on(mid::LOAD_HEROS,
            {{"heros", Value::list({{{"partner_id", 9}, {"table_id", 10001005}}})}});
  std::string name;
  selfPlayer().load({*owner, [&](int, const Value& reply) { name = reply["player_name"].text(); }},
                    330'777);
  auto friendly = make<Player>();
  friendly->playerID = 330'777;
  friendly->loadHeros({{"player_id", 330'777}});
  sleep(0);
  EXPECT_EQ(name, "Bea");
  EXPECT_EQ(selfPlayer().mana, 20'000);
  EXPECT_EQ(selfPlayer().getHeros().size(), 5u);
  ASSERT_EQ(friendly->getHeros().size(), 1u);
  EXPECT_EQ(friendly->getHeros()[0]->getPlayerID(), 330'777);
}

// -- Levels and the parts of the game that they open

TEST_F(SelfPlayerTest, TwoLevelsAtOnceAreCelebratedOnce) {
  world.player.set("lev", 8);
  world.player.set("exp", tables::player->totalExp(7));
  logIn();
  auto& levels = told(event::PLAYER_LEVEL_UP);
  auto& shops = told(event::OPEN_SHOP_TYPE);
  int64_t levelWhenAnswered = 0;
  server::gainExp(world.player, tables::player->totalExp(9) - tables::player->totalExp(7));
  Ask(*owner, mid::FUNCTION_CLICK).then({*owner, [&] { levelWhenAnswered = selfPlayer().lev; }});
  passTime(2);
  EXPECT_EQ(levelWhenAnswered, 10);
  EXPECT_THAT(levels, ElementsAre(Value{{"lev", 10}}));
  EXPECT_EQ(selfPlayer().energy, world.player["energy"].integer());
  EXPECT_TRUE(selfPlayer().isFuncOpen(FunctionID::ID_ARENA));
  EXPECT_FALSE(selfPlayer().isFuncOpen(FunctionID::ID_GUILD));
  EXPECT_THAT(shops, ElementsAre(Value{{"shopType", ShopType::ARENA}, {"countDown", false}}));

  EXPECT_EQ(text("levelup/level"), "10");
  EXPECT_EQ(text("levelup/energy"), "+48 energy");
  EXPECT_EQ(text("levelup/functions"), "Arena");
  const Point anywhere = node("levelup/star")->worldBounds().middle();
  input().touchBegan(1, anywhere);
  input().touchEnded(1, anywhere);
  passTime(0.5);
  EXPECT_FALSE(isOpen("levelup"));
}

TEST_F(SelfPlayerTest, PetsComeWithAFirstEggOnBothSides) {
  logIn();
  const int egg = tables::misc->firstEgg;
  auto& guides = told(event::PLAY_PET_GUIDE);
  change([](Value& player) { server::gainExp(player, tables::player->totalExp(30)); });
  EXPECT_THAT(guides, ElementsAre(Value(false)));
  EXPECT_EQ(itemCount(egg), 1);
  EXPECT_EQ(held(egg), 1);
}

TEST_F(SelfPlayerTest, AVipLevelNeverPassesTheLast) {
  logIn();
  auto& changes = told(event::VIP_LEVEL_CHANGE);
  change([](Value& player) { server::charge(player, 400); });
  EXPECT_EQ(selfPlayer().vip, 2);
  change([](Value& player) { server::charge(player, 10'000'000); });
  EXPECT_EQ(selfPlayer().vip, 15);
  EXPECT_THAT(changes, ElementsAre(Value{{"vip", 0}}, Value{{"vip", 2}}));
}

// -- Energy

TEST_F(SelfPlayerTest, EnergyComesBackWhileTimePasses) {
  world.player.set("energy", 10);
  logIn();
  SelfPlayer& player = selfPlayer();
  EXPECT_EQ(player.getTotalEnergyCoolTime(), 50 * 360);
  sleep(359);
  EXPECT_EQ(player.getEnergy(), 10);
  EXPECT_EQ(player.getNextEnergyCoolTime().next, "00:00:01");
  sleep(361);
  EXPECT_EQ(player.getEnergy(), 12);
  // Regenerated energy isn't counted twice when a reply has the server's amount.
  sleep(360);
  ask(mid::FUNCTION_CLICK);
  EXPECT_EQ(player.getEnergy(), 13);
  change([](Value& player) { server::earn(player, "energy", 100); });
  sleep(3600);
  EXPECT_EQ(player.getEnergy(), 113);
  EXPECT_EQ(player.getNextEnergyIncrTime(), 0);
}

TEST_F(SelfPlayerTest, AFreeSummonLightsItsMarkWhenItIsBack) {
  EXPECT_EQ(model<Summon>().getNextFreeManaSummonTime(), std::nullopt);
  logIn();
  Summon& summon = model<Summon>();
  auto& marks = told(event::CHECK_MIDDLE_RED_MARK);
  const int64_t now = serverTime().getServerTime();
  summon.onLoadSummonInfo(
      {{"crystal_free_time", now}, {"mana_free_time", now}, {"mana_free_num", 3}});
  sleep(1);
  EXPECT_EQ(summon.getNextFreeManaSummonTime(), 599);
  marks.clear();
  sleep(598);
  EXPECT_TRUE(marks.empty());
  sleep(2);
  EXPECT_THAT(marks, testing::Contains(Value(CheckMiddleRed::SUMMON)));
  summon.onLoadSummonInfo({{"mana_free_time", now}, {"mana_free_num", 0}});
  EXPECT_EQ(summon.getNextFreeManaSummonTime(), 0);
  EXPECT_EQ(summon.getFreeManaNum(), 0);
}

TEST(RegeneratingResourceTest, CountsWholeIntervalsAndCutsNothing) {
  struct {
    int64_t amount, last, now, interval;
    int64_t newAmount, newLast, secondsToNext, secondsToFull;
  } cases[] = {{10, 1000, 1950, 300, 12, 0, 0, 0},         // never more than the limit
               {10, 1000, 1250, 300, 10, 1000, 50, 350},   // less than an interval
               {10, 1000, 1400, 300, 11, 1300, 200, 200},  // the rest counts for the next
               {15, 1000, 9999, 300, 15, 0, 0, 0},         // bought above the limit
               {10, 0, 1400, 300, 10, 1400, 300, 600},     // the clock starts
               {10, 1500, 1400, 300, 10, 1500, 300, 600},  // the server's clock is ahead
               {10, 1000, 1400, 0, 10, 1000, 0, 0}};       // the table lacks the interval
  for (auto c : cases) {
    RegeneratingResource resource(c.amount, c.last, c.interval, 12, c.now);
    EXPECT_EQ(c.amount, c.newAmount);
    EXPECT_EQ(c.last, c.newLast);
    EXPECT_EQ(resource.secondsToNext(), c.secondsToNext);
    EXPECT_EQ(resource.secondsToFull(), c.secondsToFull);
  }
}

TEST_F(SelfPlayerTest, ANewDayBeginsWithNothingBought) {
  logIn();
  for (const char* bought : {"buy_energy_times", "buy_glue_times", "buy_spirit_energy_times"}) {
    world.player.set(bought, 3);
  }
  logIn();
  auto& days = told(event::NEW_DAY);
  EXPECT_EQ(selfPlayer().buyEnergyTimes, 3);
  sleep(OneDaySec);
  ask(mid::FUNCTION_CLICK);
  ask(mid::FUNCTION_CLICK);
  EXPECT_EQ(selfPlayer().buyEnergyTimes, 0);
  EXPECT_EQ(selfPlayer().buyGlueTimes, 0);
  EXPECT_EQ(selfPlayer().buySpiritEnergyTimes, 0);
  EXPECT_EQ(days.size(), 1u);
}

// -- Fights of others

TEST_F(SelfPlayerTest, OnlyReportsThatWereNeverSeenLightTheMark) {
  logIn();
  FightReports& reports = model<FightReports>();
  auto& marks = told(event::CHECK_MIDDLE_RED_MARK);
  db::openGameData().run("INSERT INTO arenaReportKeys VALUES (?, ?)", {selfPlayer().playerID, "a"});
  auto report = [](const char* key) { return Value{{"report_key", key}}; };
  const Value own = report("b").set("is_attack", 1);
  reports.loadArenaRecordEvent(Value::list({report("a"), own, Value::record()}));
  EXPECT_FALSE(reports.arenaRedMarkEnable);
  reports.loadArenaRecordEvent(Value::list({report("a"), report("a")}));
  EXPECT_TRUE(reports.arenaRedMarkEnable);
  EXPECT_EQ(marks.size(), 1u);
  reports.peakRecordEvent(
      Value::list({{{"report_key", "b"}, {"attacker_player_id", selfPlayer().playerID}}}));
  EXPECT_FALSE(reports.peakArenaRedMarkEnable);
  EXPECT_THAT(reports.newPeakReportKeyTable, ElementsAre("b"));
}

}  // namespace
}  // namespace vyn
