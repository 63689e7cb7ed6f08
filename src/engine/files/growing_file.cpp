#include "engine/files/growing_file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

GrowingFile::~GrowingFile() {
  if (file_ >= 0) ::close(file_);
}

bool GrowingFile::open(const std::string& path) {
  file_ = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644);
  return file_ >= 0;
}

int64_t GrowingFile::size() const {
  struct stat facts {};
  return ::fstat(file_, &facts) == 0 ? static_cast<int64_t>(facts.st_size) : 0;
}

bool GrowingFile::truncate(int64_t size) {
  return ::ftruncate(file_, size) == 0 && ::lseek(file_, size, SEEK_SET) == size;
}

bool GrowingFile::write(std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t written = ::write(file_, bytes.data(), bytes.size());
    if (written <= 0) return false;
    bytes.remove_prefix(static_cast<size_t>(written));
  }
  return true;
}

bool GrowingFile::finish() { return ::fsync(file_) == 0; }

}  // namespace engine
