#include "base/tables/attr.h"
#include "base/text/text.h"
#include "game/heroes/detail/attribute_rows.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/heroes/detail/skills/skill_training.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/progress/story_data.h"
#include "game/tasks/missions/mission_table.h"
#include "names/AttributeType.h"
#include "names/GuideStoryType.h"
#include "names/event.h"
#include "names/mid.h"
#include "server/growth.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int wren = 11001001, bram = 11001002, mirelle = 10001006, sable = 10001010,
              juno = 10001013, undimmed = 9001001;

class HeroMainTest : public VeteranTest {
 protected:
  static Ref<Hero> own(int tableID) { return selfPlayer().getHeroByTableID(tableID); }
  static bool says(const char* key) { return isShown(std::string("toast/@") + key); }
  static const Ref<Hero>& shownHero() {
    return WindowManager::get().getWindow("hero_main").as<HeroScreen>()->hero();
  }

  // The finger stays on "add" until the tap on the tab, which is open anyway.
  static std::string pourInto(int row) {
    return format("hold breach_scroll[%d]/add, wait 1, button_breach", row);
  }

  void give(int tableID, const char* field, Value value) {
    prepare("hero_has", Value::list({tableID, field, std::move(value)}));
  }
  // Opens the page of the first one. Heroes that the player lacks are in the list as previews.
  void show(const std::vector<int>& tableIDs) {
    if (!hasStarted()) logIn();
    Value heroes;
    for (int id : tableIDs) heroes.add(own(id) ? own(id) : Hero::uncollected(id));
    openWindow("hero_main", {{"heros", heroes}, {"current", 1}});
    settle();
  }
  Ref<Hero> onServer(int tableID) { return server::loadHero(player(), own(tableID)->getHeroID()); }
};

// Sable, just summoned, on her way to the top.
class HeroCareer : public HeroMainTest {
 protected:
  static Ref<Hero> hero() { return selfPlayer().getHeroIgnoreAwaken(sable); }

  // The steps end on her screen.
  void grows(const std::string& steps) {
    SCOPED_TRACE(steps);
    play(steps);
    const int64_t power = onServer(hero()->getTableID())->getZhandouli();
    EXPECT_EQ(text("hero_main/zhandouli_txt"), num2ThousandsStr(power));
    EXPECT_GE(power, std::exchange(power_, power));
    const Value record = server::heroOf(player(), hero()->getHeroID());
    EXPECT_FALSE(std::exchange(record_, record) == record);
    expectSameBelongings();
  }

  std::string backToHer() {
    play("go_home, home heroes");
    const std::string card = format("hero_%d", sable);
    for (int row = 1; !node(card) && node(format("heroes[%d]", row)); ++row) passTime(0.1);
    return card;
  }

  static std::string herRowIn(const char* list) {
    for (int row = 1;; ++row) {
      const std::string place = format("%s[%d]", list, row);
      if (text(place + "/name") == hero()->getName()) return place;
    }
  }

  void gearAndStars() {
    const std::string seeRise = ", until levelup, wait 1, levelup/background";
    grows("button_jingyan, list[2]/use, add_exp/close");
    grows("equip_container1, equip_confirm/button");
    grows("button_yijian, advanced_tip/btn_sure" + seeRise);
    grows("button_jingyan, list[4]/use, add_exp/close");
    for (int slot = 1; slot <= 6; ++slot) {
      grows(format("equip_container%d, equip_confirm/button", slot));
    }
    grows("button_jinjie" + seeRise);
    while (isShown("button_jinhua")) grows("button_jinhua, common_alert/@OK" + seeRise);
    while (isShown("button_yijian")) grows("button_yijian, advanced_tip/btn_sure" + seeRise);
    grows("button_onekeyequips, one_key_equip_tip/btn_sure");
    EXPECT_EQ(hero()->getStar(), 5);
    EXPECT_EQ(hero()->getColor(), 16);
  }

  void skillsAndStones() {
    grows("button_jineng, skill_1/jiadian, skill_2/jiadian, btn_main");
    grows("button_breach, breach_scroll[2]/add");
    for (int row = 1; row <= 5; ++row) grows(pourInto(row));
    grows("breach_btn, btn_main");
    EXPECT_EQ(hero()->getEvoStage(), 2);
  }

  void enchanting() {
    play("go_home, home fumo, choose");
    play(herRowIn("fumo_hero/hero_list") + ", equip_2, item_list[4]/item, wait 1, btn_fumo");
    grows(backToHer());
  }

  // The stages that are only to be won again and again are taken as won.
  void awakening() {
    const std::string toMissions = "go_home, home task, \"Awakening\"";
    auto winAndClaim = [&](int mission) {
      play(format("prepare deed fight_won %d 1 %d, ", tables::mission->task_num(mission),
                  tables::mission->goIDs(mission).at(0)) +
           toMissions);
      play("missions[1]/claim");
    };
    play("equip_container1, common_alert/@OK");
    winAndClaim(50101);
    grows(backToHer() + ", equip_container1, equip_confirm/button");
    play(toMissions + ", missions[1]/claim, missions[1]/go");
    play("map_detail_window/start, battle_select_team/button_battle, fight_out, wait 5");
    play(toMissions + ", missions[1]/claim, wait 3, awake_hero_wnd/background");
    grows(backToHer());
    ASSERT_TRUE(hero()->isAwaken());
    grows("button_jineng, skill_5/jiadian, btn_main");

    grows("equip_container1, common_alert/@OK");
    for (int mission : {60101, 60102, 60103}) winAndClaim(mission);
    grows(backToHer());
    ASSERT_TRUE(hero()->isAwakeTwice());
  }

  void lastGear() {
    play("button_inscription");
    for (int socket = 1; socket <= 3; ++socket) {
      grows(format("socket%d, levels[6], list[1]/action_btn", socket));
      if (isOpen("inscription_equip")) stepBack();
    }
    EXPECT_EQ(hero()->getInscriptItems().size(), 3u);
    grows("btn_main, button_element, element_node_1, btn_sp, btn_equip, common_alert/right");
    grows("btn_strth, btn_right_strth");
    while (isOpen("element_equip")) stepBack();
    grows("btn_hunqi, pieces[1]/icon, wear, hunqi/return_btn");
  }

  void schooling() {
    grows(
        "button_jineng, course_modify_btn, course_1, learn_btn, sleep 8h, wait 3, continue_btn, "
        "sleep 7h, wait 2, speed_btn, @OK, course/return_btn");
    play("go_home, home practice");
    play(herRowIn("wash_hero/pupils") + ", practise, keep");
    grows(backToHer());
  }

  int64_t power_ = 0;
  Value record_;
};

TEST_F(HeroCareer, AHeroGrowsInEveryWayAndItsPowerIsAlwaysTheServers) {
  prepare("without_hero", Value::list({sable}));
  server::grantHero(player(), sable);
  prepare("stages_won", Value::list({103008}));
  prepare("items", Value::list({50020010, 600}));
  prepare("items", Value::list({50005182, 900}));
  prepare("items", Value::list({50030010, 0}));
  grows(backToHer());
  EXPECT_EQ(text("lev_txt"), "1");

  gearAndStars();
  skillsAndStones();
  enchanting();
  ASSERT_NO_FATAL_FAILURE(awakening());
  lastGear();
  schooling();

  restart();
  EXPECT_EQ(hero()->getZhandouli(), power_);
}

TEST_F(HeroMainTest, EveryShortcutLeadsToItsPlaceAndBack) {
  const std::pair<const char*, const char*> ways[] = {
      {"btn_favor", "tujian_herodetail"},
      {"btn_forum", "senior_forum"},
      {"btn_hunqi", "hunqi"},
      {"button_shuxing, recommend_btn", "hero_recommend_detail"},
      {"button_jineng, course_modify_btn", "course"},
      {"btn_book, wait 0.5, book_scroll[4]", "book_gain"},
      {"book_scroll[2]", "junk_chest"}};
  walkTo("hero_main");
  for (const auto& [steps, window] : ways) {
    SCOPED_TRACE(steps);
    play(steps);
    ASSERT_TRUE(isOpen(window));
    stepBack();
    EXPECT_FALSE(isOpen(window));
  }
}

TEST_F(HeroMainTest, WhatIsLearnedInTheCabinetShowsOnReturn) {
  walkTo("hero_main.books");
  const std::string learned = text("book_scroll[2]/skills_text");
  play("book_scroll[2], skills[1]/learn_btn, study_speed_btn, @OK");
  while (isOpen("junk_chest")) stepBack();
  EXPECT_NE(text("book_scroll[2]/skills_text"), learned);
  EXPECT_EQ(text("zhandouli_txt"), num2ThousandsStr(onServer(wren)->getZhandouli()));
}

TEST_F(HeroMainTest, PagingWrapsAndSkipsHeroesNotCollected) {
  show({wren, 10001004, sable, 10001008});
  play("next_hero");
  EXPECT_EQ(shownHero(), own(sable));
  play("next_hero");
  EXPECT_EQ(shownHero(), own(wren));
  play("last_hero, drag hero_main/speaker 200 0");
  EXPECT_EQ(shownHero(), own(wren));

  // Pages that the next hero doesn't have are left.
  play("button_inscription, btn_book, wait 0.5, next_hero, wait 0.5");
  EXPECT_TRUE(isShown("zhandouli_txt"));
  EXPECT_FALSE(isShown("button_inscription"));
  EXPECT_FALSE(isShown("btn_book"));
}

// -- Skills

TEST_F(HeroMainTest, SkillLevelsGoTogetherWhenThePageOrTheHeroChanges) {
  show({bram, sable});
  play("button_jineng, skill_2/jiadian, skill_2/jiadian, skill_4/jiadian");
  EXPECT_TRUE(asked(mid::SET_ALL_SKILL_LEVEL).empty());
  play("next_hero, skill_1/jiadian, btn_main, button_jineng, skill_1/jiadian, return_btn");

  const std::vector<Value> sent = asked(mid::SET_ALL_SKILL_LEVEL);
  ASSERT_EQ(sent.size(), 3u);
  EXPECT_EQ(sent[0]["partner_id"].integer(), own(bram)->getHeroID());
  EXPECT_EQ(sent[0]["skill_colors"].text() + " " + sent[0]["skill_counts"].text(), "2|4 2|1");
  EXPECT_EQ(sent[1]["partner_id"].integer(), own(sable)->getHeroID());
  EXPECT_TRUE(sent[1]["skill_colors"].isNumber());
}

TEST_F(HeroMainTest, SkillsCostHalfOnTheDaysOfThatEvent) {
  play("given event 1336 5, log_in");
  for (auto [wait, isHalved] :
       {std::pair{"sleep 4d", false}, {"sleep 1d", true}, {"sleep 3d", false}}) {
    play(std::string(wait) + ", wait 3, go_home");
    show({bram});
    const int64_t gold = player()["mana"].integer();
    const int64_t price = tables::skillPrice->gold(own(bram)->getSkillLevel(1));
    play("button_jineng");
    EXPECT_EQ(isShown("price_activity"), isHalved) << wait;
    play("skill_1/jiadian, btn_main");
    EXPECT_EQ(player()["mana"].integer(), gold - (isHalved ? price / 2 : price)) << wait;
    expectSameBelongings();
  }
}

TEST_F(HeroMainTest, RefusedSkillLevelsArePutBackAlsoAfterOtherGoldWasSpent) {
  show({bram});
  const int level = own(bram)->getSkillLevel(1);
  play("button_jineng, skill_1/jiadian, skill_1/jiadian");
  const int64_t unpaid = player()["mana"].integer() - selfPlayer().mana;
  prepare("has", Value::list({"mana", 5'000'000}));
  EXPECT_EQ(selfPlayer().mana, 5'000'000 - unpaid);
  play("refuse SET_ALL_SKILL_LEVEL, btn_main");
  EXPECT_EQ(own(bram)->getSkillLevel(1), level);
  EXPECT_EQ(selfPlayer().mana, 5'000'000);
}

TEST_F(HeroMainTest, LevelsRaisedWhileAReplyIsOutAreKept) {
  logIn();
  const int level = own(bram)->getSkillLevel(1);
  const int64_t points = selfPlayer().getSkillPoint();
  SkillTraining& training = model<SkillTraining>();
  training.levelUp(*own(bram), 1);
  training.send();
  training.levelUp(*own(bram), 1);
  settle();
  EXPECT_EQ(own(bram)->getSkillLevel(1), level + 2);
  EXPECT_EQ(selfPlayer().getSkillPoint(), points - 2);
  training.send();
  settle();
}

TEST_F(HeroMainTest, ALoginThatIsLoadedAgainTakesNoSkillLevelsBack) {
  show({bram});
  const int level = own(bram)->getSkillLevel(1);
  play("button_jineng, skill_1/jiadian, skill_1/jiadian");
  const int64_t gold = selfPlayer().mana, points = selfPlayer().getSkillPoint();
  backend().markOutOfDate();
  play("wait 1");
  EXPECT_EQ(own(bram)->getSkillLevel(1), level + 2);
  EXPECT_EQ(selfPlayer().mana, gold);
  EXPECT_TRUE(isShown("top_sidebar/\"" + num2ThousandsStr(gold) + "\""));
  EXPECT_EQ(selfPlayer().getSkillPoint(), points);
  play("btn_main");
}

TEST_F(HeroMainTest, AHeldPlusRunsUpToTheHerosLevel) {
  show({sable});
  const int level = own(sable)->getSkillLevel(1);
  play("button_jineng, hold skill_1/jiadian, wait 5");
  EXPECT_GT(own(sable)->getSkillLevel(1), level + 1);
  release();
  EXPECT_EQ(own(sable)->getSkillLevel(1), own(sable)->getLevel());
  EXPECT_FALSE(node("skill_1/jiadian").as<Button>()->isEnabled());
  goHome();
}

TEST_F(HeroMainTest, AHeldPlusLeavesNothingUnsentWhenTheHeroOrTheScreenGoes) {
  show({sable, wren});
  play("button_jineng, hold skill_1/jiadian, wait 1");
  withWindow<HeroMainWindow>("hero_main", [](HeroMainWindow& screen) { screen.nextHero(); });
  play("wait 1, hold skill_1/jiadian, wait 1");
  closeWindow("hero_main");
  play("wait 1");
  release();
  EXPECT_FALSE(model<SkillTraining>().hasUnsent());
}

TEST_F(HeroMainTest, SkillsStayTrainedWhenTheGameEndsOnTheirPage) {
  show({bram});
  const int level = own(bram)->getSkillLevel(1);
  play("button_jineng, skill_1/jiadian, sleep 2h");
  restart();
  EXPECT_EQ(own(bram)->getSkillLevel(1), level + 1);
}

TEST_F(HeroMainTest, SkillPointsAreBoughtOnlyAfterTheSpentOnesWereReported) {
  prepare("has", Value::list({"skill_point", 1}));
  prepare("has", Value::list({"skill_time", world().now()}));
  show({bram});
  play("button_jineng, skill_1/jiadian, skill_1/jiadian");
  if (isOpen("buy_tili")) play("btn_buy");
  play("common_alert/@OK, wait 0.2");
  EXPECT_EQ(asked(mid::SET_ALL_SKILL_LEVEL).size(), 1u);
  EXPECT_EQ(text("jinengdian"), "10");
}

TEST_F(HeroMainTest, AVipLevelThatIsReachedFromTheirOfferBuysSkillPoints) {
  play("given has vip 0, given has charge 0, given has skill_point 0");
  prepare("has", Value::list({"skill_time", world().now()}));
  show({bram});
  play("button_jineng, skill_1/jiadian");
  EXPECT_EQ(text("buy_tili/btn_buy"), "VIP levels");
  play("btn_buy, \"Crystals\", offers[5], @OK, wait 3, @OK, vip_recharge/close, wait 1");
  EXPECT_EQ(text("buy_tili/btn_buy"), "Buy");
  play("btn_buy, common_alert/@OK, wait 0.2");
  EXPECT_EQ(text("jinengdian"), "10");
  play("btn_buy");
  EXPECT_EQ(text("common_alert/text").find("You are out"), std::string::npos);
}

// -- Raising

TEST_F(HeroMainTest, TooLittleGoldLeadsToTheGoldenHand) {
  prepare("has", Value::list({"mana", 0}));
  show({juno});
  play("button_jinhua, common_alert/@OK, common_alert/@OK, until golden_hand");
  EXPECT_TRUE(asked(mid::EVOLVE_HERO).empty());
}

TEST_F(HeroMainTest, TheButtonFollowsWhatTheBagAllows) {
  using enum ActionButtonState;
  logIn();
  EXPECT_EQ(actionButtonFor(*own(wren)), ACTION_ELEMENT);
  EXPECT_EQ(actionButtonFor(*own(undimmed)), None);
  EXPECT_EQ(actionButtonFor(*own(10001007)), ACTION_JINJIE);
  EXPECT_EQ(actionButtonFor(*own(juno)), ACTION_YIJIAN);

  Backpack& bag = selfPlayer().getBackpack();
  const int item = own(juno)->getEquipIDs()[0];
  const int64_t held = bag.getItemNumByID(item);
  bag.removeItem(item, held);
  EXPECT_EQ(actionButtonFor(*own(juno)), ACTION_ONEKEYEQUIPS);
  bag.addItem(item, held);
}

TEST_F(HeroMainTest, OneKeySpendsOnlyForTheSlotsThatTheServerFilled) {
  logIn();
  const std::vector<int> items = own(juno)->getEquipIDs();
  Backpack& bag = selfPlayer().getBackpack();
  server::takeItem(player(), items[0], bag.getItemNumByID(items[0]));
  bag.delItem(items[0]);
  show({juno});
  play("button_onekeyequips");
  const int64_t held = bag.getItemNumByID(items[1]);
  server::takeItem(player(), items[1], held);
  play("one_key_equip_tip/btn_sure");
  EXPECT_EQ(own(juno)->getEquips(), (std::vector{0, 0, 1, 1, 1, 1}));
  EXPECT_EQ(bag.getItemNumByID(items[1]), held);
  bag.delItem(items[1]);
}

TEST_F(HeroMainTest, ARankIsRefusedOnceForEachReason) {
  Ref<Object> listener = make<Object>();
  for (const auto& [color, reasons] : {std::pair(9, 1), std::pair(16, 2)}) {
    give(sable, "color", color);
    give(sable, "equips", "1|1|1|1|1|0");
    player().set("items", Value::list());
    restart();
    show({sable});
    int refusals = 0;
    listen(event::WINDOW_WILL_CLOSE, *listener, [&](const Event& closing) {
      if (closing["windowName"].text() == "toast") ++refusals;
    });
    play("button_jinjie, wait 6");
    EXPECT_EQ(refusals, reasons) << color;
  }
  EXPECT_TRUE(asked(mid::POWERUP_HERO).empty());
}

TEST_F(HeroMainTest, ARankThatIsAnsweredAfterTheScreenHasClosedStillCounts) {
  give(sable, "equips", "1|1|1|1|1|1");
  give(sable, "fumos", "20|20|0|0|0|0");
  show({sable});
  play("button_jinjie");
  const int color = own(sable)->getColor();
  for (const auto& entry : WindowManager::get().getWindowHistory()) {
    if (entry.name == "common_alert") entry.params["rcallback"]();
  }
  closeWindows({"common_alert", "hero_main"});
  settle();
  EXPECT_EQ(own(sable)->getColor(), color + 1);
  EXPECT_FALSE(isOpen("levelup"));
}

TEST_F(HeroMainTest, ASuperHeroRisesAsFarAsItsHeroesHaveAllStars) {
  give(undimmed, "star", 3);
  give(mirelle, "star", 4);
  show({undimmed});
  play("btn_upgrade, common_alert/@OK, until levelup, wait 1, levelup/background");
  EXPECT_EQ(own(undimmed)->getStar(), 4);
  EXPECT_FALSE(isShown("btn_upgrade"));
  own(undimmed)->evolution({});
  settle();
  EXPECT_EQ(onServer(undimmed)->getStar(), 4);

  play("equip_container2, enhance_all");
  EXPECT_EQ(onServer(undimmed)->getEquipLevel(2), 20);
  play("super_equip_confirm/close, super_hero_container[5]");
  EXPECT_EQ(shownHero(), own(mirelle));
  EXPECT_FALSE(isShown("next_hero"));
}

TEST_F(HeroMainTest, ASuperHeroIsSummonedWithItsHeroes) {
  walkTo("super_partner.unknown");
  play("super_partner/summon, until summon_hero");
  EXPECT_TRUE(own(undimmed));
}

TEST_F(HeroMainTest, StonesEndWithTheBagAndAFullStageLeadsToTheNext) {
  prepare("items", Value::list({50020006, 3}));
  prepare("items", Value::list({50091004, 60}));
  show({mirelle});
  play("button_breach, hold breach_scroll[1]/add, wait 1");
  EXPECT_EQ(text("stone_num_txt"), "0");
  play("paper_normal");
  EXPECT_EQ(asked(mid::BREACH_STONE_ADD).at(0)["add_num"].toInt(), 3);
  for (int row = 1; row <= 5; ++row) play(pourInto(row));
  EXPECT_EQ(text("stone_num_txt"), "13");
  play("breach_btn");
  EXPECT_EQ(onServer(mirelle)->getEvoStage(), 2);
  EXPECT_EQ(text("breach_progress_txt"), "0%");
}

// -- Looks

TEST_F(HeroMainTest, ASkinOnTrialIsUnpackedWornAndGivesItsSkill) {
  prepare("items", Value::list({50031001, 0}));
  prepare("items", Value::list({50031002, 1}));
  logIn();
  server::heroOf(player(), own(wren)->getHeroID()).set("skin_ids", Value::record());
  restart();
  show({wren});
  play("btn_skin, wait 0.5, skin_skill_icon");
  EXPECT_TRUE(says("AVARTAR_POSE_SKILL_UNFOUND"));
  play("skin_list[3], btn_skin2");
  EXPECT_TRUE(isShown("text_skin_last_time"));
  EXPECT_TRUE(isShown("skin_skill_red_point"));
  play("btn_skin2");
  EXPECT_EQ(asked(mid::USE_ILLUSION_SKIN_ITEM).at(0)["item_id"].toInt(), 50031002);
  EXPECT_TRUE(isShown("txt_skin_is_equipping"));
  EXPECT_EQ(onServer(wren)->getModelID(), 10002101);

  play("skin_skill_icon, skills[1]/wear");
  EXPECT_EQ(onServer(wren)->getSkinId(), 10002101);
  EXPECT_TRUE(isShown("txt_skin_skill_name"));
  play("skin_skill_icon, skills[1]/take_off");
  EXPECT_EQ(own(wren)->getSkinId(), 0);

  // The permanent suit can be put on while the trial of the same suit lasts.
  prepare("items", Value::list({50031001, 1}));
  restart();
  show({wren});
  play("btn_skin, wait 0.5, btn_skin2");
  EXPECT_EQ(onServer(wren)->getSkinIds(), std::vector{10002101});
  EXPECT_TRUE(isShown("txt_skin_is_equipping"));
}

TEST_F(HeroMainTest, AMovingCardIsUnlockedOnceAndThenSwitched) {
  show({wren});
  play("btn_tujian, wait 0.5");
  EXPECT_FALSE(isShown("card_view/live")) << "it opens in her awakened look, which can't move";
  play("card_view/switch, wait 0.3, card_view/live, common_alert/@OK");
  EXPECT_EQ(onServer(wren)->getDynamicCardState(10001001), 1);
  play("card_view/live, card_view/switch, wait 0.3");
  EXPECT_EQ(onServer(wren)->getDynamicCardState(10001001), 0);
  EXPECT_FALSE(isShown("card_view/live"));
}

TEST_F(HeroMainTest, TheElementSwitchLosesItsMarkForGood) {
  show({wren, sable});
  EXPECT_TRUE(isShown("element_red_point"));
  play("button_element, next_hero");
  EXPECT_TRUE(isShown("equip_container1"));
  restart();
  show({wren});
  EXPECT_FALSE(isShown("element_red_point"));
}

// -- Awakening and the guide

TEST_F(HeroMainTest, AnAwakeningGoesOnWhereItWasGivenUpAndRunsAlone) {
  constexpr int secondStage = 50062;
  prepare("awakening", Value::list({secondStage, 0}));
  give(sable, "lev", 90);
  give(sable, "color", 12);
  play("home task, \"Awakening\", missions[1]/give_up, @OK, go_home");
  show({mirelle, sable});
  play("equip_container1, common_alert/@OK");
  EXPECT_EQ(asked(mid::TASK_AWAKE_OPEN).at(0)["mission_id"].toInt(), secondStage);
  play("next_hero, equip_container1");
  EXPECT_TRUE(isShown("common_alert/@CAN_NOT_OPEN_AWAKE_MISSION"));
}

TEST_F(HeroMainTest, TheSkillGuideLeadsThroughTwoHeroes) {
  prepare("has", Value::list({"skill_point", 7}));
  prepare("has", Value::list({"skill_time", world().now()}));
  logIn();
  StoryData& story = StoryData::get();
  story.setGuideID(GuideStoryType::GUIDE_SKILL_TWO, true);
  show({bram, mirelle});
  play("button_jineng, skill_1/jiadian, skill_1/jiadian");
  EXPECT_EQ(story.getGuideID(), GuideStoryType::GUIDE_SKILL_FIVE);
  for (int point = 5; point > 0; --point) play("skill_2/jiadian");
  play("next_hero");
  EXPECT_EQ(story.getGuideID(), GuideStoryType::GUIDE_SKILL_SEVEN);
  play("skill_1/jiadian");
  closeWindows({"common_alert", "buy_tili", "hero_main"});
  settle();
  EXPECT_EQ(story.getGuideID(), GuideStoryType::GUIDE_FIGHT_6_START);
}

// -- Numbers

TEST_F(HeroMainTest, TheSheetSplitsEachTotalAndListsBooksApart) {
  player().edit("heros").edit(0).set("skill_book_info", {{"1", 2}});
  logIn();
  const std::vector<AttributeRow> rows = attributeRowsOf(*own(wren));
  EXPECT_EQ(rows[0].bonus, "+0.16(5.0%)");
  EXPECT_NEAR(std::stod(rows[3].base) + std::stod(rows[3].bonus),
              own(wren)->getTotalAttr(AttributeType::STRENGTH), 2);
  const std::string& spirited = tables::attr->name(AttributeType::HUNQI_AD_AP_BONUS);
  EXPECT_EQ(std::ranges::find(rows, spirited, &AttributeRow::title)->bonus, "+94.2%");
  EXPECT_EQ(rows[rows.size() - 2].title, tr("HERO_MAIN_TEXT_58"));
  EXPECT_EQ(rows.back().base, "16");
  EXPECT_EQ(attributeRowsOf(*own(juno))[0].bonus, "");
}

TEST(HeroGains, MainAttributesBringTheirDerivedOnes) {
  using Attr = AttributeType;
  const std::map<int, double> expected{{1, 8},
                                       {2, 8},
                                       {3, 8},
                                       {Attr::HP, 144},
                                       {Attr::HUJIA, 3},
                                       {Attr::AP, 20},
                                       {Attr::MOKANG, 1},
                                       {Attr::AD_BAOJI, 4},
                                       {Attr::AD, 12}};
  EXPECT_EQ(withDerivedGains({{1, 8}, {2, 8}, {3, 8}}, 2), expected);
}

TEST(HeroGains, ASkillsStepKeepsItsPercentSignAndOneDecimal) {
  EXPECT_EQ(fillSkillText("ATK +%d%", 2), "ATK +2%");
  EXPECT_EQ(fillSkillText("ATK +%d%", 2.5), "ATK +2.5%");
}

}  // namespace
}  // namespace vyn
