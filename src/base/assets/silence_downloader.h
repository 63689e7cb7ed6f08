#pragma once

#include <string>
#include <vector>

#include "base/assets/version_files.h"

namespace vyn {

// Fetches in the background what the player will see later, one file at a time. It gives way to
// battles, mini-games and to every file that somebody waits for.
class SilenceDownloader : public Object {
 public:
  static SilenceDownloader& get();

  // Starts in 10 seconds. Further calls in the same run do nothing.
  void delaySilenceDownload();
  void silenceDownload();
  bool isFinished() const { return isFinished_; }

 private:
  void fetchNext();
  void handled();
  void waitAtGate();
  void finish();

  bool hasStarted_ = false, isFinished_ = false;
  std::vector<std::string> paths_;  // the most important ones first
  size_t next_ = 0;
  int unsaved_ = 0;
};

}  // namespace vyn
