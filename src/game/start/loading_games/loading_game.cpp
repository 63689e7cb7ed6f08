#include "game/start/loading_games/loading_game.h"

#include "base/console.h"
#include "base/tables/translation.h"
#include "base/text/format.h"
#include "base/windows/base_scene.h"
#include "engine/core/singleton.h"
#include "engine/scene/sprite.h"
#include "game/start/loading_games/bridge_game.h"
#include "game/start/loading_games/hero_cards.h"

namespace vyn {
namespace {

constexpr int aboveTheGame = 200;

std::string megabytes(int64_t bytes) {
  return format("%.1fM", static_cast<double>(bytes) / 1024 / 1024);
}

}  // namespace

LoadingGame::LoadingGame()
    : bar_(make<Gauge>("images/loading_games/loading_bar.png")), message_(make<Label>()) {
  setName("loading_game");
  setContentSize(stageSize());

  Ref<Sprite> strip = make<Sprite>("images/loading_games/bottom_back1.png");
  strip->setSlice(20, 0, 20, 0);
  strip->setContentSize({contentSize().width, 70});
  Ref<Sprite> groove = make<Sprite>("images/loading_games/loading_bar_back.png");
  groove->setSlice(15, 0, 15, 0);
  groove->setContentSize(bar_->contentSize());
  groove->setAnchor(0, 0.5f);
  groove->setPosition(50, 30);
  groove->addChild(bar_);
  strip->addChild(groove);
  message_->setAnchor(0, 0.5f);
  message_->setPosition(1020, 30);
  message_->setShadow();
  message_->setShrinkWidth(240);
  strip->addChild(message_);
  addChild(strip, aboveTheGame);
  setProgress(0);
}

void LoadingGame::setProgress(double ratio) { bar_->setPercent(static_cast<float>(ratio * 100)); }

void LoadingGame::setDownloadProgressMessage(int64_t done, int64_t total) {
  message_->setText(tr("DOWNLOAD_PROGRESS_GAME", megabytes(done), megabytes(total)));
}

void LoadingGame::setUnzipProgressMessage() { message_->setText(tr("UNZIP_PROGRESS_GAME")); }

void LoadingGame::downLoadCompleted() {
  setProgress(1);
  removeFromParent();
}

int& loadingGameType() {
  struct Type {
    int number = 0;
  };
  return singleton<Type>().number;
}

Ref<LoadingGame> makeLoadingGame(int type) {
  switch (type) {
    case 0:
      return nullptr;
    case 1:
      return make<BridgeGame>();
    case 2:
      return make<HeroCards>();
    default:
      console("error: game type does not exist");
      return nullptr;
  }
}

}  // namespace vyn
