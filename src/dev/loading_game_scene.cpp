#include "base/windows/base_scene.h"
#include "base/windows/scenes.h"
#include "game/start/loading_games/loading_game.h"
#include "game/start/startup_view.h"

namespace vyn {

// Plays the loading game of the param `type` while a simulated update arrives. After a minute the
// player is back where he was.
class LoadingGameScene : public BaseScene {
 public:
  explicit LoadingGameScene(const Value& params) : game_(makeLoadingGame(params["type"].toInt(1))) {
    const Ref<Node> start = make<StartupView>();
    start->addChild(game_);
    addChild(start);
    game_->play();
    game_->setDownloadProgressMessage(0, size);
    eachFrame([this](double elapsed) { passTime(elapsed); });
  }

 private:
  void passTime(double elapsed) {
    constexpr double downloading = 45, unzipping = 15;
    time_ += elapsed;
    if (time_ < downloading) {
      game_->setProgress(time_ / downloading);
      const double done = static_cast<double>(size) * time_ / downloading;
      game_->setDownloadProgressMessage(static_cast<int64_t>(done), size);
    } else if (time_ < downloading + unzipping) {
      game_->setProgress((time_ - downloading) / unzipping);
      game_->setUnzipProgressMessage();
    } else if (!std::exchange(isOver_, true)) {
      game_->beforeDownLoadCompleted();
      game_->downLoadCompleted();
      director().popScene();
    }
  }

  static constexpr int64_t size = 180'000'000;
  Ref<LoadingGame> game_;
  double time_ = 0;
  bool isOver_ = false;
};
SCENE(LoadingGameScene)

}  // namespace vyn
