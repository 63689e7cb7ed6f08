#pragma once

#include <string>

#include "base/windows/base_scene.h"
#include "game/start/startup_view.h"

namespace vyn {

// From the cover to the player's home: opens the records of this device, lets the player log in,
// and leads on as the server's reply says. New players see the opening story first.
class LoadingScene : public BaseScene {
 public:
  void onEnter() override;
  void onEnterTransitionFinish() override;
  bool holdsPlayer() const override { return true; }

  // The login without an account of the phone.
  void showLoginWindow();
  // On Android: with the account that the phone already knows.
  void directlyLogin();

 private:
  void openRecords();
  static void setupModels();
  void showLoginSdkWindow();
  void openLoginWindow(bool isSDKLogin, const std::string& sid);

  void login(const Value& choice);
  void loggedIn(const Value& choice, const Value& reply);
  void loginFailed(const Value& reply);
  static void selectServer(int regionID);
  static void updateMeta(const std::string& sid, const Value& region);
  void showOpeningStory();
  static void fightOpeningBattle();
  static void goHome();

  Ref<StartupView> view_ = StartupView::takeOver();
  Value token_;  // of the phone's account
  bool isLoggingIn_ = false;
  Timer loginWatch_;
};

}  // namespace vyn
