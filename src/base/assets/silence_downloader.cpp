#include "base/assets/silence_downloader.h"

#include <algorithm>

#include "base/assets/asset_download.h"
#include "base/assets/silence_priority.h"
#include "base/console.h"
#include "base/windows/window_manager.h"
#include "engine/core/background.h"
#include "engine/core/singleton.h"
#include "engine/device/lazy_files.h"
#include "engine/files/files.h"

namespace vyn {
namespace {

constexpr int filesBetweenSaves = 25;

// Works beside the game's thread: version lists are long. The values in it never leave it.
std::vector<std::string> silentList(const std::string& versionList,
                                    const SilencePriorityTable& table) {
  std::vector<std::pair<double, std::string>> files;
  const Value list = parseJson(versionList).value_or(Value());
  eachVersionEntry(list, [&](const Value& entry) {
    const bool isOptional = entry["force"].isNumber() && entry["force"].number() == 0;
    if (!isOptional || entry["size"].number() == 0) return;
    std::string path = entry["path"].text();
    if (!path.starts_with(webFolder) || !staysInside(path)) return;
    const double priority = table.priority(path);
    files.emplace_back(priority > 0 ? priority : priorityOfKind(path), std::move(path));
  });
  std::ranges::stable_sort(files, [](const auto& a, const auto& b) { return a.first > b.first; });
  std::vector<std::string> paths;
  for (auto& [priority, path] : files) paths.push_back(path.substr(webFolder.size()));
  return paths;
}

bool playerIsBusy() {
  constexpr std::string_view scenes[] = {"BattleCreate", "BattleScene", "BattleCreateReport",
                                         "FlappyBirdScene"};
  constexpr std::string_view windows[] = {"gold_catch", "gold_main", "flappy_bird_main"};
  const std::string scene = director().runningSceneName();
  return AssetDownload::get().downloadIsBusy() ||
         std::find(std::begin(scenes), std::end(scenes), scene) != std::end(scenes) ||
         std::any_of(std::begin(windows), std::end(windows),
                     [](std::string_view name) { return WindowManager::get().isWindowOpen(name); });
}

}  // namespace

SilenceDownloader& SilenceDownloader::get() { return singleton<SilenceDownloader>(); }

void SilenceDownloader::delaySilenceDownload() {
  if (hasStarted_) return;
  scheduler().once(10, *this, [this] { silenceDownload(); }).continueInBackground();
}

void SilenceDownloader::silenceDownload() {
  if (hasStarted_) return;
  hasStarted_ = true;
  console("================== START SILENCE DOWNLOAD ==================");
  auto table = std::make_shared<const SilencePriorityTable>();
  inBackground(
      *this,
      [table, path = installedVersionList()] {
        return silentList(files().read(path).value_or("[]"), *table);
      },
      [this](std::vector<std::string> paths) {
        paths_ = std::move(paths);
        fetchNext();
      });
}

// Files that are here already take no time, so they are passed in one go.
void SilenceDownloader::fetchNext() {
  AssetDownload& assets = AssetDownload::get();
  while (next_ < paths_.size()) {
    const std::string& path = paths_[next_++];
    if (!assets.isFileExist(path)) return assets.downloadFiles({path}, [this] { handled(); });
  }
  finish();
}

void SilenceDownloader::handled() {
  if (++unsaved_ == filesBetweenSaves) {
    unsaved_ = 0;
    lazyFileManager().tryFlush();
  }
  waitAtGate();
}

void SilenceDownloader::waitAtGate() {
  if (!playerIsBusy()) return fetchNext();
  scheduler().once(0.5, *this, [this] { waitAtGate(); }).continueInBackground();
}

void SilenceDownloader::finish() {
  isFinished_ = true;
  console("TOTAL DOWNLOAD:" + std::to_string(paths_.size()));
  console("================== FINISH SILENCE DOWNLOAD ==================");
  lazyFileManager().tryFlush();
}

}  // namespace vyn
