#pragma once

#include <functional>

#include "base/vyn.h"
#include "engine/scene/label.h"
#include "engine/widgets/gauge.h"

namespace vyn {

// What passes the player's time while a large update arrives: a game to play, or heroes to meet. It
// covers the stage in place of the start's own bar, and shows the update's progress at its foot.
class LoadingGame : public Node {
 public:
  LoadingGame();
  virtual void play() = 0;

  void setProgress(double ratio);
  void setDownloadProgressMessage(int64_t done, int64_t total);  // in bytes
  void setUnzipProgressMessage();

  // Everything has been unpacked, and the player is told so.
  virtual void beforeDownLoadCompleted() {}
  // The player has confirmed that: the game leaves the screen.
  virtual void downLoadCompleted();

 private:
  Ref<Gauge> bar_;
  Ref<Label> message_;
};

// Which of them is played during a large update: 1 the bridge, 2 the hero cards, and 0 none. The
// program's main may say another.
int& loadingGameType();
inline constexpr int64_t minSizeForGame = 20 * 1024 * 1024;  // of an update, in bytes

// Empty for 0, and for a number that no game has.
Ref<LoadingGame> makeLoadingGame(int type);

}  // namespace vyn
