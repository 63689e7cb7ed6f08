#pragma once

#include "base/windows/base_scene.h"
#include "base/windows/window_manager.h"
#include "game/home/scenery/background.h"
#include "game/home/scenery/scenery.h"

namespace vyn {

// The home screen, where the player is between all other activities. The windows main_scene_left,
// _middle, _bottom, _touch and _top stand over its picture and carry the buttons (home_button.h).
//
// A fight is another scene, pushed over this one. Each time that the player comes back, the windows
// that were open before open again (restore.h), and features do what they registered (WhenHome).
class MainScene : public BaseScene {
 public:
  MainScene();

  void onEnterTransitionFinish() override;
  void onExitTransitionDidStart() override;

  // Shows the picture that is the player's choice now.
  void setupBackground();
  void showBackgroundEffects();
  void hideBackgroundEffects();
  bool isWinter() const { return isSnow(effectKind_); }

  Scenery& scenery() { return *scenery_; }
  // Lives from each entry until the player leaves: the owner of what must not open over a fight.
  const Ref<Object>& stay() const { return stay_; }

  // Tells a beginner the story that is due. Otherwise the guides begin, and the pop-ups of the day.
  void playStory(bool onlyIfDue = false);
  void onEnterGuide();
  void onOpenSignIn();
  // A player with a second pet needs no guide to the first.
  static void checkInValidGuideID();
  // Whose turn it is at the first guide's current step. The first of these that holds counts.
  static bool checkMiddleWndPlayGuide();
  static bool checkBottomWndPlayGuide();
  static bool checkTopPlayGuide();
  // GUIDE_START brings the second hero; any other number plays the current step.
  void playGuide(int guideID);
  // OPEN_FUNCTION_START and a function's id, or a hero who can be summoned. Most wait until the
  // home screen has come to rest.
  void playFuncGuide(int guideID);

 private:
  void placeStrollers();
  void openFixedWindows();
  void restore();
  void listenWhileHome();
  void awaitQuiet();
  void listenForGuides();
  void tellStory(int state, int statID, std::function<void()> goOn);
  void resumeGuide();
  void introduce(int hero);

  Ref<Scenery> scenery_;
  Ref<Node> effect_;
  int effectKind_ = 0;

  bool mainSceneAnimation_ = true;  // the windows are still coming in
  std::vector<int> funcGuideIds_;   // wait until that is over
  bool isIntroducing_ = false;      // a first hero is on the way

  Ref<Object> stay_;
  Timer quiet_;
  bool hasBeenLeft_ = false;
  std::vector<WindowManager::Entry> windowHistory_;  // what was open then
  Value restoreParams_;                              // what the last fight wanted to have back
};

// What a feature does each time that the player comes home. Registered in the feature's own .cpp.
struct WhenHome {
  // First greetings, then the story or the offers of the day. News comes once the earlier windows
  // are open again, and adventures after it. What can wait comes in a quiet moment: whenever no
  // window has been open for a while.
  enum Order { Greeting, Story, News, Adventures, Quiet } order;
  std::function<void()> action;
};

}  // namespace vyn
