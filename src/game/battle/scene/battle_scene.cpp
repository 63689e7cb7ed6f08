#include "game/battle/scene/battle_scene.h"

#include "base/windows/leaving.h"
#include "base/windows/music.h"
#include "base/windows/scenes.h"
#include "engine/core/fence.h"
#include "engine/device/sound.h"
#include "game/battle/hud/battle_sound.h"
#include "game/battle/modes/battle_assets.h"
#include "game/battle/results/send_result.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/scene/story_gate.h"
#include "game/ui/window.h"

namespace vyn {

SCENE(BattleCreate)

float& battleTimeScale() {
  struct Speed {
    float factor = 1;
  };
  return singleton<Speed>().factor;
}

BattleCreate::BattleCreate(const BattleParams& params)
    : fight_(make<Fight>(params, false)), keptMusic_(params["cancleMusic"] ? currentMusic() : "") {
  fight_->setHost(this);
}

BattleCreate::~BattleCreate() { fight_->setHost(nullptr); }

Ref<BattleCreate> BattleCreate::running() { return director().runningScene().as<BattleCreate>(); }

// -- Coming and going

void BattleCreate::onEnter() {
  BaseScene::onEnter();
  setupMusic();
}

void BattleCreate::onEnterTransitionFinish() {
  BaseScene::onEnterTransitionFinish();
  // A scene pushed over this one has closed the battle's windows, so the fight is left.
  if (std::exchange(hasBegun_, true)) return fight_->leave();
  bool isSetUp = false;
  fenced("setting a battle up", [&] {
    for (const BattleScriptRow& row : Registered<BattleScriptRow>::all()) {
      if (Ref<BattleScript> script = row.make(*fight_)) scripts_.push_back(script);
    }
    isSetUp = fight_->begin();
  });
  if (!isSetUp) return fight_->leave([] { toast(tr("BATTLE_CANNOT_SHOW")); });
  eachFrame([this](double seconds) { passTime(seconds); });
}

void BattleCreate::onExit() {
  BaseScene::onExit();
  sound().stopAll();
}

void BattleCreate::onCleanup() {
  fight_->setHost(nullptr);
  fight_->adjustStars = {};
  scripts_.clear();
  if (left_) scheduler().once(0, WindowManager::get(), std::exchange(left_, {}));
  BaseScene::onCleanup();
}

void BattleCreate::leave(std::function<void()> left) {
  isEnd_ = true;
  hud_ = nullptr;
  left_ = std::move(left);
  WindowManager::get().closeAllWindows();
  director().popScene();
}

void BattleCreate::setupMusic() {
  const std::string kept = std::exchange(keptMusic_, {});
  playBattleMusic(*this, kept.empty() ? tables::battle->sounds(fight_->battleID()) : kept);
}

void BattleCreate::beginRound() {
  if (view_) {
    clearStage();
    view_->removeFromParent();
    setupMusic();
  }
  isHeld_ = true;
  isPaused_ = isEnd_ = false;
  view_ = make<BattleView>(fight_->battle(), groundsOf(fight_->params));
  shown_ = fight_->sharedBattle();
  view_->setTimeScale(battleTimeScale());
  addChild(view_);
  aim_ = make<SkillAim>(fight_->battle(), *view_);
  setupWindows();
}

void BattleCreate::clearStage() {
  isEnd_ = true;
  hud_ = nullptr;
  closeWindows({"battle_top", "battle_bottom"});
  if (drops_) std::exchange(drops_, {})->removeFromParent();
  view_->clearFormation();
}

// -- The course of the fight

void BattleCreate::init() {
  showChanges();
  const int story = fight_->params["stories"][0].toInt();
  if (story <= 0 || fight_->battle().wave() != 1) return startBattle();
  playStoryThen(*fight_, "story",
                {{"story_state", 1}, {"story_id", story}, {"battle_id", fight_->battleID()}}, 1, 1,
                [this] {
                  sendStoryOperationLog(1);
                  startBattle();
                });
}

bool BattleCreate::isTicking() const {
  return hud_ && !isEnd_ && !isHeld_ && !isPaused_ && !aim_->caster();
}

void BattleCreate::startBattle() {
  isHeld_ = false;
  refreshStop();
}

void BattleCreate::pauseBattle() {
  isHeld_ = true;
  refreshStop();
}

void BattleCreate::refreshStop() {
  if (!view_) return;
  if (isTicking() || fight_->battle().isEnded()) return view_->resumeAllFighter();
  view_->stopAllFighter();
}

void BattleCreate::passTime(double seconds) {
  constexpr double longestFrame = 0.1, rounding = 1e-6;  // after a hitch the fight doesn't race
  if (!isTicking() || isAskedToLeave()) return;
  tickShare_ += std::min(seconds, longestFrame) * battleTimeScale() * battleConst::frames;
  for (; tickShare_ > 1 - rounding && isTicking(); --tickShare_) mainLoop();
  tickShare_ = std::clamp(tickShare_, 0.0, 1.0);
  view_->interpolate(isTicking() ? tickShare_ : 1);
}

void BattleCreate::mainLoop(bool seen) {
  Battle& battle = fight_->battle();
  battle.tick();
  view_->setQuiet(!seen && !battle.isEnded());
  showChanges();
  view_->setQuiet(false);
  if (battle.isEnded()) return;
  checkWindowState();
  restoreMusic();
  for (const Ref<BattleScript>& script : std::vector(scripts_)) {
    if (isTicking()) script->ticked();
  }
}

void BattleCreate::showChanges() {
  using namespace battleEvent;
  if (!hud_) return;
  const std::vector<BattleEvent> events = fight_->battle().takeEvents();
  view_->handleEvents(events);
  hud_->update(events);
  for (const BattleEvent& event : events) {
    if (const auto* dropped = std::get_if<Dropped>(&event)) {
      drops_->playDrop(*dropped->fighter);
    } else if (std::holds_alternative<WaveCleared>(event)) {
      drops_->after(1, [this] { drops_->showAwardActions(); });
    } else if (std::holds_alternative<WaveBegan>(event)) {
      waveBegan();
    } else if (std::holds_alternative<SpotlightEnded>(event)) {
      if (std::exchange(isMusicLowered_, false)) lowerBattleMusic(false);
    } else if (std::holds_alternative<Ended>(event)) {
      battleEnd();
    }
  }
}

void BattleCreate::waveBegan() {
  drops_->showAwardActions();
  for (const Ref<BattleScript>& script : std::vector(scripts_)) script->waveBegan();
}

void BattleCreate::battleEnd() {
  const Battle& battle = fight_->battle();
  isEnd_ = hud_->top().isEnd = true;
  refreshStop();
  if (!battle.error().empty()) reportError("a battle was broken off: " + battle.error());
  const bool isWon = battle.outcome() == Outcome::Won;
  if (!battle.isTimeOut()) playSound(isWon ? "battle_win" : "battle_lose");
  endBattleMusic(*this, isWon);
  if (isWon) drops_->after(0.6, [this] { drops_->showAwardActions(); });
  recordAutoStatus();
  after(0.5, [this] { playStory(); });
}

void BattleCreate::playStory() {
  const BattleParams& params = fight_->params;
  const bool isWon = fight_->getBattleStar() > 0;
  const int state = isWon ? 3 : 2, story = params["stories"][state - 1].toInt();
  auto send = [this] {
    if (!fenced("a battle's result", [this] { sendBattleResult(*fight_); })) fight_->leave();
  };
  auto logAndSend = [state, send] {
    sendStoryOperationLog(state);
    send();
  };
  if (story > 0) {
    playStoryThen(*fight_, "story",
                  {{"story_state", state},
                   {"story_id", story},
                   {"battle_id", fight_->battleID()},
                   {"is_assist", params["isAssist"]}},
                  2, std::numeric_limits<int>::max(), logAndSend);
  } else if (isWon && params["isPartnerdrop"]) {
    playStoryThen(*fight_, "battle_special_story",
                  {{"story_state", 3},
                   {"story_id", nth(tables::battle->specialVictory(fight_->battleID()), 1)},
                   {"campaign_id", fight_->campaignID()},
                   {"campaign_type", fight_->campaignType()}},
                  3, 3, logAndSend);
  } else {
    send();
  }
}

void BattleCreate::exitBattle() {
  if (std::exchange(isEnd_, true)) return;
  hud_->top().isEnd = true;
  if (!fenced("a battle's result", [this] { sendBattleResult(*fight_, true); })) fight_->leave();
}

}  // namespace vyn
