#include <gmock/gmock.h>

#include "base/tables/function_open.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/guild/members/guild_rules.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
namespace {

class ServerLife : public testing::Test {
 protected:
  static constexpr int64_t hour = 3600, day = 24 * hour;

  ServerLife() {
    engine::files().setSearchFolders({engine::contentFolder()});
    world.emplace(World::Settings{.now = [] { return 1704888000; }});  // a Wednesday, 12:00 UTC
  }
  ~ServerLife() override { engine::endRun(); }

  std::optional<World> world;
};

TEST_F(ServerLife, DaysAndWeeksTurnOnceAndSeeWhatTheOldOnesLeft) {
  static std::vector<std::string> turns;
  turns.clear();
  const Registered<AtNewDay> days{{[](Value& player, World&, int64_t passed) {
    turns.push_back(std::to_string(passed) + " days, " + player["buy_mana_times"].text());
  }}};
  const Registered<AtNewWeek> weeks{
      {[](Value&, World&, int64_t passed) { turns.push_back(std::to_string(passed) + " weeks"); }}};
  world->passTime();
  world->player.set("buy_mana_times", 3);
  // To 04:59:59 on Thursday, 05:00, the last second of Sunday's day, Monday, and two weeks on.
  for (int64_t seconds : {17 * hour - 1, int64_t{1}, 4 * day - 1, int64_t{1}, 14 * day}) {
    world->moveClock(seconds);
    world->passTime();
  }
  EXPECT_THAT(turns, testing::ElementsAre("1 days, 3", "3 days, 0", "1 days, 0", "1 weeks",
                                          "14 days, 0", "2 weeks"));
}

TEST_F(ServerLife, NothingWaitsForATimeThatAWrongClockHasShown) {
  makeVeteran(*world);
  const int64_t now = world->now(), wrong = now + 40 * day, cardEnds = now + 20 * day;
  const std::pair<const char*, const char*> recovering[] = {{"energy", "energy_time"},
                                                            {"skill_point", "skill_time"},
                                                            {"treasure_sp", "treasure_sp_time"}};
  for (const auto& [amount, last] : recovering) world->player.set(amount, 1).set(last, wrong);
  world->player.set("mana_free_time", wrong).set("bubbles", {{"10003", cardEnds}});
  world->player.set("guild_next_applicant", wrong);
  world->player.edit("arena").set("last_match_time", wrong);
  world->passTime();
  world->moveClock(2 * hour);
  world->passTime();
  world->tick();
  EXPECT_LE(world->player["guild_next_applicant"].integer(), world->now() + hour);
  for (const auto& [amount, last] : recovering) EXPECT_GT(world->player[amount].integer(), 1);
  EXPECT_EQ(world->player["mana_free_time"].integer(), now);
  EXPECT_EQ(world->player["arena"]["last_match_time"].integer(), now);
  EXPECT_EQ(world->player["bubbles"]["10003"].integer(), cardEnds);
}

TEST_F(ServerLife, AWrongClockEndsNoRunningEventAndHoldsUpNoWar) {
  world->player.set("guild_id", 4001).set("lev", 50);
  world->passTime();
  prepare(*world, "guild_job", Value::list({vyn::GuildJob::Leader}));  // others are dismissed
  world->player.edit("guild_war").set("troop", Value::list({{{"team_id", 1}}}));
  const auto state = [&] {
    const Value token = world->ask(vyn::mid::RETRIEVE_TOKEN)["token"];
    const Value& war = world->player["guild_war"];
    Value open = Value::list({war["step_id"], war["troop"]});
    const Value reply = world->ask(vyn::mid::ACTIVITIES, {{"token", token}});
    for (const Value& event : reply["list"]) {
      if (event["is_open"].toInt() == 1) open.add(event["table_id"]);
    }
    return open;
  };
  const Value before = state();
  for (const int64_t wrong : {40 * day, -40 * day}) {
    world->moveClock(wrong);
    state();
    world->moveClock(-wrong);
    EXPECT_EQ(toJson(state()), toJson(before)) << wrong / day;
  }
}

// The war is in another of its steps each time.
TEST_F(ServerLife, AClockThatIsBehindForAMomentTakesNothing) {
  world->player.set("guild_id", 4001).set("lev", 50);
  const auto state = [&] {
    world->passTime();
    world->tick();
    const Value growing = activityRecord(*world, vyn::Activities::GROW_UP)["details"];
    return Value::list(
        {world->player["guild_id"], world->player["guild_war"], growing["test_count"]});
  };
  state();
  countForActivity(world->player, vyn::Activities::GROW_UP, "test_count", 3);
  for (int half = 0; half < 10; ++half) {
    world->moveClock(12 * hour);
    const Value before = state();
    for (const int64_t wrong : {3 * day, 40 * day}) {
      world->moveClock(-wrong);
      state();
      world->moveClock(wrong);
      EXPECT_EQ(toJson(state()), toJson(before)) << half << ", " << wrong / day;
    }
  }
}

TEST_F(ServerLife, AClockThatIsSetBackAsTheDayTurnsEndsNoEventTwice) {
  const Value session{{"token", world->ask(vyn::mid::RETRIEVE_TOKEN)["token"]}};
  const Value newcomer = world->player.set("lev", 60);
  const auto lettersAfterNineDays = [&](int64_t seconds) {
    world->player = newcomer;
    for (int days = 0; days < 9; ++days) {
      const int64_t toTurn = startOfDay(dayOf(world->now()) + 1) - world->now();
      for (const int64_t passed : {toTurn, -seconds, seconds, 2 * hour}) {
        world->moveClock(passed);
        world->ask(vyn::mid::ACTIVITIES, session);
      }
    }
    return world->player["mails"].size();
  };
  EXPECT_EQ(lettersAfterNineDays(2), lettersAfterNineDays(0));
}

TEST_F(ServerLife, ActionsAreCountedUnlessTheyAreRefused) {
  const Registered<DeedListener> listener{{[](Value& player, const Deed& deed) {
    earn(player.edit("heard"), std::string(deed.name).c_str(), deed.count);
  }}};
  const Value session{{"token", world->ask(vyn::mid::RETRIEVE_TOKEN)["token"]}};
  world->player.set("crystal", 60).remove("heard");
  for (int i = 0; i < 2; ++i) world->ask(vyn::mid::ADD_ENERGY, session);
  EXPECT_EQ(world->player["heard"], Value({{"energy_bought", 1}, {"spent_crystal", 50}}));
}

TEST_F(ServerLife, AFailedJobAfterAnAnswerLeavesNoTrace) {
  const Registered<AfterAnswer> tooExpensive{{[](Value& player, World&) {
    player.set("has_tried", true);
    pay(player, "crystal", 1'000'000'000);
  }}};
  const Value session{{"token", world->ask(vyn::mid::RETRIEVE_TOKEN)["token"]}};
  EXPECT_FALSE(world->ask(vyn::mid::LOAD_BACKPACK, session).has("error_code"));
  EXPECT_FALSE(world->player.has("has_tried"));
}

TEST_F(ServerLife, EverythingIsOpenToTheVeteranWhoGetsEachPartOnce) {
  makeVeteran(*world);
  EXPECT_EQ(openFunctions(world->player), vyn::tables::functionOpen->ids());
  world->player.set("crystal", 1);
  const Value before = world->player;
  makeVeteran(*world);
  EXPECT_EQ(world->player, before);
}

}  // namespace
}  // namespace server
