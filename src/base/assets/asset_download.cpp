#include "base/assets/asset_download.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "base/assets/asset_loader.h"
#include "base/console.h"
#include "base/program.h"
#include "base/text/format.h"
#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/device/lazy_files.h"
#include "engine/files/file_index.h"
#include "engine/files/files.h"
#include "engine/network/download.h"
#include "engine/network/http.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"

namespace vyn {
namespace {

constexpr int slots = 10, maxRefusals = 5;

std::string fullPath(std::string_view path) { return std::string(webFolder) + std::string(path); }

// Longer each time, up to half a minute.
double pauseAfter(int failures) { return std::min(30.0, std::exp2(failures - 1)); }

// What the index knows of a file; nothing for one that is on the device.
std::optional<VersionEntry> findMissing(const std::string& path) {
  const std::string text = lazyFileManager().getStringForKey(lazyFileKey(path));
  if (text.empty() || !staysInside(path)) return std::nullopt;
  const Value entry = parseJson(text).value_or(Value());
  return VersionEntry{.path = path,
                      .version = entry["version"].text(),
                      .md5 = entry["md5"].text(),
                      .size = entry["size"].integer()};
}

std::string placeOf(const VersionEntry& file) { return versionUpdatePath() + file.path; }
// Until it is whole and has its MD5.
std::string temporaryPlaceOf(const VersionEntry& file) { return placeOf(file) + ".asset_tmp"; }
std::string nameOf(const VersionEntry& file) { return file.path.substr(file.path.rfind('/') + 1); }

}  // namespace

AssetDownload& AssetDownload::get() { return singleton<AssetDownload>(); }

AssetDownload::AssetDownload() {
  scheduler().every(15, *this, [] { lazyFileManager().tryFlush(); }).continueInBackground();
}

bool AssetDownload::isFileExist(std::string_view path) const {
  return lazyFileManager().getStringForKey(lazyFileKey(fullPath(path))).empty();
}

bool AssetDownload::isComplete() const { return lazyFileManager().isEmpty(); }

std::vector<std::string> AssetDownload::missingIn(std::string_view folder) const {
  const std::string path = std::string(folder) + "/", key = lazyFileKey(fullPath(path));
  std::vector<std::string> files;
  for (const std::string& found : lazyFileManager().keys(key)) {
    const std::string name = found.substr(key.size());
    const bool liesDeeper = name.find("___") != std::string::npos;
    if (!liesDeeper) files.push_back(path + name);
  }
  return files;
}

void AssetDownload::downloadFiles(const std::vector<std::string>& paths, Ready ready,
                                  Percent percent) {
  auto request = std::make_shared<Request>();
  request->ready = std::move(ready);
  request->percent = std::move(percent);
  for (const std::string& path : paths) {
    std::optional<VersionEntry> file = findMissing(fullPath(path));
    if (!file || !request->missing.try_emplace(file->path).second) continue;
    request->totalBytes += file->size;
    Pending& pending = pending_[file->path];
    pending.file = *file;
    pending.requests.push_back(request);
    putOnTop(file->path);
  }
  if (request->missing.empty()) request->ready();
}

void AssetDownload::downloadResNoBlock(const std::vector<std::string>& paths, Node& parent,
                                       Ready ready) {
  if (std::ranges::all_of(paths, [&](auto& path) { return isFileExist(path); })) {
    return ready();
  }
  Ref<Node> sign = loadNodeFromJson("windows/others/loading/loading");
  sign->find("loading_sector")->run(forever(rotateBy(2, 360)));
  sign->setAnchor(0.5f, 0.5f);
  sign->setPosition(parent.contentSize().width / 2, parent.contentSize().height / 2);
  parent.addChild(sign);
  Weak<Node> shown(sign);
  auto showPercent = [shown](int percent) {
    if (shown) shown->find("loading_text").as<Label>()->setText(std::to_string(percent) + "%");
  };
  downloadFiles(
      paths,
      [shown, ready = std::move(ready)] {
        if (!shown) return;
        shown->removeFromParent();
        ready();
      },
      showPercent);
}

// One that is being fetched stays as it is. One that pauses after a failure is retried at once,
// since there is a new caller.
void AssetDownload::putOnTop(const std::string& path) {
  Pending& pending = pending_.at(path);
  if (pending.isRunning) return;
  pending.pause.cancel();
  std::erase(waiting_, path);
  waiting_.push_back(path);
  startNext();
}

void AssetDownload::startNext() {
  while (running_ < slots && !waiting_.empty()) {
    const std::string path = waiting_.back();
    waiting_.pop_back();
    start(path);
  }
}

void AssetDownload::start(const std::string& path) {
  Pending& pending = pending_.at(path);
  pending.isRunning = true;
  ++running_;
  const VersionEntry& file = pending.file;
  const std::string destination = temporaryPlaceOf(file);
  makeFolder(destination.substr(0, destination.rfind('/')));
  fileDownloader().download(
      {.url = program().resDownloadUrl + urlEncode(nameOf(file)) + "." + file.md5,
       .destination = destination},
      *this, [this, path](int64_t bytes, int64_t, double) { received(path, bytes); },
      [this, path, destination](int code, int detail, bool) {
        if (code != FileDownloader::RESULT_SUCCESS) return finished(path, detail, {});
        inBackground(
            *this, [destination] { return md5OfFile(destination); },
            [this, path](const auto& md5) { finished(path, 0, md5); });
      });
}

void AssetDownload::received(const std::string& path, int64_t bytes) {
  const auto requests = pending_.at(path).requests;
  for (const auto& request : requests) {
    request->missing[path] = bytes;
    showPercent(*request);
  }
}

void AssetDownload::finished(const std::string& path, int detail,
                             const std::optional<std::string>& md5) {
  --running_;
  Pending& pending = pending_.at(path);
  const VersionEntry& file = pending.file;
  const std::string arrived = temporaryPlaceOf(file);
  if (md5 == file.md5 && std::rename(arrived.c_str(), placeOf(file).c_str()) == 0) {
    fileIndex().renew(path.substr(webFolder.size()));
    lazyFileManager().deleteValueForKeyNoFlush(lazyFileKey(path));
    failures_.erase(path);
    return settle(path);
  }
  removeFile(arrived);
  console(format("%s\nFAILED DOWNLOAD ERROR_CODE:%d\n%s\n%s", nameOf(file), detail,
                 md5.value_or(""), file.md5));
  const int failures = ++failures_[path];
  // A complete file that couldn't be saved here is still worth a retry.
  const bool isUnknownThere = (md5 && md5 != file.md5) || detail / 100 == 4;
  if (isUnknownThere && failures >= maxRefusals) {
    reportError("the server doesn't have " + path);
    return settle(path);
  }
  pending.isRunning = false;
  pending.pause = scheduler().once(pauseAfter(failures), *this, [this, path] { putOnTop(path); });
  pending.pause.continueInBackground();
  received(path, 0);
  startNext();
}

void AssetDownload::settle(const std::string& path) {
  const auto done = pending_.extract(path);
  startNext();
  for (const auto& request : done.mapped().requests) {
    request->finishedBytes += done.mapped().file.size;
    request->missing.erase(path);
    showPercent(*request);
    if (request->missing.empty()) fenced("a callback that waited for files", request->ready);
  }
}

void AssetDownload::showPercent(const Request& request) {
  if (!request.percent) return;
  int64_t bytes = request.finishedBytes;
  for (const auto& [path, received] : request.missing) bytes += received;
  const int64_t total = std::max<int64_t>(request.totalBytes, 1);
  const int64_t percent = std::min<int64_t>((bytes * 100 + total - 1) / total, 100);
  fenced("the progress of a download", [&] { request.percent(static_cast<int>(percent)); });
}

}  // namespace vyn
