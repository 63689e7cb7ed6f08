#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/core/object.h"

namespace engine {

// Brings files from web servers to the disk. A broken download resumes where it stopped, as long as
// each attempt gets further; reading and writing never hold up a frame.
class FileDownloader {
 public:
  enum Result { RESULT_SUCCESS = 0, RESULT_FAILED = 1 };

  struct File {
    std::string url;
    std::string destination;  // a full path; its folder must be there
    // The download is written after this many bytes of the destination, which stay: this joins
    // several volumes to one archive.
    int64_t offset = 0;
    double patience = 10;  // seconds without a single byte
  };
  // Bytes of this download, counted from 0 whatever the offset. Comes at least once before success.
  using Progress = std::function<void(int64_t received, int64_t expected, double bytesPerSecond)>;
  // `detail` is the server's status (404), or below 100 the kind of failure: 7 no connection, 23
  // the disk, 28 a time-out. With `restartFromZero` the destination lacks the bytes before the
  // offset and has to be downloaded from the start.
  using Done = std::function<void(int code, int detail, bool restartFromZero)>;

  virtual ~FileDownloader() = default;
  // Both callbacks run on the game's thread, never inside download(), and neither once the owner is
  // gone.
  virtual void download(File file, Object& owner, Progress onProgress, Done onDone) = 0;
};

// The downloader of this run; a test puts its own in its place.
FileDownloader& fileDownloader();
void setFileDownloader(std::unique_ptr<FileDownloader> other);

}  // namespace engine
