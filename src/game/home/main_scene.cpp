#include "game/home/main_scene.h"

#include "base/models/events.h"
#include "base/registered.h"
#include "base/windows/music.h"
#include "base/windows/scenes.h"
#include "engine/core/fence.h"
#include "engine/scene/shapes.h"
#include "game/home/restore.h"
#include "game/home/scenery/background.h"
#include "game/home/scenery/stroller.h"
#include "game/home/scroll_positions.h"
#include "game/state/player/self_player.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr int aboveAllWindows = 20000;
constexpr std::string_view fixedWindows[] = {"main_scene_left", "main_scene_middle",
                                             "main_scene_bottom", "main_scene_touch",
                                             "main_scene_top"};

void doWhenHome(WhenHome::Order order) {
  for (const WhenHome& feature : Registered<WhenHome>::all()) {
    if (order == WhenHome::Quiet && !WindowManager::get().isInMainWindow()) return;
    if (feature.order == order) fenced("a feature's action at home", feature.action);
  }
}

}  // namespace

SCENE(MainScene)

MainScene::MainScene() {
  // Touches end here.
  Ref<ColorLayer> ground = make<ColorLayer>(Color(), stageSize());
  ground->touch().setSwallow(true);
  addChild(ground);
  scenery_ = make<Scenery>();
  addChild(scenery_);
  setupBackground();

  listen(event::BG_EFFECT_VISIBLE, *this, [this](const Event& event) {
    if (event["show"]) return showBackgroundEffects();
    hideBackgroundEffects();
  });
  listen(event::MAIN_SCENE_ACTION_START, *this,
         [this](const Event&) { mainSceneAnimation_ = true; });
  listen(event::MAIN_SCENE_ACTION_END, *this, [this](const Event&) {
    mainSceneAnimation_ = false;
    for (int id : std::exchange(funcGuideIds_, {})) playFuncGuide(id);
  });
}

// -- The picture

// Some of the player's heroes, each on a part of the floor. They come one after the other, since
// all their figures at once would hold up the frame.
void MainScene::placeStrollers() {
  constexpr float left = 130, right = 1130, gap = 40;
  constexpr size_t max = 5;
  const Ref<Node> floor = scenery_->floor();
  floor->removeAllChildren();
  const std::vector<Ref<Hero>>& heroes = selfPlayer().getHeros();
  const size_t count = std::min(heroes.size(), max);
  const float part = (right - left) / static_cast<float>(std::max<size_t>(count, 1));
  for (size_t i = 0; i < count; ++i) {
    const float begin = left + part * static_cast<float>(i);
    scheduler().once(0.05 * static_cast<double>(i), *stay_,
                     [=, hero = heroes[i], end = begin + part] {
                       floor->addChild(make<Stroller>(*hero, begin + gap, end - gap));
                     });
  }
}

void MainScene::setupBackground() {
  const std::optional<HomePicture> chosen = homePicture();
  scenery_->setPicture(chosen ? chosen->path : "");
  effectKind_ = chosen ? chosen->effect : 0;
  showBackgroundEffects();
}

void MainScene::showBackgroundEffects() {
  if (effect_) effect_->removeFromParent();
  effect_ = homeEffect(effectKind_);
  if (effect_) addChild(effect_, aboveAllWindows);
}

void MainScene::hideBackgroundEffects() {
  if (effect_) effect_->setVisible(false);
}

// -- Coming and going

void MainScene::onOpenSignIn() { doWhenHome(WhenHome::Story); }

void MainScene::onEnterTransitionFinish() {
  BaseScene::onEnterTransitionFinish();
  stay_ = make<Object>();
  isIntroducing_ = false;
  if (auto handedOver = std::exchange(battleReturn().retainHistory, {})) {
    windowHistory_ = std::move(*handedOver);
    // What an earlier battle has asked for says nothing about these windows.
    restoreParams_ = {{"window", windowHistory_.empty() ? "" : windowHistory_.back().name}};
    hasBeenLeft_ = true;
  }
  if (!hasBeenLeft_) playThemeOfHome();
  placeStrollers();
  openFixedWindows();
  doWhenHome(WhenHome::Greeting);
  listenForGuides();
  playStory();
  restore();
  listenWhileHome();
  // A server that had no time for them leaves heroes or the bag out of the login.
  selfPlayer().loadHeros();
  selfPlayer().loadBackpack();
  doWhenHome(WhenHome::News);
  doWhenHome(WhenHome::Adventures);
  awaitQuiet();
}

// Waits a little, since another window may be about to open.
void MainScene::awaitQuiet() {
  constexpr double pause = 1.5;
  quiet_ = scheduler().once(pause, *stay_, [] { doWhenHome(WhenHome::Quiet); });
}

void MainScene::openFixedWindows() {
  mainSceneAnimation_ = true;
  for (std::string_view name : fixedWindows) {
    openWindow(name);
    if (!WindowManager::get().isWindowOpen(name))
      throw Error("the home screen's window " + std::string(name) + " didn't open");
  }
  if (!battleReturn().isArenaBattle) return;
  for (std::string_view name : fixedWindows) closeWindow(name, {.immediately = true});
}

void MainScene::restore() {
  if (const int choice = std::exchange(battleReturn().battleBackEnterWindow, 0)) {
    openAdvice(choice);
  } else if (hasBeenLeft_) {
    restoreWindows(windowHistory_, restoreParams_, *stay_);
    restoreScrollPositions(*stay_);
  }
  WindowManager::get().releaseRetainedHistory();
}

void MainScene::listenWhileHome() {
  listen(event::WINDOW_DID_CLOSE, *stay_, [this](const Event&) { awaitQuiet(); });
  listen(event::MAIN_SCENE_VISIBLE, *stay_, [this](const Event& event) {
    scenery_->setVisible(static_cast<bool>(event.params()["visible"]));
  });
  listen(event::MAIN_SCENE_RESTORE_WINDOW, *stay_,
         [this](const Event& event) { restoreParams_ = event.params(); });
  listen(event::PLAY_FUNC_GUIDE, *stay_,
         [this](const Event& event) { playFuncGuide(event.params()["guide_id"].toInt()); });
}

void MainScene::onExitTransitionDidStart() {
  BaseScene::onExitTransitionDidStart();
  windowHistory_ = WindowManager::get().getRetainedHistory();
  saveScrollPositions();
  hasBeenLeft_ = true;
  stay_ = {};
}

}  // namespace vyn
