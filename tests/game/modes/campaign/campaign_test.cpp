#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/scene/battle_scene.h"
#include "game/battle/scene/hidden_battle.h"
#include "game/modes/campaign/gain_way_item.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/map_level.h"
#include "game/state/progress/story_data.h"
#include "game/state/progress/world_map.h"
#include "game/ui/rewards/get_way.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "server/answers/modes/stages.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class CampaignTest : public VeteranTest {
 protected:
  static WorldMap& map() { return model<WorldMap>(); }
  int errorCodeOf(int mid, Value request) {
    return world().ask(mid, request.set("token", world().newToken()))["error_code"].toInt();
  }
  static Value stage(int id, int type) {
    return {{"campaign_id", id}, {"campaign_type", type}, {"formation", "1|2"}};
  }
  // From the choice of the team back to the map.
  void fightAndReturn() {
    play("list_layer[1], list_layer[2], list_layer[3], button_battle, fight_out");
    if (isOpen("battle_award_items")) play("btn_ok");
    play("until battle_win, wait 1.5, btn_return, until map_window, wait 2");
  }
};

TEST_F(CampaignTest, AFirstWinOpensTheNextChapterAndTheMapComesBackThere) {
  play("given stages_won 101006, home campaign");
  const int64_t energy = player()["energy"].integer(), crystals = player()["crystal"].integer();
  const int64_t robes = server::itemCount(player(), 50010101);
  play("stage_7, start");
  fightAndReturn();

  EXPECT_EQ(text("chapter_name"), "Toadstool Wood");
  EXPECT_EQ(map().starOf(101007), 3);
  EXPECT_EQ(StoryData::get().getStageID(), 101007);
  EXPECT_EQ(player()["energy"].integer(), energy - 6);
  EXPECT_EQ(player()["crystal"].integer(), crystals + 20);
  EXPECT_EQ(server::itemCount(player(), 50010101), robes + 1);
  expectSameBelongings();

  play("stage_1, start, button_battle, fight_out lose, until battle_lose, wait 1.5, btn_return");
  play("until map_window, wait 1");
  EXPECT_EQ(text("chapter_name"), "Toadstool Wood");
  restart();
  EXPECT_EQ(StoryData::get().getStageID(), 101007);
}

TEST_F(CampaignTest, ADefeatLeadsToWhoCanWearSomething) {
  play("newcomer, given level 11, given stages_won 102004");
  keep(50010131, 1);
  play("home campaign, stage_5, start, list_layer[1], button_battle, fight_out lose");
  play("until battle_lose, wait 2, \"Raise your heroes\", until hero_main, wait 1");
  EXPECT_TRUE(isShown("hero_main"));
}

TEST_F(CampaignTest, HeroesGrowFonderWithEachStageThatTheyWin) {
  play("given stages_won 101006, home campaign");
  const auto fondness = [](const Value& record) { return record["favor_degree"].toInt(); };
  std::map<int, int> before;
  for (const Value& hero : player()["heros"]) before[hero["partner_id"].toInt()] = fondness(hero);
  play("stage_7, start");
  fightAndReturn();
  int grown = 0;
  for (const Value& hero : player()["heros"]) {
    grown += fondness(hero) - before[hero["partner_id"].toInt()];
    EXPECT_EQ(selfPlayer().getHero(hero["partner_id"].integer())->getFavorDegree(), fondness(hero));
  }
  EXPECT_GT(grown, 0);
  EXPECT_LE(grown, 5);
}

TEST_F(CampaignTest, ANewcomerWinsTheFirstStageAndRisesInLevel) {
  play("newcomer, home campaign, stage_2");
  EXPECT_FALSE(isOpen("map_detail_window"));
  play("stage_1, start, list_layer[1], list_layer[2], list_layer[3], button_battle, fight_out");
  play("until battle_win, wait 2, shut levelup, btn_return, until map_window, wait 2, stage_2");
  EXPECT_EQ(text("map_detail_window/title"), "Clover Field");
  EXPECT_EQ(selfPlayer().lev, 2);
}

TEST_F(CampaignTest, TheHiddenBossPaysOnceItHasFallenAndThenHasNoTryLeft) {
  Value& boss = player().edit("chapter_events").edit("2");
  boss.set("left_times", 1).set("val", boss["record"].integer() / 3 + 1);
  const int64_t pieces = server::itemCount(player(), 50020008);
  walkTo("boss_map_detail_window");
  EXPECT_EQ(text("progress_txt"), "33.3%");
  play("start");
  fightAndReturn();

  EXPECT_EQ(server::itemCount(player(), 50020008), pieces + 5);
  play("hidden_boss");
  EXPECT_EQ(text("progress_txt"), "0.1%");
  EXPECT_FALSE(node("start").as<Button>()->isEnabled());
}

TEST_F(CampaignTest, ALostFightShowsThatTheHiddenBossHasFallenToAllItsWounds) {
  Value& boss = player().edit("chapter_events").edit("2");
  boss.set("val", boss["record"].integer() - 1);
  walkTo("boss_map_detail_window");
  play("start, list_layer[12], list_layer[11], list_layer[10], button_battle");
  const Ref<BattleCreate> scene = BattleCreate::running();
  while (bossDamage(scene->fight()).harmSum == 0) scene->mainLoop();
  play("fight_out lose, until battle_award_items, btn_ok, until battle_lose, wait 2");
  EXPECT_EQ(text("txt_hint"), tr("MAP_BOSS_FALLEN"));
}

TEST_F(CampaignTest, TheBossGuideShowsThreeThingsOneAfterTheOther) {
  walkTo("map_window.wood");
  StoryData::get().setGuideID(GuideStoryType::GUIDE_CHAPTER_BOSS_START, true);
  play("hidden_boss");
  for (int step = 1; step <= 3; ++step) {
    ASSERT_TRUE(isOpen("guide"));
    EXPECT_EQ(StoryData::get().getGuideID(), GuideStoryType::GUIDE_CHAPTER_BOSS_START + step);
    closeWindow("guide");
    passTime(1);
  }
  EXPECT_FALSE(isOpen("guide"));
}

TEST_F(CampaignTest, EliteTriesRunOutAreBoughtAgainAndComeBackWithTheDay) {
  walkTo("map_detail_window.elite");
  play("multi_button, wait 2, ok");
  EXPECT_EQ(text("left_times"), "Tries today: 0/3");
  EXPECT_EQ(text("sweep_item_num"), "x" + std::to_string(server::itemCount(player(), sweepItem)));
  const int64_t crystals = player()["crystal"].integer();
  play("start, common_alert/right");
  EXPECT_EQ(text("left_times"), "Tries today: 3/3");
  EXPECT_EQ(player()["crystal"].integer(), crystals - 20);

  play("once_button, wait 1, ok");
  EXPECT_EQ(text("left_times"), "Tries today: 2/3");
  play("sleep 1d, wait 1");
  EXPECT_EQ(text("left_times"), "Tries today: 3/3");
}

TEST_F(CampaignTest, ChestsOpenInTheirOrderAndTheMarkGoesWithTheLast) {
  play("given stages_won 101006, home campaign, chest, claim, go_home, home campaign");
  EXPECT_EQ(text("star_num"), "18/18");
  play("chest, claim, go_home");
  EXPECT_FALSE(map().canOpenChest(CampaignType::NORMAL));
  for (int chest : {101, 102, 103, 201, 999}) {
    EXPECT_NE(errorCodeOf(mid::GET_BONUS_AWARD, {{"bonus_id", chest}}), 0) << chest;
  }
}

TEST_F(CampaignTest, ATapEndsTheTurningAndSpentEnergyBringsAnotherTurn) {
  walkTo("chapter_gacha");
  play("gacha_btn, block");
  EXPECT_TRUE(isOpen("chapter_gacha_award"));
  EXPECT_EQ(node("gacha_btn")->rotation(), 0);
  play("wait 2, chapter_gacha_award/container, gacha_btn, wait 5");
  EXPECT_EQ(asked(mid::GET_CHAPTER_GACHA_AWARD).size(), 1u);
  EXPECT_FALSE(isOpen("chapter_gacha_award"));

  play("close_block, stage_1, multi_button, wait 4");
  EXPECT_FALSE(isOpen("vip_recharge"));
  EXPECT_EQ(map().chapterEvents[3].left_times, 2);
  EXPECT_EQ(map().chapterEvents[3].cost, 20);
}

TEST_F(CampaignTest, TheMachineMayBringAHero) {
  constexpr int ash = 10001016;
  player().edit("chapter_events").edit("3").set("left_times", 99);
  walkTo("chapter_gacha");
  for (int turns = 0; turns < 99 && !isOpen("summon_hero"); ++turns) {
    closeWindow("chapter_gacha_award");
    play("wait 1, gacha_btn, block, wait 2");
  }
  EXPECT_TRUE(isOpen("summon_hero"));
  EXPECT_EQ(server::itemCount(player(), ash), 0) << "a hero isn't an item in the bag";
}

TEST_F(CampaignTest, AHiddenFightNamesItsTeamByItself) {
  constexpr int next = 103006;
  walkTo("map_window");
  std::vector<Ref<Hero>> team;
  for (int id : {3, 1, 2}) team.push_back(selfPlayer().getHeroByID(id));
  Ask(map(), mid::FIGHT, stage(next, CampaignType::NORMAL));
  const auto hidden = make<BattleCreateReport>(Value{{"campaignType", CampaignType::NORMAL},
                                                     {"campaignID", next},
                                                     {"battleID", next},
                                                     {"herosA", team},
                                                     {"herosB", monstersOf(next)}});
  director().runningScene()->addChild(hidden);
  hidden->run();
  play("until battle_win, wait 2, btn_return");
  EXPECT_EQ(asked(mid::FIGHT_RESULT).back()["formation"], "3|1|2");
  EXPECT_EQ(map().starOf(next), 3);
  restart();  // its drops are the server's alone
}

TEST_F(CampaignTest, APlayerWhoHasNeverPaidIsShownAnOfferAfterTheFirstChaptersMachine) {
  play("given stages_won 101004, given has charge 0, home campaign, gacha, wait 1.5, close_block");
  EXPECT_EQ(WindowManager::get().getWindowHistory().back().name, "map_window");
  play("gacha, wait 1.5, gacha_btn, block, wait 2, chapter_gacha_award/container, close_block");
  EXPECT_TRUE(isOpen("vip_recharge") || isOpen("firststore_new"));
}

TEST_F(CampaignTest, TheServerRefusesWhatWasNotEarned) {
  prepare("stages_won", Value::list({101002}));
  player().edit("stage_stars").set("101002", 2);
  const int normal = CampaignType::NORMAL, elite = CampaignType::SUPER;
  const std::pair<int, Value> cheats[] = {
      {mid::FIGHT, stage(101004, normal)},
      {mid::FIGHT, stage(101102, elite)},
      {mid::FIGHT, stage(101101, normal)},
      {mid::FIGHT, stage(5, normal)},
      {mid::FIGHT_RESULT, stage(101003, normal).set("star", 3)},
      {mid::SWEEP_CAMPAIGN, stage(101002, normal).set("sweep_num", 1)},
      {mid::SWEEP_CAMPAIGN, stage(101001, normal).set("sweep_num", -1)},
      {mid::RESET_CAMPAIGN, stage(101101, elite)},
      {mid::GET_CHAPTER_GACHA_AWARD, {{"chapter_id", 1}}},
      {mid::FIGHT_CHAPTER_BOSS, {{"chapter_id", 2}, {"formation", "1"}, {"total_damage", 1e9}}}};
  for (const auto& [question, request] : cheats) {
    EXPECT_NE(errorCodeOf(question, request), 0) << question << toJson(request);
  }

  const int64_t energy = player()["energy"].integer();
  EXPECT_EQ(errorCodeOf(mid::FIGHT, stage(101003, normal)), 0);
  EXPECT_EQ(errorCodeOf(mid::FIGHT_RESULT, stage(101003, normal).set("star", 0)), 0);
  EXPECT_NE(errorCodeOf(mid::FIGHT_RESULT, stage(101003, normal).set("star", 3)), 0);
  EXPECT_EQ(player()["energy"].integer(), energy - 1);
  logIn();
}

TEST_F(CampaignTest, AWonStageStaysOpenWhateverLevelItNeedsByNow) {
  play("given level 30, via map_detail_window.elite, once_button, wait 1, ok");
  EXPECT_EQ(text("left_times"), "Tries today: 2/3");
  player().edit("stage_stars").remove("103101");
  EXPECT_NE(errorCodeOf(mid::FIGHT, stage(103101, CampaignType::SUPER)), 0);
}

TEST_F(CampaignTest, LootStaysTheSameUntilTheStageIsWon) {
  prepare("stages_won", Value::list({101002}));
  Value request = stage(101002, CampaignType::NORMAL);
  request.set("token", world().newToken());
  const Value promised = world().ask(mid::FIGHT, request)["items"];
  std::set<std::string> draws;
  for (int fight = 0; fight < 20; ++fight) {
    EXPECT_EQ(world().ask(mid::FIGHT, request)["items"], promised);
  }
  for (int win = 0; win < 20; ++win) {
    player().set("energy", 100);
    draws.insert(toJson(world().ask(mid::FIGHT, request)["items"]));
    world().ask(mid::FIGHT_RESULT, Value(request).set("star", 3));
  }
  EXPECT_GT(draws.size(), 1u);
}

TEST_F(CampaignTest, EnergyBoughtAtAStageAllowsSweepsAtOnce) {
  player().set("energy", 3);
  walkTo("map_detail_window");
  EXPECT_FALSE(isShown("multi_button"));
  play("start, buy_tili/btn_buy");
  EXPECT_TRUE(isShown("multi_button"));
}

TEST_F(CampaignTest, EachWinCostsItsEnergyThoughItWasSpentElsewhereMeanwhile) {
  prepare("stages_won", Value::list({101007}));
  const Value fights[] = {stage(101002, CampaignType::NORMAL), stage(101101, CampaignType::SUPER)};
  const int costs[] = {tables::campaign->energyCost(101002), tables::campaign->energyCost(101101)};
  player().set("energy", costs[1] + 1);  // enough for either of them
  for (const Value& fight : fights) EXPECT_EQ(errorCodeOf(mid::FIGHT, fight), 0);
  for (const Value& fight : fights) {
    EXPECT_EQ(errorCodeOf(mid::FIGHT_RESULT, Value(fight).set("star", 3)), 0);
  }
  EXPECT_EQ(player()["energy"].integer(), 1 - costs[0]) << "the energy may go below 0";
  EXPECT_NE(errorCodeOf(mid::FIGHT, fights[0]), 0);
}

TEST_F(CampaignTest, AMapHasNoMoreChaptersThanThereAre) {
  const int last = tables::chapter->ids().back();
  logIn();
  answer(mid::LOAD_WORLD_MAP,
         {{"chapter_info", {{"normal_chapter_id", 1'000'000'000'000'000'000}}}});
  play("home campaign");
  EXPECT_EQ(text("map_window/chapter_name"), tables::chapter->name(last));
  EXPECT_FALSE(isShown("map_window/next"));
}

TEST_F(CampaignTest, AWayToAnItemLeadsToItsStageOnceThatIsReached) {
  play("given stages_won 101002, given level 5, wait 0");
  goToStage(101004);
  passTime(1);
  EXPECT_FALSE(isOpen("map_window"));
  goToStage(101002, 50010111);
  passTime(1);
  EXPECT_EQ(text("map_detail_window/title"), "Clover Field");
  EXPECT_TRUE(isShown("wanted"));

  goHome();
  navigateToHeroGetWay(8);  // the arena's shop
  passTime(1);
  EXPECT_FALSE(isOpen("shop"));
  navigateToHeroGetWay(1);
  passTime(1);
  EXPECT_TRUE(isOpen("map_window"));
  play("open hero_list, open hero_filter");
  navigateToHeroGetWay(1);
  passTime(1);
  EXPECT_TRUE(isOpen("map_window") && !isOpen("hero_list") && !isOpen("hero_filter"));

  goToStage(101002);
  passTime(1);
  play("open hero_list");
  goToStage(101001);
  passTime(1);
  EXPECT_EQ(text("map_detail_window/title"), tables::campaign->campaignName(101001));
  EXPECT_TRUE(isOpen("hero_list"));  // where the item was missing
}

TEST_F(CampaignTest, TheCellOfAWayMarksEliteStagesChallengesAndFloors) {
  walkTo("map_window");
  map().worldMaps[101101].dailyLimit = 1;
  const auto shown = [](const Value& params) {
    const auto cell = make<GainWayItem>();
    cell->setParams(params);
    std::string all;
    for (const char* name : {"campaign_num", "campaign_name", "super_txt", "left_times"}) {
      if (cell->node(name)->visible()) all += cell->label(name)->text() + ";";
    }
    return all;
  };
  const Value elite = GainWayItem::paramsOf(101101);
  EXPECT_EQ(shown(elite), "Chapter 1;The Garden Gate;Elite;(1/3);");
  EXPECT_EQ(shown(Value(elite).set("isActivityItem", true)), "Chapter 1;The Garden Gate;");
  EXPECT_EQ(shown({{"campaignType", 24}, {"campaignName", "Dare"}}), ";Dare;Challenge;");
  EXPECT_EQ(shown({{"petFloor", 5}}), "Sky Tower;Floor 5;Hard;");
}

TEST_F(CampaignTest, TheDeviceRemembersALevelForEachMap) {
  logIn();
  db::record<MapLevel>().setLevel(101000, 3);
  restart();
  EXPECT_EQ(db::record<MapLevel>().getLevel(101000), 3);
  EXPECT_FALSE(db::record<MapLevel>().getLevel(102000));
}

TEST_F(CampaignTest, ItemsNameTheStagesInWhichTheyFall) {
  logIn();
  const CampaignTable& stages = *tables::campaign;
  for (int id : stages.ids()) {
    if (!stages.chapter(id) || stages.fightType(id) > CampaignType::SUPER) continue;
    EXPECT_EQ(stages.itemRate(id).size(), stages.itemDisplay(id).size()) << id;
    for (int item : stages.itemDisplay(id)) {
      EXPECT_EQ(std::ranges::count(tables::item->map(item), id), 1) << item << " in " << id;
    }
  }
}

TEST_F(CampaignTest, StagesShowTheirEnemiesAsTheyFight) {
  logIn();
  const CampaignTable& stages = *tables::campaign;
  for (int id : stages.ids()) {
    if (stages.campaignType(id) == CampaignType::PET) continue;  // the tower has a panel of its own
    for (int place = 0; int enemy : stages.monsterDisplay(id)) {
      ++place;
      EXPECT_EQ(nth(stages.monsterStar(id), place), tables::hero->star(enemy)) << id;
      EXPECT_EQ(nth(stages.monsterQuality(id), place), tables::hero->color(enemy)) << id;
      EXPECT_EQ(nth(stages.monsterLevel(id), place), tables::hero->level(enemy)) << id;
    }
  }
}

}  // namespace
}  // namespace vyn
