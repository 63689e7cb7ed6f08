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
  struct Waiting {
    std::vector<std::string> files;
    float fontSize = 28;                     // of the percentage; 0 shows none
    std::function<void()> showStandIn = {};  // only when something has to be fetched
    std::function<void()> show;
  };
  // Shows it once the files are there: at once when nothing is missing, never when the node is gone
  // by then.
  void await(Node& self, Waiting waiting);
  // For those whose files others fetch: the label that setPercent() writes on.
  void showPercentage(Node& self, float fontSize, Point middle, Color outline = {136, 15, 0});
  void hidePercentage();

 private:
  Ref<Label> label_;  // while files are missing
};

}  // namespace vyn
