// Where the story and the guides begin and go on at home.

#include "base/models/events.h"
#include "base/windows/features.h"
#include "game/guide/guided_heroes.h"
#include "game/home/bars/bottom_window.h"
#include "game/home/first_guide/first_guide.h"
#include "game/home/main_scene.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {
using Step = GuideStoryType;

constexpr int openingBattle = 10000;

bool isBetween(int first, int last) { return first <= guideStep() && guideStep() <= last; }

void moveGuideTo(int step) {
  StoryData::get().setGuideID(step);
  StoryData::get().persist();
}

void loadSummonInfo(const Done& done) {
  const auto& features = Registered<Feature>::all();
  const auto summon = std::ranges::find(features, "summon", &Feature::name);
  if (summon == features.end()) return done();
  summon->load(done);
}

bool isHomeBare() {
  return std::ranges::all_of(WindowManager::get().windows(), [](const Ref<BaseWindow>& window) {
    return window->name().starts_with("main_scene_") || window->name() == "toast";
  });
}

}  // namespace

// -- The story

void MainScene::playStory(bool onlyIfDue) {
  const StoryData& story = StoryData::get();
  const bool isBeginner = selfPlayer().lev == 1;
  auto goOn = [this] {
    onEnterGuide();
    onOpenSignIn();
  };
  if (isBeginner && story.getStoryID() == 0) {
    tellStory(1, StatID::ID_DIALOG8, goOn);
  } else if (isBeginner && story.getStoryID() == openingBattle && story.getStoryState() == 1) {
    tellStory(2, StatID::ID_DIALOG9, [this] { playGuide(Step::GUIDE_SUMMON_START); });
  } else if (!onlyIfDue) {
    goOn();
  }
}

void MainScene::tellStory(int state, int statID, std::function<void()> goOn) {
  const Ref<BaseWindow> story = openWindow(
      "story",
      {{"story_id", openingBattle + state}, {"story_state", state}, {"battle_id", openingBattle}});
  story->events().listen(event::STORY_COMPLETE, *stay_, [=](const Event& event) {
    if (event["state"].toInt() != state) return;
    selfPlayer().sendOperationLog(statID);
    goOn();
  });
}

// -- The first guide

void MainScene::listenForGuides() {
  listen(event::PLAY_GUIDE, *stay_, [this](const Event& event) {
    const int step = event.params()["guide_id"].toInt();
    if (step == Step::GUIDE_SUMMON_START) return playStory(true);
    playGuide(step);
  });
  listen(event::PLAY_PET_GUIDE, *stay_, [](const Event& event) {
    withWindow<MainSceneBottomWindow>("main_scene_bottom", [&](MainSceneBottomWindow& bottom) {
      bottom.playPetGuide(static_cast<bool>(event.params()));
    });
  });
  listen(event::WINDOW_DID_OPEN, *stay_,
         [](const Event& event) { HomeWindow::endFunctionGuide(event["windowName"].text()); });
  if (guideStep() >= Step::GUIDE_END) return;
  // However a step was interrupted, the guide resumes when nothing else happens at home.
  scheduler().every(0.3, *stay_, [this, wasBare = false]() mutable {
    const bool isBare = guideStep() < Step::GUIDE_END && isHomeBare();
    if (std::exchange(wasBare, isBare) && isBare) {
      wasBare = false;
      resumeGuide();
    }
  });
}

void MainScene::onEnterGuide() {
  checkInValidGuideID();
  // The second fight leads straight on to the third, on the map that comes back.
  if (guideStep() != Step::GUIDE_FIGHT_2_END) resumeGuide();
  for (int id : std::vector(StoryData::get().getFuncIDs())) {
    playFuncGuide(Step::OPEN_FUNCTION_START + id);
  }
}

void MainScene::resumeGuide() {
  if (guideStep() < Step::GUIDE_START) return introduce(firstHeroID);
  resumeLessons();
  playGuide(guideStep());
}

void MainScene::introduce(int hero) {
  if (std::exchange(isIntroducing_, true)) return;
  loadSummonInfo(
      {*stay_, [this, hero] {
         isIntroducing_ = false;
         openWindow("summon_hero", {{"isGuide", true}, {"partnerID", hero}, {"toStone", false}});
       }});
}

void MainScene::checkInValidGuideID() {
  if (isBetween(Step::GUIDE_PET_ONE, Step::GUIDE_PET_THREE - 1) &&
      selfPlayer().getPets().size() > 1) {
    moveGuideTo(Step::GUIDE_PET_THREE);
  }
}

bool MainScene::checkMiddleWndPlayGuide() {
  return guideStep() < Step::GUIDE_CAMPAIGN_END || guideStep() == Step::GUIDE_FIGHT_6_ONE ||
         isBetween(Step::GUIDE_FIGHT_2_START, Step::GUIDE_FIGHT_2_END - 1) ||
         isBetween(Step::GUIDE_FIGHT_3_START, Step::GUIDE_MISSION_TWO) ||
         isBetween(Step::GUIDE_LEVUP_FOUR, Step::GUIDE_LEVUP_END) ||
         isBetween(Step::ACTIVITY_SIX, Step::ACTIVITY_END) ||
         isBetween(Step::GUIDE_FIGHT_4_START, Step::GUIDE_FIGHT_4_END) ||
         isBetween(Step::GUIDE_EQUIP_JINJIE_SIX, Step::GUIDE_EQUIP_JINJIE_END) ||
         isBetween(Step::GUIDE_FIGHT_5_START, Step::GUIDE_FIGHT_5_END - 1);
}

bool MainScene::checkBottomWndPlayGuide() {
  return guideStep() <= Step::GUIDE_STONE_END || guideStep() == Step::GUIDE_LEVUP_START ||
         guideStep() == Step::GUIDE_SKILL_START ||
         isBetween(Step::GUIDE_EQUIP_JINJIE_START, Step::GUIDE_EQUIP_JINJIE_SIX - 1);
}

bool MainScene::checkTopPlayGuide() {
  return isBetween(Step::GUIDE_LEVUP_THREE, Step::ACTIVITY_SIX - 1);
}

void MainScene::playGuide(int guideID) {
  if (guideID == Step::GUIDE_START) return introduce(secondHeroID);
  const char* window = checkMiddleWndPlayGuide()   ? "main_scene_middle"
                       : checkBottomWndPlayGuide() ? "main_scene_bottom"
                       : checkTopPlayGuide()       ? "main_scene_top"
                                                   : "";
  withWindow(window, [](BaseWindow& fixed) { fixed.playGuide(); });
}

// -- The guides of functions

void MainScene::playFuncGuide(int guideID) {
  const bool isOfFunction =
      guideID > Step::OPEN_FUNCTION_START && guideID < Step::OPEN_FUNCTION_END;
  const int id = isOfFunction ? guideID - Step::OPEN_FUNCTION_START : guideID;
  if (id == FunctionID::ID_SKILL_UP) {
    WindowManager::get().closeAllWindowsForGuide();
    openWindow("main_scene_touch");  // was closed with the others
    StoryData::get().removeFuncID(id);
    moveGuideTo(Step::GUIDE_SKILL_START);
    withWindow("main_scene_bottom", [](BaseWindow& bottom) { bottom.playGuide(); });
  } else if (id == FunctionID::ID_SUPER_CAMPAGIN) {
    if (guideStep() < Step::GUIDE_END) return;  // its steps would end the first guide, so it waits
    StoryData::get().removeFuncID(id);
    if (!StoryData::get().awaitsVisit()) moveGuideTo(Step::GUIDE_SUPER_BATTLE_START);
  } else if (mainSceneAnimation_) {
    funcGuideIds_.push_back(guideID);
  } else {
    for (const char* name : {"main_scene_middle", "main_scene_top", "main_scene_bottom"}) {
      withWindow<HomeWindow>(name, [id](HomeWindow& fixed) { fixed.playFunctionGuide(id); });
    }
  }
}

}  // namespace vyn
