#include "tests/support/process_copy.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <thread>

namespace vyn {

bool outwaitOtherThreads() {
  const auto isAlone = [] {
    return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}) == 1;
  };
  for (int waited = 0; !isAlone() && waited < 60'000; ++waited) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return isAlone();
}

std::string inCopyOfProcess(const std::function<std::string()>& work) {
  // A copy has only this thread, and would wait for ever for a lock that another one holds just
  // now.
  if (!outwaitOtherThreads()) return "work in the background doesn't end\n";
  int ends[2];
  std::fflush(nullptr);
  const pid_t child = pipe(ends) == 0 ? fork() : -1;
  if (child < 0) return "the process can't be copied\n";
  if (child == 0) {
    constexpr rlim_t seconds = 60;  // of its own work, however busy the machine is
    const rlimit limit{seconds, seconds + 1};
    setrlimit(RLIMIT_CPU, &limit);
    std::string report;
    try {
      report = work();
    } catch (const std::exception& error) {
      report = error.what() + std::string("\n");
    }
    _exit(write(ends[1], report.data(), report.size()) < 0);
  }
  close(ends[1]);
  std::string report;
  char piece[4096];
  for (ssize_t size; (size = read(ends[0], piece, sizeof piece)) > 0;) report.append(piece, size);
  close(ends[0]);
  int status = 0;
  waitpid(child, &status, 0);
  if (status == 0) return report;
  if (!WIFSIGNALED(status)) return "the game ended\n";
  return WTERMSIG(status) == SIGXCPU
             ? "the game hangs\n"
             : "the game crashed: " + std::string(strsignal(WTERMSIG(status))) + "\n";
}

}  // namespace vyn
