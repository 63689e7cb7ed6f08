#include "base/time/server_time.h"

#include <algorithm>
#include <cmath>

#include "base/models/events.h"
#include "base/names/constants.h"
#include "base/requests/backend.h"
#include "base/tables/misc.h"
#include "base/time/calendar.h"
#include "engine/core/singleton.h"
#include "names/event.h"

namespace vyn {

ServerTime& serverTime() { return singleton<ServerTime>(); }

ServerTime::ServerTime() {
  atSeconds({18001, 43201, 50401, 64801, 72001, 75601, 82801}, *this,
            [] { dispatchEvent(event::UPDATE_MISSION_ONTIME); });
  atSeconds({18001}, *this, [] {
    dispatchEvent(event::UPDATE_ACTIVITIES_ONTIME);
    dispatchEvent(event::AUCTION_REFRESH_ONTIME);
  });
  atSeconds({43201, 64801, 75601}, *this, [] { dispatchEvent(event::UPDATE_SHOP_ONTIME); });
  atSeconds({static_cast<int>(tables::misc->auctionEndTime) + 1}, *this,
            [] { dispatchEvent(event::AUCTION_REFRESH_ONTIME); });

  for (auto [kind, second] : {std::pair{1, 43201}, {2, 64801}, {6, 32401}, {7, 75601}}) {
    setNotificationDelay(kind, *this, [this, second = second] { return secondsUntil(second); });
  }
}

void ServerTime::resetServerTime(double seconds) {
  constexpr double latest = 1e11;  // a damaged reply may contain anything
  constexpr int64_t little = 60;
  const int64_t shown = getServerTime();
  toldTime_ = static_cast<int64_t>(std::clamp(seconds, 0.0, latest));
  toldAt_ = clock().passed();
  lastStep_ = toldTime_;
  // Set back by a little, it runs no job twice. Set back by more, it may run all of them again.
  const bool isSetBack = shown > toldTime_ + little;
  if (isSetBack || !canGetServerTime_) jobsRunUntil_ = toldTime_;
  if (isSetBack) backend().markOutOfDate();
  canGetServerTime_ = true;
  if (!timer_.running()) timer_ = scheduler().eachFrame(*this, [this](double) { step(); });
}

// Counted from the last reply, not added up frame by frame: rounding would in time skip a second.
int64_t ServerTime::getServerTime() const {
  if (!canGetServerTime_) return 0;
  return toldTime_ + static_cast<int64_t>(clock().passed() - toldAt_ + 1e-6);
}

int ServerTime::getSecondsOfDay() const {
  if (!canGetServerTime_) return 0;
  return ServerCalendar(getServerTime()).secondsOfDay();
}

void ServerTime::step() {
  const int64_t now = getServerTime(), passed = now - lastStep_;
  if (passed < 1) return;
  lastStep_ = now;
  runJobs(passed);
  if (passed > 1 || now % 2 == 0) dispatchEvent(event::TICK_UPDATE);
}

void ServerTime::atSeconds(std::vector<int> secondsOfDay, Object& owner,
                           std::function<void()> job) {
  jobs_.push_back(
      std::make_shared<Job>(Job{std::move(secondsOfDay), 0, 0, Tie(owner), std::move(job)}));
}

void ServerTime::every(int seconds, Object& owner, std::function<void()> job) {
  jobs_.push_back(std::make_shared<Job>(Job{{}, seconds, 0, Tie(owner), std::move(job)}));
}

void ServerTime::runJobs(int64_t seconds) {
  std::erase_if(jobs_, [](const auto& job) { return !job->tie.holds(); });
  const int64_t now = getServerTime(), elapsed = now - jobsRunUntil_;
  jobsRunUntil_ = std::max(jobsRunUntil_, now);
  const auto hasJustBeen = [&, today = getSecondsOfDay()](int secondOfDay) {
    const int ago = today - secondOfDay;
    return (ago < 0 ? ago + OneDaySec : ago) < elapsed;
  };
  auto present = jobs_;  // jobs that are added meanwhile begin with the next step
  for (const auto& job : present) {
    Ref<Object> owner = job->tie.owner();
    if (!owner) continue;
    if (job->secondsOfDay.empty()) {
      job->waited += seconds;
      if (job->waited < job->interval) continue;
      job->waited = 0;
    } else if (std::ranges::none_of(job->secondsOfDay, hasJustBeen)) {
      continue;
    }
    backend().askQuietly(job->run);
  }
}

int64_t ServerTime::getNotificationDelay(int kind) const {
  auto found = delays_.find(kind);
  if (!canGetServerTime_ || found == delays_.end() || !found->second.tie.holds()) return -1;
  return found->second.seconds();
}

void ServerTime::setNotificationDelay(int kind, Object& owner, std::function<int64_t()> delay) {
  delays_.insert_or_assign(kind, Delay{Tie(owner), std::move(delay)});
}

int ServerTime::secondsUntil(int secondOfDay) const {
  int left = secondOfDay - getSecondsOfDay();
  return left > 0 ? left : left + OneDaySec;
}

Timer startCountdown(int64_t until, Object& owner, std::function<void(int64_t)> step) {
  return startCountdown([until] { return until - serverTime().getServerTime(); }, owner,
                        std::move(step));
}

Timer startCountdown(std::function<int64_t()> secondsLeft, Object& owner,
                     std::function<void(int64_t)> step) {
  int64_t told = std::max<int64_t>(secondsLeft(), 0);
  step(told);
  return scheduler().eachFrame(owner, [=](double) mutable {
    int64_t left = std::max<int64_t>(secondsLeft(), 0);
    if (left != told) step(told = left);
  });
}

}  // namespace vyn
