#include <set>

#include "base/windows/loading_proxy.h"
#include "engine/device/sound.h"
#include "engine/widgets/gauge.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/team_sources.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/event.h"
#include "server/fights.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int trialType = 990, drink = 50001001, bigDrink = 50001002;

// A mode of the tests' own, whose result the server answers as each test wants.
class FightEndTest : public VeteranTest {
 protected:
  void SetUp() override { logIn(); }

  // Its enemies drop three drinks.
  void fight(const std::string& outcome) {
    play(R"(fight 317001 {"campaignType":990,"dropMana":[[70]]}, fight_out )" + outcome);
  }

  Value duel() {
    const std::vector<Ref<Hero>>& heroes = selfPlayer().getHeros();
    return {{"campaignType", trialType},
            {"battleID", 111001},
            {"herosA", Value::list({heroes[0], heroes[1]})},
            {"herosB", Value::list({Value::list({Hero::fromTable(80001001)})})}};
  }

  static int64_t held(int item) { return itemCount(item); }

  bool hasLeft_ = false;
  std::function<void(Fight&)> result_ = [](Fight& fight) {
    submitResult(fight, mid::FIGHT_RESULT, {{"star", fight.getBattleStar()}},
                 [&fight](const Value& reply) {
                   fight.rewards.add(fight.params["drops"]);
                   fight.rewards.add(reply["items"], FightRewards::Before);
                   finishAfter(fight, 2);
                 });
  };
  std::function<void(Fight&)> hiddenResult_ = [](Fight& fight) {
    submitResult(fight, mid::FIGHT_RESULT, {},
                 [&fight](const Value& reply) { fight.reportCreated(reply); });
  };
  const Registered<BattleMode> mode_{
      {.types = {trialType},
       .result = [this](Fight& fight, bool) { result_(fight); },
       .hiddenResult = [this](Fight& fight) { hiddenResult_(fight); }}};
};

TEST_F(FightEndTest, AWinGivesItemsGoldAndExperienceOnce) {
  const Ref<Hero> hero = selfPlayer().getHeros()[4];
  const int64_t exp = hero->getExp(), drinks = held(drink), mana = selfPlayer().mana;
  answer(mid::FIGHT_RESULT, [&] {
    server::grant(player(), {{drink, 3}, {bigDrink, 2}});
    server::earn(player(), "mana", 70);
    Value reply =
        server::settleFight(player(), {trialType, 0, 3, Value::list({hero->getHeroID()}), {}, 500});
    reply.set("economy_", {{"mana", player()["mana"]}});
    return reply.set("items", Value::list({{{"item_id", bigDrink}, {"item_num", 2}}}));
  });
  fight("win");
  play("until battle_award_items, btn_ok, until battle_win, wait 2");
  EXPECT_EQ(held(drink), drinks + 3);
  EXPECT_EQ(selfPlayer().mana, mana + 70);
  EXPECT_EQ(hero->getExp(), exp + 500);
  EXPECT_EQ(text("battle_win/txt_mana"), "+70");

  // However often the event is sent, only one scene is left.
  const Ref<BaseWindow> window = WindowManager::get().getWindow("battle_win");
  for (int i = 0; i < 2; ++i) window->events().send({event::BATTLE_END_BACK_TO_MAIN, {}});
  passTime(3);
  EXPECT_TRUE(isHome());
}

TEST_F(FightEndTest, AWinListsEachKindOnceAndTheLastGold) {
  result_ = [this](Fight& fight) {
    server::grant(player(), {{drink, 3}, {bigDrink, 4}});
    fight.rewards.add(
        *parseJson(R"([{"table_id":-1,"item_num":3}, {"table_id":50001001,"item_num":2},
        {"item_id":-2,"item_num":5}, {"table_id":-1,"item_num":0},
        {"item_id":50001001,"item_num":1}])"));
    for (int i = 0; i < 2; ++i) {
      fight.rewards.add(Value::list({{{"item_id", bigDrink}, {"item_num", 2}}}),
                        FightRewards::InPopup);
    }
    finishBattle(fight);
  };
  fight("win");
  play("until alert_award, wait 2");
  EXPECT_EQ(text("battle_win/txt_mana"), "+5");
  EXPECT_TRUE(isShown("battle_win/reward_1"));
  EXPECT_FALSE(isShown("battle_win/reward_2"));
  EXPECT_TRUE(text("alert_award/list_award[1]/text").ends_with(" X 4"));
  EXPECT_FALSE(isShown("alert_award/list_award[2]"));
}

TEST_F(FightEndTest, AHiredHeroShowsNothingOfThePlayersHeroWithTheSameId) {
  const Ref<Hero> own = selfPlayer().getHeroByID(5);
  const Value offer =
      selfPlayer().getHeroByID(2)->toParams().set("partner_id", 5).set("player_name", "Mo");
  result_ = [this](Fight& fight) {
    fight.rewards.addCommon(server::settleFight(player(), {trialType, 0, 3, "5", {}, 500}));
    finishBattle(fight);
  };
  pushBattleScene(duel().set("herosA", Value::list({own, rentableHeros(Value::list({offer}))[0]})));
  play("fight_out win, until battle_win, wait 2");
  EXPECT_EQ((std::set{text("partner_1/exp"), text("partner_2/exp")}),
            (std::set<std::string>{"EXP+0", "EXP+500"}));
}

TEST_F(FightEndTest, APetShowsItsOwnProgressToTheNextLevel) {
  const Ref<Pet> pet = selfPlayer().getPets()[0];
  result_ = [](Fight& fight) { finishBattle(fight); };
  pushBattleScene(duel().set("petsA", Value::list({pet})));
  play("fight_out win, until battle_win, wait 2");
  const auto gained = static_cast<double>(pet->getExp() - pet->totalExp(pet->getLevel() - 1));
  EXPECT_NEAR(node("partner_1/bar_pos").as<Gauge>()->percent(),
              100 * gained / static_cast<double>(pet->getAddExp()), 0.1);
}

TEST_F(FightEndTest, AResultThatFailsLeadsHomeAndGivesNothing) {
  wire().refuseOnce(mid::FIGHT_RESULT);
  fight("win");
  waitUntil(isHome, "home");

  answer(mid::FIGHT_RESULT, [] { return Value("no record"); });
  fight("win");
  goHome();
}

TEST_F(FightEndTest, AResultWithoutRewardsIsCheckedWithTheServer) {
  for (const Value& reply : {Value::record(), Value{{"error_code", "30011"}}}) {
    const int64_t drinks = held(drink);
    answer(mid::FIGHT_RESULT, [=] { return reply; });
    fight("win");
    play("until battle_win, btn_return, wait 2");
    EXPECT_EQ(held(drink), drinks);
  }
}

TEST_F(FightEndTest, AReloadBeforeTheEndWindowDoublesNothing) {
  const int64_t drinks = held(drink);
  result_ = [this](Fight& fight) {
    server::grant(player(), {{drink, 3}});
    fight.rewards.add(fight.params["drops"]);
    backend().markOutOfDate();
    finishAfter(fight, 2);
  };
  fight("win");
  play("until battle_win");
  EXPECT_EQ(held(drink), drinks + 3);
  play("wait 2");
  EXPECT_EQ(held(drink), drinks + 3);
}

TEST_F(FightEndTest, LeavingBeforeTheEndWindowKeepsTheWin) {
  const int64_t drinks = held(drink);
  result_ = [this](Fight& fight) {
    server::grant(player(), {{drink, 3}});
    fight.rewards.add(fight.params["drops"]);
    finishAfter(fight, 2);
    fight.leave();
  };
  fight("win");
  waitUntil(isHome, "home");
  EXPECT_EQ(held(drink), drinks + 3);
}

TEST_F(FightEndTest, AResultThatLeadsNowhereStillLetsThePlayerGo) {
  result_ = [](Fight&) {};
  fight("win");
  waitUntil(isHome, "home", 15);

  result_ = [](Fight& fight) { openEndWindow(fight, {"no_such_window", {}}); };
  fight("win");
  waitUntil(isHome, "home");

  result_ = [](Fight&) { throw Error("broken"); };
  fight("win");
  waitUntil(isHome, "home");
  takeProblems();
}

TEST_F(FightEndTest, ThePlayerMayLingerAtTheEnd) {
  result_ = [](Fight& fight) { finishBattle(fight); };
  fight("lose");
  passTime(20);
  ASSERT_TRUE(isOpen("battle_lose"));
  EXPECT_NE(text("battle_lose/txt_option1"), text("battle_lose/txt_option2"));
  EXPECT_FALSE(isShown("battle_lose/btn_replay"));
  play("btn_data");
  EXPECT_TRUE(isShown("battle_result_data/list[1]/dead_mark"));
}

TEST_F(FightEndTest, TheMusicStaysLowWhileResultsAreRead) {
  walkTo("battle_win");
  const auto& speakers = dynamic_cast<engine::SilentSound&>(engine::sound());
  EXPECT_FLOAT_EQ(speakers.musicVolume, 0.5f);
  play("btn_return, wait 1");
  EXPECT_EQ(speakers.musicVolume, 1);
}

TEST_F(FightEndTest, AHiddenFightIsReplayedAndItsItemsComeOnce) {
  answer(mid::FIGHT_RESULT, [&] {
    server::grant(player(), {{bigDrink, 2}});
    return Value{{"items", Value::list({{{"item_id", bigDrink}, {"item_num", 2}}})}};
  });
  LoadingProxy::get().openBattleLoading(duel());
  play("until battle_top, fight_out, until battle_award_items, btn_ok, until battle_win");
  play("btn_replay, until battle_top, fight_out, until battle_win, btn_return, wait 1");
  EXPECT_TRUE(isHome());
  EXPECT_EQ(asked(mid::FIGHT_RESULT).size(), 1u);
}

TEST_F(FightEndTest, AMatchIsShownRoundByRoundInOneScene) {
  hiddenResult_ = [](Fight& fight) {
    if (fight.round() < 2) return fight.nextRound();
    fight.reportCreated();
  };
  const Registered<BattleMode> match{
      {.types = {trialType + 1},
       .result = [](Fight& fight, bool) { finishSuperArena(fight, fight.round() < 2); },
       .endsReplays = true,
       .hiddenResult = hiddenResult_}};
  const Value weak = Value::list({Hero::fromTable(80001001)}), strong = duel()["herosA"];
  LoadingProxy::get().openBattleLoading({{"campaignType", trialType + 1},
                                         {"battleID", 114001},
                                         {"herosA", {{"team1", strong}, {"team2", weak}}},
                                         {"herosB", {{"team1", weak}, {"team2", strong}}}});
  play("until battle_top, fight_out, until battle_win, btn_return");
  play("until battle_top, fight_out, until battle_lose");
  EXPECT_TRUE(isShown("battle_lose/round_2"));
  EXPECT_FALSE(isShown("battle_lose/option1")) << "its buttons lead home, but the match may go on";
  play("btn_return, wait 1");
  EXPECT_TRUE(isHome());
}

TEST_F(FightEndTest, TheLoadingWindowGivesTheScreenBack) {
  wire().refuseOnce(mid::FIGHT_RESULT);
  const Value damaged = duel().set("battle_report", "{\"fighter\":");
  for (const Value& params : {duel(), damaged, duel().set("reports", Value::list({"?"}))}) {
    WindowManager::get().hideAllWindows();
    LoadingProxy::get().openBattleLoading(params);
    passTime(4);
    EXPECT_FALSE(isOpen("battle_loading"));
    EXPECT_TRUE(WindowManager::get().isWindowVisible("main_scene_top"));
  }
}

TEST_F(FightEndTest, TheBattleTestComesBackFromItsReplay) {
  walkTo("battle_test_output");
  EXPECT_EQ(asked(mid::GET_TEST_REPORT).size(), 3u);
  EXPECT_EQ(asked(mid::GET_TEST_REPORT)[0]["formationB"]["formation"].size(), 4u);
  play("list[2]/btn_detail, common_alert/right, until battle_top, fight_out, btn_return");
  play("until battle_test_output");
  EXPECT_TRUE(isOpen("battle_test"));
  EXPECT_TRUE(isShown("battle_test_output/list[3]"));
}

// -- Ends that are put together from options

TEST_F(FightEndTest, AnEventsFightIsReportedOnceAndHasItsOwnEnding) {
  std::vector<std::string> heard;
  const auto end = [&](FightEnd rules) {
    rules.mid = mid::FIGHT_RESULT;
    rules.report = bossReport;
    rules.finish = [&heard](Fight& fight, const Value& reply, const Value& told) {
      heard.push_back(reply["rank"].text() + " for " + told["formation"].text());
      finishBattle(fight);
    };
    result_ = [this, mode = makeBattleMode(rules)](Fight& fight) { mode.result(fight, hasLeft_); };
  };
  const auto grantDrinks = [&] {
    answer(mid::FIGHT_RESULT, [&]() -> Value {
      return {{"rank", 4}, {"awards", server::grant(player(), {{drink, 2}})}};
    });
  };
  const int64_t drinks = held(drink);
  end({.types = {trialType}});
  grantDrinks();
  fight("win");
  play("until alert_award, see_awards, wait 1, btn_return, wait 2");
  EXPECT_EQ(heard, std::vector<std::string>{"4 for "});
  EXPECT_EQ(held(drink), drinks + 2);

  // Leaving the fight is reported too, and shows how it ended, unless the event has no
  // `reportsExits`.
  for (const bool reportsExits : {true, false}) {
    end({.types = {trialType}, .reportsExits = reportsExits});
    grantDrinks();
    const size_t before = asked(mid::FIGHT_RESULT).size();
    hasLeft_ = true;
    fight("lose");
    play("wait 3");
    EXPECT_EQ(asked(mid::FIGHT_RESULT).size() - before, reportsExits ? 1u : 0u);
    EXPECT_EQ(isOpen("battle_lose"), reportsExits);
    if (reportsExits) play("see_awards, btn_return, wait 2");
    EXPECT_FALSE(isOpen("battle_top"));
  }
}

// -- The server

int refusalIn(const std::function<void()>& deed) {
  try {
    deed();
  } catch (const server::Refusal& refusal) {
    return refusal.code;
  }
  return 0;
}

TEST_F(FightEndTest, TheServerBelievesOnlyWhatItsOwnReplayShows) {
  constexpr int arena = CampaignType::ARENA;
  const std::vector<Ref<Unit>> own = server::loadTeam(player(), "1|2|3");
  const std::vector<Ref<Unit>> weak{Hero::fromTable(80001001)};
  const Value won = server::simulateFight(arena, own, weak, 7),
              lost = server::simulateFight(arena, weak, own, 7);
  const BattleSetup known = server::setupOf(arena, own, weak);
  EXPECT_EQ(server::checkedStar(toJson(won), arena, known), 3);
  EXPECT_EQ(server::checkedStar(lost, arena, server::setupOf(arena, weak, own)), 0);

  auto refusal = [&](const Value& report, const BattleSetup& sides, int type = arena) {
    return refusalIn([&] { server::checkedStar(report, type, sides); });
  };
  Value unproved = won, stronger = won;
  unproved.edit("fighter").edit("A|1").remove("replay");
  Value& fighter =
      stronger.edit("fighter").edit("A|1").edit("replay").edit("team_a").edit(size_t{0});
  fighter.edit("attributes").edit(size_t{AttributeType::AD}) = 100'000;
  const std::vector<Ref<Unit>> others = server::loadTeam(player(), "4|5|6");
  EXPECT_EQ(refusal(Value(lost).set("star", 3), server::setupOf(arena, weak, own)),
            server::implausibleResult);
  EXPECT_EQ(refusal(stronger, known), server::implausibleResult);
  EXPECT_EQ(refusal(won, server::setupOf(arena, others, weak)), server::implausibleResult);
  EXPECT_EQ(refusal(won, server::setupOf(arena, own, others)), server::implausibleResult);
  EXPECT_EQ(refusal(won, known, CampaignType::NORMAL), server::implausibleResult);
  EXPECT_EQ(refusal(unproved, known), server::implausibleResult);
  EXPECT_EQ(refusal("{", known), server::implausibleResult);
}

TEST_F(FightEndTest, TheServerBelievesAFightThatWasPlayedByHand) {
  std::string report;
  int star = 0;
  result_ = [&](Fight& fight) {
    report = fight.writeReport();
    star = fight.getBattleStar();
    fight.leave();
  };
  play(R"(fight 317003 {"campaignType":990}, fight_out)");
  EXPECT_GT(star, 0);
  const Value team = server::teamInReport(report, trialType);
  const BattleSetup known = server::setupOf(
      trialType, server::loadTeam(player(), team["formation"], team["pet_id"]), 317003);
  EXPECT_EQ(server::checkedStar(report, trialType, known), star);
}

TEST_F(FightEndTest, TheServerSettlesAFightOnce) {
  auto end = [&](int stage) { return refusalIn([&] { server::endFight(player(), 1, stage); }); };
  EXPECT_EQ(end(5), server::notPossible);
  const Value team{{"formation", "1|2"}};
  server::beginFight(world(), {1, 5, team});
  EXPECT_EQ(end(6), server::notPossible);
  EXPECT_EQ(end(5), 0);
  EXPECT_EQ(end(5), battleConst::errorIdFightExist);

  // Only heroes that the player has can fight, and only those who set out gain from it.
  auto begin = [&](const Value& chosen) {
    return refusalIn([&] { server::beginFight(world(), {1, 5, chosen}); });
  };
  EXPECT_EQ(begin({{"formation", ""}}), server::notPossible);
  EXPECT_NE(begin({{"formation", "1|99999"}}), 0);
  server::beginFight(world(), {1, 5, team});
  const server::BegunFight fight = server::endFight(player(), 1, 5);
  EXPECT_EQ(server::settleFight(player(), fight, 3, 60)["exps"].size(), 2u);
  restart();
}

// -- Figures

TEST(FightStats, ForABossThatHasLostNextToNothingTheDamageSumIsReported) {
  EXPECT_EQ((BossDamage{.harmSum = 40.9, .boss = 1}.total()), 40);
  EXPECT_EQ((BossDamage{.harmSum = 40.9, .boss = 2}.total()), 2);
}

}  // namespace
}  // namespace vyn
