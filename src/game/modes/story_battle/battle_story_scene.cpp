#include "game/modes/story_battle/battle_story_scene.h"

#include "base/assets/asset_loader.h"
#include "base/data/lists.h"
#include "base/windows/leaving.h"
#include "base/windows/scenes.h"
#include "base/windows/tied.h"
#include "engine/core/fence.h"
#include "engine/device/sound.h"
#include "game/battle/hud/battle_sound.h"
#include "game/battle/modes/battle_assets.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/rules/battle_table.h"
#include "game/guide/story/story_window.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/ManualType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

// The story's lines are written for the order in which things happen with these dice.
constexpr int rehearsedSeed = 7;

const Registered<BattleMode> openingFight{{.types = {CampaignType::STORY}}};

Value lentHeroes(const Value& tableIDs) {
  std::vector<Ref<Hero>> heroes;
  for (int id : tableIDs.integers()) heroes.push_back(Hero::fromTable(id));
  return heroes;
}

BattleParams openingParams(const Value& given) {
  Value waves = Value::list();
  for (const Value& wave : given["herosB"]) waves.add(lentHeroes(wave));
  return {{"campaignType", CampaignType::STORY},
          {"battleID", MapBattleID::STORY},
          {"herosA", lentHeroes(given["herosA"])},
          {"herosB", waves},
          {"drops", given["drops"]},
          {"dropMana", given["dropMana"]},
          {"seed", rehearsedSeed}};
}

bool isAmong(const Fighter& fighter, std::initializer_list<int> tableIDs) {
  return isInTable(tableIDs, fighter.getTableID());
}

void logWhileGuided(int operation) {
  if (guideStep() < GuideStoryType::GUIDE_END) {
    selfPlayer().sendOperationLog(operation);
  }
}

void logPoint(int point) {
  constexpr int ofPoint[] = {StatID::ID_DIALOG1, StatID::ID_DIALOG2, StatID::ID_DIALOG3,
                             StatID::ID_DIALOG4, StatID::ID_DIALOG5, StatID::ID_DIALOG6,
                             StatID::ID_DIALOG7};
  logWhileGuided(ofPoint[point - 1]);
}

void sendGuideOperationLog(int tableID) {
  if (tableID == monsterTelvaro) logWhileGuided(StatID::ID_CLICK_HERO1);
  if (tableID == monsterDravost) logWhileGuided(StatID::ID_CLICK_HERO2);
  if (tableID == monsterTamsel) logWhileGuided(StatID::ID_CLICK_HERO3);
}

}  // namespace

SCENE(BattleStoryScene)

BattleStoryScene::BattleStoryScene(const Value& params)
    : fight_(make<Fight>(openingParams(params), false)) {
  fight_->setHost(this);
}

BattleStoryScene::~BattleStoryScene() { fight_->setHost(nullptr); }

// -- Coming and going

void BattleStoryScene::onEnter() {
  BaseScene::onEnter();
  playBattleMusic(*this);
}

void BattleStoryScene::onEnterTransitionFinish() {
  BaseScene::onEnterTransitionFinish();
  addSkipButton();
  if (!fenced("the opening fight", [this] { fight_->begin(); })) return finishBattle_();
  eachFrame([this](double seconds) { passTime(seconds); });
}

void BattleStoryScene::onExit() {
  BaseScene::onExit();
  sound().stopAll();
}

void BattleStoryScene::addSkipButton() {
  Button& skip = add(loadButton(std::vector<std::string>{"windows/start_story/btn_skip"}), 100);
  skip.setName("skip_btn");
  skip.setAnchor(1, 1);
  skip.setPosition(stageSize().width, stageSize().height);
  onTap(skip,
        [this] {
          selfPlayer().sendOperationLog(StatID::ID_CLICK_FIRST_SKIP);
          endStory();
          finishBattle_();
        },
        {.press = playButtonSound});
}

void BattleStoryScene::finishSoon() {
  after(0.5, [this] { finishBattle_(); });
}

void BattleStoryScene::finishBattle_() {
  if (std::exchange(isFinished_, true)) return;
  isRunning_ = false;
  hud_ = nullptr;
  WindowManager::get().closeAllWindows();
  director().replaceScene(makeScene("MainScene"));
}

// -- The fight

void BattleStoryScene::beginRound() {
  constexpr uint8_t darkness = 125;
  shown_ = fight_->sharedBattle();
  view_ = add(make<BattleView>(battle(), groundsOf(fight_->params), darkness));
  aim_ = make<SkillAim>(battle(), *view_);
  setupWindows();
}

void BattleStoryScene::setupWindows() {
  // Either may have to be fetched first.
  const Value bindBoth = tied(*this, [this] {
    withWindow<BattleBottomWindow>("battle_bottom", [this](BattleBottomWindow& bottom) {
      withWindow<BattleTopWindow>("battle_top", [&](BattleTopWindow& top) {
        if (hud_ || isFinished_) return;
        top.contentView()->setVisible(false);
        hud_ = make<BattleHud>(*fight_, bottom, top);
        drops_ = add(make<DropBoxes>(top), 120);
        setupButtons();
        showChanges();
      });
    });
  });
  openWindow("battle_bottom", BattleHud::bottomParams(*fight_), bindBoth);
  openWindow("battle_top", {}, bindBoth);
}

void BattleStoryScene::setupButtons() {
  BattleBottomWindow& bottom = hud_->bottom();
  for (const auto& [fighter, avatar] : hud_->avatars()) {
    avatar->touch().listen([this, hero = fighter](Touch& touch) { clickAvatar(*hero, touch); });
  }
  bottom.onTap(*bottom.nextBattleBtn(), [this] { fight_->battle().nextWave(); });
  bottom.getAutoBtn()->find("lit")->setVisible(true);
  bottom.getSpeedBtn()->setVisible(false);
}

void BattleStoryScene::startBattle() {
  if (!hud_ || isBattleEnded_) return;
  isRunning_ = true;
  avatarPanel().setVisible(true);
  view_->resumeAllFighter();
}

void BattleStoryScene::pauseBattle() {
  isRunning_ = false;
  if (view_ && !isBattleEnded_) view_->stopAllFighter();
}

void BattleStoryScene::passTime(double seconds) {
  constexpr double longestFrame = 0.1;
  if (!isTicking() || isAskedToLeave()) return;
  tickShare_ += std::min(seconds, longestFrame) * battleConst::frames;
  for (; tickShare_ >= 1 && isTicking(); --tickShare_) {
    fight_->battle().tick();
    showChanges();
    if (isTicking()) checkUIEffect();
  }
  tickShare_ = std::min(tickShare_, 1.0);
  view_->interpolate(isTicking() ? tickShare_ : 1);
}

void BattleStoryScene::showChanges() {
  using namespace battleEvent;
  const std::vector<BattleEvent> events = fight_->battle().takeEvents();
  view_->handleEvents(events);
  hud_->update(events);
  for (const BattleEvent& event : events) {
    if (const auto* dropped = std::get_if<Dropped>(&event)) drops_->playDrop(*dropped->fighter);
    if (std::holds_alternative<EnergyFilled>(event)) playSound("battle_energy_full");
    if (const auto* cast = std::get_if<EnergySkillEnded>(&event)) afterEnergySkill(*cast->fighter);
    if (std::holds_alternative<WaveBegan>(event)) beginWave();
    if (std::holds_alternative<Ended>(event)) endBattle();
    if (std::holds_alternative<WaveCleared>(event) || std::holds_alternative<Ended>(event)) {
      drops_->after(1, [this] { drops_->showAwardActions(); });
    }
  }
}

void BattleStoryScene::beginWave() {
  const bool isLast = battle().wave() == battle().waveCount();
  if (isLast && tables::battle->storyBefore(MapBattleID::STORY) > 0) return openStory();
  startBattle();
}

void BattleStoryScene::endBattle() {
  isBattleEnded_ = true;
  pauseBattle();
  view_->resumeAllFighter();
  playSound(battle().isWin() ? "battle_win" : "battle_lose");
  if (!endStory()) finishSoon();
}

// -- The story

void BattleStoryScene::openStory() {
  // Below the modal layer, so that the avatars can be touched while it is silent.
  const Ref<BaseWindow> story =
      openWindow("story", {{"is_before_story", true},
                           {"story_state", 1},
                           {"story_id", tables::battle->storyBefore(MapBattleID::STORY)},
                           {"battle_id", MapBattleID::STORY},
                           {"window_layer", 1}});
  if (!story) return startBattle();
  pauseBattle();
  avatarPanel().setVisible(false);
  story->events().listen(event::STORY_COMPLETE, *this,
                         [this](const Event& event) { reachPoint(event["point"].toInt()); });
}

void BattleStoryScene::reachPoint(int point) {
  if (point < 1 || point > StoryWindow::lastPoint) {
    logPoint(StoryWindow::lastPoint);
    return finishSoon();
  }
  logPoint(point);
  if (!hud_) return;
  if (point == 2 || point == 5 || point == 6) {
    avatarPanel().setVisible(true);
    checkUIEffect();
    // With nobody to touch, the fight would never go on.
    if (prompted_ || !avatarPanel().visible()) return;
  }
  startBattle();
}

// False when there is no story to go on.
bool BattleStoryScene::handOverToStory() {
  return withWindow<StoryWindow>("story", [this](StoryWindow& story) {
    pauseBattle();
    avatarPanel().setVisible(false);
    story.resumeBattleStory();
  });
}

void BattleStoryScene::afterEnergySkill(const Fighter& fighter) {
  if (isAmong(fighter, {monsterDravost, monsterCalveth, monsterTelvaro})) handOverToStory();
}

bool BattleStoryScene::endStory() {
  return withWindow<StoryWindow>("story", [](StoryWindow& story) {
    story.endBattleStory();
    story.onEnded();
  });
}

// -- Teaching

// Stops for the first hero who is ready for the first time. Any other ready hero has the next turn.
void BattleStoryScene::checkUIEffect() {
  int slot = 0;
  for (const auto& [hero, avatar] : hud_->avatars()) {
    ++slot;
    if (!battle().checkEnergySkill(*hero)) continue;
    if (isPlaySkill_.insert(hero).second) {
      playGuide_.insert(hero);
      if (isAmong(*hero, {monsterDrevan, monsterTamsel}) && handOverToStory()) return;
    }
    if (playGuide_.erase(hero)) return showPrompt(*hero, slot);
  }
  for (const Fighter* enemy : battle().team(TeamType::B)) {
    const bool isReady = enemy->isEnergySkill() || battle().checkEnergySkill(*enemy);
    if (enemy->getTableID() != monsterCalveth || !isReady) continue;
    if (isPlaySkill_.insert(enemy).second && handOverToStory()) return;
  }
}

const Fighter* BattleStoryScene::getOrrick() const {
  for (const Fighter* enemy : battle().team(TeamType::B)) {
    if (enemy->getTableID() == monsterOrrick && !enemy->isDeath()) return enemy;
  }
  return nullptr;
}

void BattleStoryScene::showPrompt(const Fighter& hero, int slot) {
  pauseBattle();
  prompted_ = &hero;
  BattleBottomWindow& bottom = hud_->bottom();
  const Fighter* target = hero.getTableID() == monsterDravost ? getOrrick() : nullptr;
  bottom.storyGuideTalk(true, slot, target ? 1 : 2);
  if (!target) return bottom.storyGuideHandk(true, slot);
  const Ref<FighterModel> model = view_->modelOf(*target);
  bottom.storyManualHand(slot, true, bottom.fromWorld(model->toWorld({})));
  bottom.storyGuideManual(slot, true, model, view_->unitBottomLayer());
}

void BattleStoryScene::hidePrompts(const Fighter& hero) {
  sendGuideOperationLog(hero.getTableID());
  BattleBottomWindow& bottom = hud_->bottom();
  bottom.storyManualHand(0, false);
  bottom.storyGuideManual(0, false, {}, {});
  bottom.storyGuideHandk(false, 0);
  bottom.storyGuideTalk(false, 0, 0);
}

void BattleStoryScene::clickAvatar(const Fighter& hero, Touch& touch) {
  if (!hud_ || &hero != prompted_) return;
  if (touch.phase == Touch::Phase::Began) {
    hidePrompts(hero);
    if (hero.manualType() != ManualType::None) aim_->manulTargetBegin(hero, touch.point);
  } else if (touch.phase == Touch::Phase::Moved) {
    if (aim_->caster()) aim_->manualTarget(touch.point);
  } else {
    fire(hero, aim_->caster() ? aim_->manulTargetEnd() : Aim());
  }
}

void BattleStoryScene::fire(const Fighter& hero, const Aim& aim) {
  prompted_ = nullptr;
  if (fight_->battle().fireEnergySkill(hero, aim)) hud_->skillFired(hero);
  startBattle();
}

}  // namespace vyn
