#include "engine/device/notifications.h"

#include <fcntl.h>
#include <unistd.h>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <filesystem>
#if __has_include(<execinfo.h>)
#include <execinfo.h>
#endif

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/core/time.h"
#include "engine/device/host.h"
#include "engine/files/files.h"

namespace engine {
namespace {

// A new report; once it has been passed on, it is renamed to a dump, which waits to be uploaded.
constexpr std::string_view freshEnding = ".crash", toldEnding = ".dmp";

}  // namespace

EngineNotificationCenter& EngineNotificationCenter::get() {
  return singleton<EngineNotificationCenter>();
}

EngineNotificationCenter::~EngineNotificationCenter() { onError(nullptr); }

void EngineNotificationCenter::setHandler(Handler handler) {
  handler_ = std::move(handler);
  onError([this](const std::string& sentence, const std::string& trail) {
    notify(EngineNotificationType::ERROR_REPORT, {{"traceback", sentence + "\n" + trail}});
  });
  scheduler().once(0, *nextFrame_, [this] { reportOldCrashes(); });
}

void EngineNotificationCenter::notify(int type, const Value& info) {
  if (handler_) fenced("an engine notification", [&] { handler_(type, info); });
}

void EngineNotificationCenter::reportOldCrashes() {
  for (const std::string& report : listFiles(host().supportFolder())) {
    if (!report.ends_with(freshEnding)) continue;
    std::string dump =
        report.substr(0, report.size() - freshEnding.size()) + std::string(toldEnding);
    std::error_code error;
    std::filesystem::rename(report, dump, error);
    if (error) continue;
    notify(EngineNotificationType::CRASH,
           {{"traceback", files().read(dump).value_or("")}, {"dump_file", dump}});
  }
}

namespace {

char reportPath[4096];

// Only calls that are safe in a signal handler: no allocation, no locks.
void writeReport(int signal) {
  int file = ::open(reportPath, O_WRONLY | O_CREAT | O_TRUNC, 0644);
  if (file < 0) return;
  char line[] = "signal 00\n";
  line[7] = static_cast<char>('0' + signal / 10);
  line[8] = static_cast<char>('0' + signal % 10);
  (void)!::write(file, line, sizeof(line) - 1);
#if __has_include(<execinfo.h>)
  void* frames[64];
  ::backtrace_symbols_fd(frames, ::backtrace(frames, 64), file);
#endif
  ::close(file);
  ::raise(signal);  // ends the program once this handler, which is set for one call only, returns
}

}  // namespace

void reportCrashesTo(const std::string& folder) {
  std::snprintf(reportPath, sizeof(reportPath), "%s/%lld-%d%s", folder.c_str(),
                static_cast<long long>(std::time(nullptr)), ::getpid(), freshEnding.data());
#if __has_include(<execinfo.h>)
  void* frame;
  ::backtrace(&frame, 1);  // its first call asks for memory
#endif
  // A stack of its own, for a crash by endless recursion.
  static char stack[1 << 16];
  stack_t place{};
  place.ss_sp = stack;
  place.ss_size = sizeof(stack);
  ::sigaltstack(&place, nullptr);
  struct sigaction action {};
  action.sa_handler = writeReport;
  action.sa_flags =
      static_cast<int>(SA_RESETHAND | SA_ONSTACK);  // then the signal ends the program
  for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
    ::sigaction(signal, &action, nullptr);
}

}  // namespace engine
