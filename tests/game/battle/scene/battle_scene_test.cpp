#include "game/battle/scene/battle_scene.h"
#include "base/pictures/picture_budget.h"

#include <malloc.h>
#include <numeric>

#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/storage/settings.h"
#include "base/tables/media.h"
#include "engine/device/sound.h"
#include "engine/scene/input.h"
#include "game/battle/modes/battle_assets.h"
#include "game/battle/scene/hidden_battle.h"
#include "game/battle/scene/story_gate.h"
#include "game/state/hero/hero.h"
#include "game/state/progress/story_data.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/ManualType.h"
#include "names/event.h"
#include "tests/fixtures/forked_process.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int practice = 9001, middleBattle = 317002, smallBattle = 317001;

// A mode that only notes how its fights have ended.
class BattleSceneTest : public VeteranTest {
 protected:
  void SetUp() override { logIn(); }

  static Value heroes(std::initializer_list<int> tableIDs, int level = 40) {
    Value list = Value::list();
    for (int id : tableIDs) list.add(Hero::fromTable(id, {{"level", level}, {"color", 7}}));
    return list;
  }
  static BattleParams paramsOf(const Value& more = {}) {
    BattleParams params{{"campaignType", practice},
                        {"battleID", middleBattle},
                        {"seed", 11},
                        {"herosA", heroes({10001001, 10001002, 10001003, 10001004, 10001005})},
                        {"herosB", monstersOf(more["battleID"].toInt(middleBattle))}};
    for (const auto& [key, value] : more.fields()) params.set(key, value);
    return params;
  }
  void begin(const Value& more = {}) {
    pushBattleScene(paramsOf(more));
    settle();
  }
  static BattleCreate& scene() { return *BattleCreate::running(); }
  static Battle& battle() { return scene().fight().battle(); }
  static SilentSound& speakers() { return dynamic_cast<SilentSound&>(sound()); }
  void watchToTheEnd() {
    waitUntil([this] { return !ends_.empty(); }, "the end", 300);
    settle();
  }
  // The first hero whose skill is aimed so, once it can be fired.
  std::pair<const Fighter*, Ref<Node>> readyHero(int manualType) {
    for (const auto& [fighter, avatar] : scene().hud()->avatars()) {
      if (fighter->manualType() != manualType) continue;
      battle().giveEnergy(*fighter, 1000);
      waitUntil([own = fighter] { return battle().checkEnergySkill(*own); }, "a ready skill");
      return {fighter, avatar};
    }
    throw Error("no such hero");
  }

  struct End {
    bool exited;
    int star;
    Value report;
  };
  std::vector<End> ends_;
  Registered<BattleMode> mode_{
      {.types = {practice, CampaignType::MARCH, CampaignType::SUPER_ARENA},
       .result =
           [this](Fight& fight, bool exited) {
             ends_.push_back({exited, fight.getBattleStar(), fight.report()});
             fight.leave();
           },
       .endsReplays = true}};
};

// Without the part that records how it was fought.
Value harmsOf(Value report) {
  const Value fighters = report["fighter"];
  for (const auto& [key, entry] : fighters.fields())
    report.edit("fighter").edit(key).remove("replay");
  return report;
}

TEST_F(BattleSceneTest, ThreeWavesByHandAreReplayedToTheSameEnd) {
  begin();
  for (int wave : {1, 2, 3}) {
    waitUntil([=] { return battle().wave() == wave; }, "the wave");
    EXPECT_EQ(text("txt_guanqia"), std::to_string(wave) + " / 3");
    while (battle().phase() == Battle::Phase::Fighting) {
      for (const auto& [fighter, avatar] : scene().hud()->avatars()) {
        if (battle().checkEnergySkill(*fighter)) drag(avatar->name(), {200, 200});
      }
      passTime(0.3);
    }
    if (wave == 3) break;
    passTime(2);
    ASSERT_EQ(battle().wave(), wave);
    tap("button_next_battle");
  }
  EXPECT_GT(battle().inputs().size(), 2u);
  watchToTheEnd();
  const End fought = std::exchange(ends_, {})[0];
  EXPECT_GT(fought.star, 0);
  EXPECT_TRUE(isHome());

  pushBattleScene(*replayParams(toJson(fought.report), {{"campaignType", practice}}));
  play("until battle_bottom, btn_speed");
  watchToTheEnd();
  EXPECT_EQ(harmsOf(ends_[0].report), harmsOf(fought.report));
}

TEST_F(BattleSceneTest, AHiddenFightIsShownToTheSameEnd) {
  const BattleParams params =
      paramsOf({{"herosB", Value::list({heroes({10001006, 10001009}, 70)})}});
  const Registered<BattleMode> hiddenMode{
      {.types = {practice + 1}, .hiddenResult = [](Fight& fight) { fight.reportCreated(); }}};
  Ref<BattleCreateReport> hidden =
      make<BattleCreateReport>(Value(params).set("campaignType", practice + 1));
  int told = 0;
  listen(event::BATTLE_REPORT_CREATE, *hidden, [&](const Event&) { ++told; });
  hidden->run();
  passTime(1);
  ASSERT_EQ(told, 1);

  pushBattleScene(*replayParams(hidden->writeReport(), params));
  watchToTheEnd();
  EXPECT_EQ(ends_[0].star, hidden->getBattleStar());
  EXPECT_EQ(harmsOf(ends_[0].report), harmsOf(hidden->fight().report()));
}

TEST_F(BattleSceneTest, ADamagedReportLeadsBackHome) {
  EXPECT_FALSE(replayParams("{\"fighter\": 3", {}));
  pushBattleScene({{"battleType", BattleType::ReplayReport}, {"report", "{\"fighter\": {}}"}});
  passTime(4);
  EXPECT_TRUE(isHome());
}

TEST_F(BattleSceneTest, PausingStopsTheFightAndLeavingNotifiesTheMode) {
  begin();
  play("wait 1, btn_pause, btn_music");
  const int ticks = battle().ticks();
  passTime(2);
  EXPECT_EQ(battle().ticks(), ticks);
  EXPECT_EQ(speakers().musicVolume, 0);
  play("btn_resume, wait 1");
  EXPECT_GT(battle().ticks(), ticks);
  play("btn_auto, btn_pause, btn_exit");
  ASSERT_EQ(ends_.size(), 1u);
  EXPECT_TRUE(ends_[0].exited);
  EXPECT_EQ(ends_[0].star, 0);
  EXPECT_EQ(speakers().musicVolume, 1);
  begin();
  EXPECT_FALSE(battle().autoA()) << "only a fight that has ended keeps the choice";
}

TEST_F(BattleSceneTest, EscapePausesAFightAndTheQuestionWhetherToLeaveHoldsIt) {
  const auto escape = [this] {
    input().keyPressed(Key::Back);
    passTime(0.5);
  };
  escape();
  EXPECT_TRUE(isOpen("common_alert")) << "the home screen asks before it closes the game";
  escape();
  EXPECT_FALSE(isOpen("common_alert"));

  begin();
  escape();
  EXPECT_TRUE(isOpen("battle_paused"));
  escape();
  EXPECT_FALSE(isOpen("battle_paused"));
  scene().hud()->top().hidePauseButton();
  escape();
  const int ticks = battle().ticks();
  passTime(1);
  EXPECT_TRUE(isOpen("common_alert"));
  EXPECT_EQ(battle().ticks(), ticks);
  escape();
  passTime(1);
  EXPECT_GT(battle().ticks(), ticks);
}

TEST_F(BattleSceneTest, AutoAndSpeedStayForTheNextFight) {
  begin({{"battleID", smallBattle}});
  play("btn_auto, btn_speed");
  watchToTheEnd();
  begin();
  EXPECT_TRUE(battle().autoA());
  const int ticks = battle().ticks();
  passTime(2);
  EXPECT_NEAR(battle().ticks() - ticks, 90, 1);
}

TEST_F(BattleSceneTest, AimingHoldsTheFightUntilTheFingerIsLiftedOrLost) {
  begin({{"herosA", heroes({10001001, 10001003, 10001004, 10001007, 10001011})}});
  const auto [hero, avatar] = readyHero(ManualType::Single);
  const Fighter& last = *battle().team(TeamType::B).back();
  press(avatar->name());
  input().touchMoved(theFinger, pointOf(last.position));
  const int ticks = battle().ticks();
  passTime(1);
  EXPECT_EQ(battle().ticks(), ticks);
  EXPECT_TRUE(scene().view().isDark());
  EXPECT_FLOAT_EQ(speakers().musicVolume, 0.3f);

  input().touchCancelled(theFinger);
  EXPECT_EQ(battle().inputs().back().aim.targets, std::vector{last.id()});
  passTime(3);
  EXPECT_FALSE(scene().view().isDark());
  EXPECT_FALSE(isInTable(speakers().played, tables::sound->getSound("battle_use_skill")));
  EXPECT_LT(hero->getEnergy(), 1000);
  EXPECT_EQ(speakers().musicVolume, 1);
}

TEST_F(BattleSceneTest, AFingerThatLeavesAnAvatarDoesNotStartAFightThatAStoryHolds) {
  begin();
  const Point place = press(readyHero(ManualType::None).second->name());
  scene().fight().pauseBattle();
  input().touchEnded(theFinger, place);
  EXPECT_EQ(battle().inputs().back().kind, BattleInput::EnergySkill);
  EXPECT_EQ(speakers().played.back(), tables::sound->getSound("battle_use_skill"));
  EXPECT_FALSE(scene().isTicking());
}

TEST_F(BattleSceneTest, AnAreaStaysOnTheStageAndMayHoldNobody) {
  begin();
  const Fighter& hero = *readyHero(ManualType::Area).first;
  const Aim aim = aimAt(battle(), hero, {-500, 300});
  EXPECT_GE(aim.position->x, hero.energySkill().scope / 2);
  EXPECT_EQ(aim.faceLeft, true);
  EXPECT_TRUE(aim.targets);
}

TEST_F(BattleSceneTest, CarriedLifeCountsOnlyWhereTheModeTakesItAndIsUsedUp) {
  for (auto [type, isCarried] :
       {std::pair<int, bool>{practice, false}, {CampaignType::MARCH, true}}) {
    const Value team = heroes({10001001});
    Value& notes = team[0].as<Hero>()->notes;
    notes.set("healthStatus", {{"health", 1}, {"hp", 50}, {"mp", 700}});
    Ref<Fight> fight = make<Fight>(paramsOf({{"campaignType", type}, {"herosA", team}}), false);
    fight->begin();
    EXPECT_EQ(fight->battle().team(TeamType::A)[0]->getHp() == 50, isCarried);
    EXPECT_FALSE(notes.has("healthStatus"));
  }
}

TEST_F(BattleSceneTest, APowerDrinkIsSpentOnlyOnAHeroWhoLacksEnergy) {
  begin({{"campaignType", CampaignType::MARCH}});
  scene().fight().medicineNum = 2;
  const auto avatars = scene().hud()->avatars();
  battle().giveEnergy(*avatars[1].first, 1000);
  const double before = avatars[0].first->getEnergy();
  play("click_node1, click_node2");
  EXPECT_EQ(avatars[0].first->getEnergy(), before + 100);
  EXPECT_EQ(text("medicine_num"), "1");
}

TEST_F(BattleSceneTest, AMatchGoesOnWithItsNextTeamsInTheSameScene) {
  begin({{"campaignType", CampaignType::SUPER_ARENA},
         {"herosA", {{"team1", heroes({10001001})}, {"team2", heroes({10001002, 10001003})}}},
         {"herosB", {{"team1", heroes({10001004})}, {"team2", heroes({10001005})}}}});
  EXPECT_FALSE(isShown("btn_pause"));
  scene().fight().clearStage();
  scene().fight().nextRound();
  passTime(1);
  EXPECT_TRUE(isShown("click_node2"));
  EXPECT_EQ(text("score_round"), "Round 2");
  EXPECT_EQ(text("score_right"), "1");
  EXPECT_GT(battle().ticks(), 20);
}

TEST_F(BattleSceneTest, NumbersInACrowdNeitherMeetNorCoverTheFighter) {
  FloatingTextLayout places(600);
  const Size size{80, 36};
  std::vector<Point> taken;
  for (int i = 0; i < 4; ++i) {
    const Point place = places.takeNear({{640, 540}, size}, 1);
    EXPECT_TRUE(place.y >= 540 && place.y <= 600) << place.y;
    for (Point other : taken) {
      EXPECT_TRUE(std::abs(place.x - other.x) >= size.width ||
                  std::abs(place.y - other.y) >= size.height);
    }
    taken.push_back(place);
  }
}

TEST_F(BattleSceneTest, FightersOnOneSpotAreShownSideBySide) {
  begin({{"herosA", heroes({10001003, 10001003, 10001003})}});
  std::vector<float> places;
  waitUntil(
      [&] {
        places.clear();
        for (const Fighter* fighter : battle().yOrder()) {
          if (!fighter->isTeamA() || fighter->isDefeated()) continue;
          places.push_back(scene().view().modelOf(*fighter)->position().x);
        }
        std::ranges::sort(places);
        return places.size() == 3 && places[0] > 300;
      },
      "heroes at their places");
  sleep(1);
  EXPECT_GT(places[1] - places[0], 30);
  EXPECT_GT(places[2] - places[1], 30);
}

TEST_F(BattleSceneTest, BuffIconsComeInPagesOfFour) {
  begin();
  scene().fight().pauseBattle();
  auto shown = [] {
    std::vector<int> kinds;
    for (const Ref<Node>& icon : node("click_node1")->parent()->find("buffs")->children()) {
      if (icon->visible()) kinds.push_back(icon->tag());
    }
    return kinds;
  };
  BattleBottomWindow& bottom = scene().hud()->bottom();
  bottom.updateBuffIconShow({9, 2, 40, 7, 3, 5}, {1, 1, 1, 1, 1, 1}, 1, false, true);
  EXPECT_EQ(shown(), (std::vector{2, 3, 5, 7}));
  bottom.updateBuffIconShow({}, {}, 1, true);
  EXPECT_EQ(shown(), std::vector{9});
  bottom.updateBuffIconShow({2}, {-2}, 1, true);
  EXPECT_EQ(shown(), (std::vector{3, 5, 7, 9}));
}

TEST_F(BattleSceneTest, StandbyHeroesMoveUpAsTheEndlessBattleSummonsThem) {
  const Value standby = heroes({10001003, 10001004, 10001005});
  const auto bottom = openWindow("battle_bottom", {{"heros", heroes({10001001, 10001002})},
                                                   {"optionHeros", standby},
                                                   {"isUnlimit", true}})
                          .as<BattleBottomWindow>();
  bottom->showUnlimitContainer();
  for (auto [summoned, waiting] : {std::pair{1, 2u}, {2, 1u}, {3, 0u}}) {
    bottom->resetUnlimitAvatar(2, summoned, *standby[summoned - 1].as<Hero>());
    passTime(1);
    EXPECT_EQ(!!bottom->find("option_icon1") + 0u + !!bottom->find("option_icon2"), waiting);
    EXPECT_FALSE(bottom->getUnlimitAvatarMask(2)->visible());
  }
  bottom->removeIcon(2);
  EXPECT_FALSE(bottom->getUnlimitAvatarMask(2));
}

TEST_F(BattleSceneTest, TheGuideWaitsForTheAutoButton) {
  StoryData::get().setGuideID(GuideStoryType::GUIDE_FIGHT_3_THREE, true);
  begin();
  play("until guide, wait 1");
  EXPECT_FALSE(scene().isTicking());
  play("btn_auto");
  EXPECT_TRUE(scene().isTicking() && battle().autoA() && !isOpen("guide"));
}

TEST_F(BattleSceneTest, TheGuideLetsItsHeroFireInTheThirdWave) {
  StoryData::get().setGuideID(GuideStoryType::GUIDE_FIGHT_2_FOUR, true);
  const Value waves =
      Value::list({heroes({10001010}, 1), heroes({10001010}, 1), heroes({10001009}, 50)});
  begin({{"herosB", waves}, {"guideMonsterID", 10001009}});
  play("fight_until wave3");
  battle().giveEnergy(*battle().team(TeamType::B)[0], 1000);
  play("until guide_only_dialog 30");
  for (int step : {GuideStoryType::GUIDE_FIGHT_2_FIVE, GuideStoryType::GUIDE_FIGHT_2_SIX}) {
    passTime(1);
    ASSERT_TRUE(isOpen("guide_only_dialog") && !scene().isTicking());
    ASSERT_EQ(StoryData::get().getGuideID(), step);
    input().touchBegan(theFinger, {640, 600});
    input().touchEnded(theFinger, {640, 600});
  }
  play("until guide, wait 1");
  for (const auto& [fighter, avatar] : scene().hud()->avatars()) {
    if (fighter->getTableID() == 10001003) tap(avatar->name());
  }
  EXPECT_EQ(battle().inputs().back().kind, BattleInput::EnergySkill);
  EXPECT_TRUE(scene().isTicking() && !isOpen("guide"));
}

TEST_F(BattleSceneTest, AnEscapingEnemyFallsOnlyBeyondTheEdge) {
  begin({{"battleID", 317004}, {"isEscapeStory", true}});
  const std::shared_ptr<const Battle> fought = scene().fight().sharedBattle();
  auto skipStory = [&] {
    if (isOpen("battle_special_story")) closeWindow("battle_special_story");
    return fought->isEnded();
  };
  waitUntil(skipStory, "the end", 60);
  EXPECT_TRUE(fought->isWin());
  EXPECT_GT(fought->team(TeamType::B)[0]->getX(), stageSize().width);
}

TEST_F(BattleSceneTest, AnEnemyHeroIsIntroducedOnceAndBringsNoMusicBack) {
  db::record<Settings>().setBattleMusic(false);
  begin({{"campaignType", CampaignType::NORMAL},
         {"herosB", Value::list({heroes({10001009, 10001010}, 70)})},
         {"preBattleShow", Value::list({10001009})}});
  play("until hero_show, container, wait 3");
  EXPECT_FALSE(scene().isTicking());
  play("container, wait 4");
  EXPECT_TRUE(scene().isTicking() && !isOpen("hero_show") && !scene().view().isDark());
  EXPECT_EQ(speakers().musicVolume, 0);
}

TEST_F(BattleSceneTest, TheFightWaitsForAStoryUntilItSendsItsStateOrCloses) {
  begin();
  int passed = 0;
  playStoryThen(scene().fight(), "settings", {}, 3, 3, [&] { ++passed; });
  Channel& story = WindowManager::get().getWindow("settings")->events();
  story.send({event::STORY_COMPLETE, {{"state", 2}}});
  passTime(1);
  EXPECT_EQ(passed, 0);
  story.send({event::STORY_COMPLETE, {{"state", 3}}});
  play("close, wait 1");
  EXPECT_EQ(passed, 1);
  playStoryThen(scene().fight(), "settings", {}, 3, 3, [&] { ++passed; });
  play("close, wait 1");
  EXPECT_EQ(passed, 2);
}

TEST_F(BattleSceneTest, EachModelIsFetchedOnce) {
  const BattleAssets assets =
      assetsOf({{"battleID", smallBattle},
                {"herosA", heroes({10001001, 10001002})},
                {"herosB", Value::list({heroes({10001002, 10001003}), 5})}});
  EXPECT_EQ(assets.modelIDs, (std::vector{10001001, 10001002, 10001003}));
  EXPECT_EQ(assets.images.back(), "images/maps/map_images/courtyard.png");
}

TEST_F(BattleSceneTest, AHundredFightsUseNoMoreMemoryThanFifty) {
  const auto usedMemory = [] {
    EXPECT_TRUE(waitForOtherThreads());
    dropUnusedPictures();  // which effects are kept for later depends on what was seen
    return static_cast<int64_t>(mallinfo2().uordblks);
  };
  std::vector<int64_t> used;
  const size_t exchanges = wire().exchanges.size();
  for (int fight = 1; fight <= 100; ++fight) {
    begin({{"battleID", smallBattle}});
    const Weak<BattleView> view(&scene().view());
    play("fight_until wave3, fight_out");
    ends_.clear();
    speakers().played.clear();
    wire().exchanges.resize(exchanges);
    ASSERT_FALSE(view);
    if (fight >= 50 && fight % 10 == 0) used.push_back(usedMemory());
  }
  // What the server sends about events in the meantime is kept, too, but not for every fight.
  std::adjacent_difference(used.begin(), used.end(), used.begin());
  std::ranges::sort(used.begin() + 1, used.end());
  EXPECT_LT(used[3], 10'000);
}

}  // namespace
}  // namespace vyn
