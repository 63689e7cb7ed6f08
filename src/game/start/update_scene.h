#pragma once

#include <functional>
#include <string>

#include "base/assets/version_files.h"
#include "base/windows/base_scene.h"
#include "game/start/pack_update.h"
#include "game/start/startup_view.h"

namespace vyn {

// Where this build finds its servers. The program's main may say others.
struct CentreAddresses {
  std::string first = "http://127.0.0.1:9000/center/v1";
  std::string retry = first;
  std::string webAPI = first;  // when the centre names none
  std::string website = "https://lanternreach.example";
};
CentreAddresses& centreAddresses();

// The first scene. It asks the centre for the game's servers and those for the newest version.
// Then it sends the player to the store, brings the game's files up to date, or starts the game.
class UpdateScene : public BaseScene {
 public:
  static void run();
  UpdateScene();

  void onEnterTransitionFinish() override;
  void onExitTransitionDidStart() override;

 private:
  using Reply = std::function<void(const Value& reply, bool ok)>;

  void requestServerUrl(const std::string& url);
  void checkUpdate();
  void checkVersion();
  void applyVersionReply(const Value& reply);
  void decide(const Value& reply);
  void askForStore();
  void update(const Value& packs);
  void startGame();
  void webRequest(const std::string& url, const Value& params, Reply done);
  // What the player can try again.
  void retry(std::string_view reason, std::function<void()> again);

  Ref<StartupView> view_ = make<StartupView>();
  Ref<VersionFiles> files_ = make<VersionFiles>();
  Ref<PackUpdate> packUpdate_ = make<PackUpdate>(*view_);
  Value packageInfos_;
};

}  // namespace vyn
