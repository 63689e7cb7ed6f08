#include "tests/fakes/disk.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <csignal>

namespace engine {

Disk& disk() {
  static Disk disk;
  return disk;
}

namespace {

bool isFile(int file) {
  struct stat facts {};
  return ::fstat(file, &facts) == 0 && S_ISREG(facts.st_mode);
}

bool killsNow() { return disk().changesUntilKill-- == 0; }

void kill() { ::kill(::getpid(), SIGKILL); }

}  // namespace
}  // namespace engine

// These replace the system's functions, for the libraries too.

extern "C" ssize_t write(int file, const void* bytes, size_t count) {
  using namespace engine;
  if (!isFile(file)) return ::syscall(SYS_write, file, bytes, count);
  if (killsNow()) {
    ::syscall(SYS_write, file, bytes, count / 2);
    kill();
  }
  const auto fits =
      static_cast<size_t>(std::min<int64_t>(disk().room, static_cast<int64_t>(count)));
  if (fits == 0 && count > 0) {
    errno = ENOSPC;
    return -1;
  }
  disk().room -= static_cast<int64_t>(fits);
  return ::syscall(SYS_write, file, bytes, fits);
}

extern "C" int rename(const char* from, const char* to) noexcept {
  if (engine::killsNow()) engine::kill();
  return static_cast<int>(::syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}

extern "C" int remove(const char* path) noexcept {
  if (engine::killsNow()) engine::kill();
  const int result = ::unlink(path);
  return result != 0 && errno == EISDIR ? ::rmdir(path) : result;
}

extern "C" int ftruncate(int file, off_t size) noexcept {
  if (engine::killsNow()) engine::kill();
  return static_cast<int>(::syscall(SYS_ftruncate, file, size));
}

// No test pulls the plug, so none has to wait for the disk.
extern "C" int fsync(int) { return 0; }
extern "C" int fdatasync(int) { return 0; }
