#pragma once

#include "base/assets/asset_download.h"
#include "base/program.h"
#include "engine/device/lazy_files.h"
#include "tests/fakes/fake_network.h"
#include "tests/fakes/frames.h"

namespace vyn {

// Files of the game that are still on the server. They arrive after `downloads->delay` seconds.
class MissingFiles {
 public:
  MissingFiles() {
    auto made = std::make_unique<FakeDownloader>();
    downloads = made.get();
    setFileDownloader(std::move(made));
    program().resDownloadUrl = "http://files/";
    lazyFileManager().init();
  }

  // Also again, for a file that has arrived.
  void add(const std::string& path, const std::string& text = "text") {
    const std::string full = "res/web/" + path;
    lazyFileManager().setStringForKeyNoFlush(
        lazyFileKey(full), toJson({{"path", full}, {"md5", md5(text)}, {"size", text.size()}}));
    downloads->files[urlOf(path, text)] = text;
  }
  // The server has something else under the file's name.
  void corrupt(const std::string& path, const std::string& text = "text") {
    downloads->files[urlOf(path, text)] = "spoilt";
  }
  // What is on the device by now.
  static std::optional<std::string> arrived(const std::string& path) {
    return files().read(versionUpdatePath() + "res/web/" + path);
  }
  // Names of the files that were asked for since the last time.
  std::vector<std::string> asked() const {
    std::vector<std::string> names;
    for (const FileDownloader::File& file : std::exchange(downloads->asked, {})) {
      names.push_back(file.url.substr(13, file.url.rfind('.') - 13));
    }
    return names;
  }
  static bool arriveAll() {
    return playUntil([] { return !AssetDownload::get().downloadIsBusy(); }, {}, 0.05);
  }

  FakeDownloader* downloads;

 private:
  static std::string urlOf(const std::string& path, const std::string& text) {
    return "http://files/" + path.substr(path.rfind('/') + 1) + "." + md5(text);
  }
};

}  // namespace vyn
