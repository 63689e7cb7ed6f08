#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/vyn.h"
#include "engine/label.h"

namespace vyn {

// Brings files to the device that the game may use but that are still on the server. Whoever can do
// so registers here; until then every file is taken to be there.
class FileFetcher {
 public:
  virtual ~FileFetcher() = default;
  virtual bool isMissing(const std::string& path) const = 0;
  // `percent` runs up to 100; `ready` is called once, when all are there.
  virtual void fetch(const std::vector<std::string>& paths, std::function<void(int)> percent,
                     std::function<void()> ready) = 0;
};
void setFileFetcher(std::unique_ptr<FileFetcher> fetcher);

// What a node also is that stands in for something whose files are still on their way. It shows in
// its middle how much of them has arrived.
class PendingPicture {
 public:
  void setPercent(int percent);

 protected:
  ~PendingPicture() = default;
  // Those that still have to be fetched.
  static std::vector<std::string> missing(const std::vector<std::string>& paths);
  // Fetches them, and calls `show` unless the node is gone by then. A font size of 0 shows no
  // percentage.
  void await(Node& self, const std::vector<std::string>& paths, float fontSize,
             std::function<void()> show);

 private:
  Ref<Label> label_;  // while files are missing
};

}  // namespace vyn
