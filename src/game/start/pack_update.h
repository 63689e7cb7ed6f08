#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/start/loading_games/loading_game.h"
#include "game/start/startup_view.h"

namespace vyn {

// A part of the game's files, in volumes that make up one archive.
struct ResourcePack {
  std::string version;
  std::string md5;       // of the archive
  std::string resource;  // the address; each volume adds its number, ".001"
  int64_t size = 0;
  int volumes = 0;
  // What has arrived of it.
  int64_t finishedSize = 0;
  int finishedVolumes = 0;

  // Nothing when a server names something that can't be a pack.
  static std::optional<ResourcePack> from(const Value& named);
};

// Fetches packs, checks and unpacks them, and shows the progress in the view of the start. What has
// arrived is kept when the player closes the game: the next run goes on after the last volume.
class PackUpdate : public Object {
 public:
  explicit PackUpdate(StartupView& view);
  // `unpacked` takes the new files over and returns whether that worked; `done` comes last. Until
  // then every failure is shown, and the player lets it go on.
  void update(std::vector<ResourcePack> packs, std::function<bool()> unpacked,
              std::function<void()> done);
  // Deletes what is left of earlier updates.
  void cleanUp();
  // The archive that the store has brought along with the app, if there is one.
  void unzipObb(std::function<void()> next);

 private:
  void loadProgress();
  void saveProgress() const;
  void forget(ResourcePack& pack);

  void start();
  void beginGame();
  void download(size_t number);
  void downloadVolume(size_t number);
  void check(size_t number);
  void retryDownload(size_t number, int code, int detail, bool fromZero);
  void unpack(size_t number);
  void retryUnpack(size_t number, int code, int detail);
  void complete();
  void endGame();

  int64_t totalSize() const;
  void showDownloaded(int64_t ofThisVolume = 0, std::string_view speed = {});
  void showUnzipped(int64_t bytes, int64_t total);

  StartupView& view_;
  Ref<LoadingGame> game_;  // empty while the view shows the progress itself
  std::vector<ResourcePack> packs_;
  std::function<bool()> unpacked_;
  std::function<void()> done_;
  int64_t unzipped_ = 0;
};

}  // namespace vyn
