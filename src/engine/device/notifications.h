#pragma once

#include <functional>
#include <string>

#include "engine/core/value.h"

namespace engine {

struct EngineNotificationType {
  enum Value : int { CRASH = 1, ERROR_REPORT = 2, LOW_MEMORY = 3 };
};

// Notifies the game's one handler of problems: the crash that ended an earlier run, an error that a
// fence caught, memory that runs short.
class EngineNotificationCenter {
 public:
  static EngineNotificationCenter& get();
  ~EngineNotificationCenter();

  // CRASH has `traceback` and `dump_file`, the path of the report; ERROR_REPORT has `traceback`.
  using Handler = std::function<void(int type, const Value& info)>;
  // An old crash is reported in the next frame.
  void setHandler(Handler handler);
  // The program's loop calls this when the device has little memory left.
  void notify(int type, const Value& info = {});

 private:
  void reportOldCrashes();
  Handler handler_;
  Ref<Object> nextFrame_ = make<Object>();
};

// From now on a crash leaves a report in this folder before it ends the program.
void reportCrashesTo(const std::string& folder);

}  // namespace engine
