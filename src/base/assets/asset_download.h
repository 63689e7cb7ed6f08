#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/assets/version_files.h"

namespace vyn {

inline constexpr std::string_view webFolder = "res/web/";

// Downloads the files of what the player is about to see. Many of the game's files come neither
// with the app nor with an update, but one by one when they are first needed. The latest request is
// served first, and a failed download is retried until it succeeds, or until the server has refused
// it a few times.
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
  // Shows a small loading sign in the middle of the node until then. `ready` isn't called once the
  // node is gone.
  void downloadResNoBlock(const std::vector<std::string>& paths, Node& parent, Ready ready);

  // While any file is on its way.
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
  // `md5` is that of the downloaded file; nothing when the download failed for the reason `detail`.
  void finished(const std::string& path, int detail, const std::optional<std::string>& md5);
  // Nobody has to wait for it any more.
  void settle(const std::string& path);
  static void showPercent(const Request& request);

  std::map<std::string, Pending> pending_;
  std::map<std::string, int> failures_;  // by path, since the last success
  std::vector<std::string> waiting_;     // the last one is fetched next
  int running_ = 0;
};

}  // namespace vyn
