#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// A file that is written piece by piece, on another thread than the game's. When a function returns
// false, errno says why.
class GrowingFile {
 public:
  GrowingFile() = default;
  GrowingFile(const GrowingFile&) = delete;
  GrowingFile& operator=(const GrowingFile&) = delete;
  ~GrowingFile();

  // Keeps what is there.
  bool open(const std::string& path);
  bool isOpen() const { return file_ >= 0; }
  int64_t size() const;
  // Drops everything after `size` bytes; writing continues there.
  bool truncate(int64_t size);
  bool write(std::string_view bytes);
  // Returns when everything is on the disk.
  bool finish();

 private:
  int file_ = -1;
};

}  // namespace engine
