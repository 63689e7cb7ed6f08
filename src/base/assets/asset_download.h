#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/assets/file_job.h"
#include "base/assets/version_files.h"

namespace vyn {

// Fetches what the player is about to see. Many of the game's files come neither with the app nor
// with an update, but one by one when they are first needed. What is asked for last is fetched
// first, and a file that can't be had now is tried again until it is there. What the server doesn't
// have, the game soon does without.
//
// Paths are those by which the game finds its files: "images/avatars/10001001.png".
class AssetDownload : public Object {
 public:
  static AssetDownload& get();
  AssetDownload();

  using Percent = std::function<void(int percent)>;
  using Ready = std::function<void()>;

  bool isFileExist(std::string_view path) const;
  // Nothing is missing at all.
  bool isComplete() const;
  // The missing files that lie directly in a folder: "images/avatars".
  std::vector<std::string> missingIn(std::string_view folder) const;

  // `ready` is called once when all of them are there: at once when nothing is missing.
  void downloadFiles(const std::vector<std::string>& paths, Ready ready, Percent percent = {});
  // Shows a small sign in the middle of the node meanwhile. Ends silently with the node.
  void downloadResNoBlock(const std::vector<std::string>& paths, Node& parent, Ready ready);

  // While somebody waits for a file.
  bool downloadIsBusy() const { return !pending_.empty(); }

 private:
  struct Request {
    std::map<std::string, int64_t> missing;  // bytes received, by path
    int64_t finishedBytes = 0, totalBytes = 0;
    Ready ready;
    Percent percent;
  };
  struct Pending {
    VersionEntry file;
    std::vector<std::shared_ptr<Request>> requests;
    bool isRunning = false;
    Timer pause;  // after a failure
  };

  void putOnTop(const std::string& path);
  void startNext();
  void start(const std::string& path);
  void received(const std::string& path, int64_t bytes);
  void finished(const std::string& path, Fetched end);
  // Nobody has to wait for it any more.
  void settle(const std::string& path);
  static void showPercent(const Request& request);

  std::map<std::string, Pending> pending_;
  std::map<std::string, int> failures_;  // of those that never came
  std::vector<std::string> waiting_;     // the last one is fetched next
  int running_ = 0;
};

// The game's file that the index of lazy files has under this path ("res/web/images/a.png"), with
// its size and MD5. Nothing for a file that is on the device.
std::optional<VersionEntry> findLazyFile(const std::string& path);

// Makes one attempt to fetch it. Once it has arrived, the index forgets it.
void fetchLazyFile(const VersionEntry& file, Object& owner, BytesReceived progress, FetchEnd done);

// How long to wait before the next attempt: longer each time, up to half a minute.
double pauseAfter(int failures);

}  // namespace vyn
