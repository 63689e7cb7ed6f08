#pragma once

#include <functional>
#include <map>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// The server's time, kept on the device. Replies set it; between them it runs on by itself, in
// steps of a second. A long frame or a sleep is one long step.
//
// With each step it runs the jobs that are due: at fixed seconds of the day, or at intervals. It
// also knows the delay of each local notification.
class ServerTime : public Object {
 public:
  ServerTime();

  // Seconds since 1970-01-01 00:00 UTC. A new second begins at this moment.
  void resetServerTime(double seconds);
  bool canGetServerTime() const { return canGetServerTime_; }
  // Whole seconds. Both are 0 until a server has sent the time.
  int64_t getServerTime() const;
  int getSecondsOfDay() const;  // of the game's day, which begins at 05:00 UTC

  // Jobs run in the order in which they were given, and end with their owner.
  // For a second of the day that a long step or a correction has passed over, they run after it.
  void atSeconds(std::vector<int> secondsOfDay, Object& owner, std::function<void()> job);
  void every(int seconds, Object& owner, std::function<void()> job);

  // Seconds until the notification of this kind; below 1: there is none.
  int64_t getNotificationDelay(int kind) const;
  void setNotificationDelay(int kind, Object& owner, std::function<int64_t()> delay);
  // Seconds until the next time that the clock shows this second of the day: 1 to 86400.
  int secondsUntil(int secondOfDay) const;
  int64_t nextDay() const { return getServerTime() + secondsUntil(0); }  // when it begins

 private:
  struct Job {
    std::vector<int> secondsOfDay;  // empty: by interval
    int interval;
    int64_t waited;
    Tie tie;
    std::function<void()> run;
  };
  struct Delay {
    Tie tie;
    std::function<int64_t()> seconds;
  };

  void step();
  void runJobs(int64_t seconds);

  bool canGetServerTime_ = false;
  int64_t toldTime_ = 0;  // by the last reply
  double toldAt_ = 0;     // on the device's clock
  int64_t lastStep_ = 0;
  int64_t jobsRunUntil_ = 0;  // the last second of a day whose jobs have run
  Timer timer_;
  std::vector<std::shared_ptr<Job>> jobs_;
  std::map<int, Delay> delays_;
};
ServerTime& serverTime();

// Calls back with the seconds left until the server's clock shows a time: now, whenever the number
// has changed, and at last with 0. It reads the clock each time instead of counting, so a
// correction or a sleep shows at once.
Timer startCountdown(int64_t until, Object& owner, std::function<void(int64_t secondsLeft)> step);
// The same for whatever else runs out.
Timer startCountdown(std::function<int64_t()> secondsLeft, Object& owner,
                     std::function<void(int64_t secondsLeft)> step);

}  // namespace vyn
