#include "game/start/pack_update.h"

#include <algorithm>
#include <filesystem>

#include "base/assets/version_files.h"
#include "base/console.h"
#include "base/tables/translation.h"
#include "base/text/format.h"
#include "base/version.h"
#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/device/bridge.h"
#include "engine/device/host.h"
#include "engine/device/user_defaults.h"
#include "engine/files/files.h"
#include "engine/files/property_list.h"
#include "engine/files/unzip.h"
#include "engine/network/download.h"

namespace vyn {
namespace {

std::string progressFile() { return versionUpdatePath() + ".download_infos"; }

// The version of a pack becomes the name of a file.
bool isVersion(const std::string& text) {
  const Version version(text);
  return text == format("%d.%d.%d", version.main, version.mid, version.sub);
}

std::string archiveOf(const ResourcePack& pack) {
  return versionUpdatePath() + pack.version + ".zip";
}

std::string percent(int64_t done, int64_t total) {
  return format("%6.2f%%",
                total > 0 ? 100.0 * static_cast<double>(done) / static_cast<double>(total) : 100.0);
}

double share(int64_t done, int64_t total) {
  return total > 0 ? static_cast<double>(done) / static_cast<double>(total) : 1;
}

std::string failure(std::string_view key, int code, int detail) {
  return format("%s (%d, %d)", tr(key), code, detail);
}

}  // namespace

std::optional<ResourcePack> ResourcePack::from(const Value& named) {
  ResourcePack pack{named["version"].text(), named["md5"].text(), named["resource"].text(),
                    named["size"].integer(), named["volume"].toInt()};
  const bool isWhole =
      isVersion(pack.version) && !pack.md5.empty() && !pack.resource.empty() && pack.volumes > 0;
  return isWhole ? std::optional(pack) : std::nullopt;
}

PackUpdate::PackUpdate(StartupView& view) : view_(view) {}

void PackUpdate::unzipObb(std::function<void()> next) {
  const std::string path = bridge().call("getAPKExpansionFile").value_or("").text();
  console("Start unzip obb file: " + path);
  std::string md5;
  if (files().exists("obbinfos.xml")) md5 = readPropertyList("obbinfos.xml")["obbmd5"].text();
  if (path.empty() || md5.empty()) return next();

  auto unzip = [this, path, next] {
    view_.setMessage(tr("UNZIP_RESOURCE"), true);
    host().keepScreenOn(true);
    const auto total = static_cast<int64_t>(std::filesystem::file_size(path));
    unzipped_ = 0;
    UnzipUtils::unzipFile(
        path, versionUpdatePath(), *this,
        [this, total](int64_t bytes) { showUnzipped(bytes, total); },
        [this, next](int code, int) {
          host().keepScreenOn(false);
          if (code == UnzipUtils::RESULT_SUCCESS) {
            userDefaults().setText(USER_DEFAULTS_VERSION_KEY, host().getVersionName());
            view_.setVersion(version());
          }
          next();
        });
  };
  inBackground(
      *this, [path] { return md5OfFile(path); },
      [md5, unzip, next](const std::optional<std::string>& found) {
        if (found == md5) return unzip();
        next();
      });
}

void PackUpdate::update(std::vector<ResourcePack> packs, std::function<bool()> unpacked,
                        std::function<void()> done) {
  packs_ = std::move(packs);
  unpacked_ = std::move(unpacked);
  done_ = std::move(done);
  if (packs_.empty()) return done_();
  loadProgress();
  cleanUp();
  start();
}

void PackUpdate::start() {
  beginGame();
  showDownloaded();
  download(0);
}

// A loading game that fails to start must not stop the update, which may bring its repair.
void PackUpdate::beginGame() {
  if (game_ || totalSize() <= minSizeForGame) return;
  fenced("beginning a loading game", [this] {
    Ref<LoadingGame> game = makeLoadingGame(loadingGameType());
    if (!game) return;
    game->play();
    view_.addChild(game);
    game_ = game;
  });
}

void PackUpdate::endGame() {
  game_->setProgress(1);
  game_->beforeDownLoadCompleted();
  view_.ask({.text = tr("DOWNLOAD_COMPLETED"), .yes = tr("CONFIRM"), .answer = [this](bool) {
               std::exchange(game_, nullptr)->downLoadCompleted();
               done_();
             }});
}

void PackUpdate::download(size_t number) {
  if (number == packs_.size()) {
    unzipped_ = 0;
    view_.setMessage(tr("UNZIP_RESOURCE"), true);
    return unpack(0);
  }
  console("Start downloading resource of version " + packs_[number].version);
  view_.setMessage(tr("DOWNLOADING_RESOURCE"));
  downloadVolume(number);
}

void PackUpdate::downloadVolume(size_t number) {
  const ResourcePack& pack = packs_[number];
  if (pack.finishedVolumes >= pack.volumes) {
    if (pack.finishedSize == pack.size) return check(number);
    return retryDownload(number, FileDownloader::RESULT_FAILED, 0, true);
  }
  const std::string url = format("%s.%03d", pack.resource, pack.finishedVolumes + 1);
  console("Start downloading resource " + url);
  host().keepScreenOn(true);
  fileDownloader().download(
      {.url = url, .destination = archiveOf(pack), .offset = pack.finishedSize}, *this,
      [this](int64_t received, int64_t, double bytesPerSecond) {
        showDownloaded(received, format("%.2fKB/S", bytesPerSecond / 1024));
      },
      [this, number](int code, int detail, bool fromZero) {
        host().keepScreenOn(false);
        if (code != FileDownloader::RESULT_SUCCESS) {
          return retryDownload(number, code, detail, fromZero);
        }
        ResourcePack& pack = packs_[number];
        ++pack.finishedVolumes;
        pack.finishedSize = static_cast<int64_t>(std::filesystem::file_size(archiveOf(pack)));
        saveProgress();
        showDownloaded();
        downloadVolume(number);
      });
}

// Also for a pack that was complete before: the game may have been closed right before its check.
void PackUpdate::check(size_t number) {
  inBackground(
      *this, [archive = archiveOf(packs_[number])] { return md5OfFile(archive); },
      [this, number](const std::optional<std::string>& md5) {
        if (md5 == packs_[number].md5) return download(number + 1);
        retryDownload(number, FileDownloader::RESULT_SUCCESS, 0, true);
      });
}

void PackUpdate::retryDownload(size_t number, int code, int detail, bool fromZero) {
  view_.ask({.text = failure("FAILED_DOWNLOAD", code, detail),
             .yes = tr("RETRY"),
             .answer = [this, number, fromZero](bool) {
               if (fromZero) forget(packs_[number]);
               showDownloaded();
               download(number);
             }});
}

void PackUpdate::unpack(size_t number) {
  if (number == packs_.size()) return complete();
  host().keepScreenOn(true);
  const int64_t total = totalSize();
  UnzipUtils::unzipFile(
      archiveOf(packs_[number]), versionUpdatePath(), *this,
      [this, total](int64_t bytes) { showUnzipped(bytes, total); },
      [this, number](int code, int detail) {
        host().keepScreenOn(false);
        if (code == UnzipUtils::RESULT_SUCCESS) return unpack(number + 1);
        retryUnpack(number, code, detail);
      });
}

void PackUpdate::retryUnpack(size_t number, int code, int detail) {
  view_.ask({.text = code == UnzipUtils::RESULT_NO_MEMORY ? tr("MEMORY_NOT_ENOUGH")
                                                          : failure("FAILED_UNZIP", code, detail),
             .yes = tr("RETRY_DOWNLOAD"),
             .answer = [this, number](bool) {
               forget(packs_[number]);
               start();
             }});
}

void PackUpdate::complete() {
  if (!unpacked_()) {
    return view_.ask({.text = tr("MEMORY_NOT_ENOUGH"), .yes = tr("RETRY"), .answer = [this](bool) {
                        complete();
                      }});
  }
  userDefaults().setText(USER_DEFAULTS_VERSION_KEY, packs_.back().version);
  view_.setVersion(version());
  packs_.clear();
  saveProgress();
  cleanUp();
  if (game_) return endGame();
  done_();
}

void PackUpdate::cleanUp() {
  for (const std::string& file : listFiles(versionUpdatePath())) {
    const bool isWanted = std::ranges::any_of(
        packs_, [&](const ResourcePack& pack) { return file == archiveOf(pack); });
    if (file.ends_with(".zip") && !isWanted) removeFile(file);
  }
}

// Packs are known by their MD5. What belongs to another version of one is of no use.
void PackUpdate::loadProgress() {
  const Value saved = parseJson(files().read(progressFile()).value_or("")).value_or(Value());
  for (ResourcePack& pack : packs_) {
    const Value& known = saved[pack.md5];
    if (known["version"] != Value(pack.version) || known["volumes"] != Value(pack.volumes) ||
        known["size"] != Value(pack.size)) {
      continue;
    }
    pack.finishedVolumes = known["finishedVolumes"].toInt();
    pack.finishedSize = known["finishedSize"].integer();
  }
}

void PackUpdate::saveProgress() const {
  Value saved = Value::record();
  for (const ResourcePack& pack : packs_) {
    saved.set(pack.md5, {{"version", pack.version},
                         {"volumes", pack.volumes},
                         {"size", pack.size},
                         {"finishedVolumes", pack.finishedVolumes},
                         {"finishedSize", pack.finishedSize}});
  }
  writeFile(progressFile(), toJson(saved));
}

void PackUpdate::forget(ResourcePack& pack) {
  removeFile(archiveOf(pack));
  pack.finishedVolumes = 0;
  pack.finishedSize = 0;
  saveProgress();
}

int64_t PackUpdate::totalSize() const {
  int64_t total = 0;
  for (const ResourcePack& pack : packs_) total += pack.size;
  return total;
}

void PackUpdate::showDownloaded(int64_t ofThisVolume, std::string_view speed) {
  int64_t done = ofThisVolume;
  for (const ResourcePack& pack : packs_) done += pack.finishedSize;
  if (game_) {
    game_->setProgress(share(done, totalSize()));
    return game_->setDownloadProgressMessage(done, totalSize());
  }
  view_.setProgress(share(done, totalSize()), tr("DOWNLOAD_PROGRESS", percent(done, totalSize())),
                    speed);
}

void PackUpdate::showUnzipped(int64_t bytes, int64_t total) {
  unzipped_ += bytes;
  if (game_) {
    game_->setProgress(share(unzipped_, total));
    return game_->setUnzipProgressMessage();
  }
  view_.setProgress(share(unzipped_, total), tr("UNZIP_PROGRESS", percent(unzipped_, total)));
}

}  // namespace vyn
