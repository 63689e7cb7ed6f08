#include "engine/core/frame_profiler.h"

#include <fcntl.h>
#include <unistd.h>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <span>

#include "engine/core/value.h"

namespace engine {

FrameProfiler::FrameProfiler(const std::string& traceFile)
    : schedule_(::open("/proc/thread-self/schedstat", O_RDONLY)) {
  if (!traceFile.empty()) {
    trace_.open(traceFile);
    if (!trace_) throw Error(traceFile + " can't be written");
    trace_ << "[\n";  // the format lets the end of the list be missing
  }
  watchTrails(this);
}

FrameProfiler::~FrameProfiler() {
  watchTrails(nullptr);
  ::close(schedule_);
}

// How long this thread has waited for a processor that other programs were using, where the system
// reports it.
double FrameProfiler::inQueue() const {
  char text[80] = "";
  if (::pread(schedule_, text, sizeof text - 1, 0) <= 0) return 0;
  char* next = nullptr;
  std::strtoll(text, &next, 10);  // how long the thread ran
  return 1e-9 * static_cast<double>(std::strtoll(next, nullptr, 10));
}

// That time doesn't count: a machine that is building would make every frame look long.
double FrameProfiler::now() {
  while (true) {
    const auto passed = std::chrono::steady_clock::now().time_since_epoch();
    const double queued = inQueue();
    // Both must be of the same moment.
    const bool wasInterrupted = std::exchange(queued_, queued) != queued;
    if (!wasInterrupted) return std::chrono::duration<double>(passed).count() - queued;
  }
}

// One complete event, in microseconds.
void FrameProfiler::trace(const std::string& name, double begin, double end) {
  if (!trace_.is_open()) return;
  trace_ << toJson({{"name", name},
                    {"ph", "X"},
                    {"pid", 1},
                    {"tid", 1},
                    {"ts", 1e6 * (begin - begin_)},
                    {"dur", 1e6 * (end - begin)}})
         << ",\n";
}

void FrameProfiler::continueWith(Part next) {
  const double time = now();
  if (part_ != Resting) {
    constexpr const char* names[] = {"playing", "drawing", "showing"};
    frame_.parts[part_] = time - partBegin_;
    trace(names[part_], partBegin_, time);
  }
  if (next == Playing) {
    frame_ = {.begin = time - begin_, .mostly = {}};
    seconds_.clear();
    inPlaces_ = 0;
  }
  if (next == Showing) {
    seconds_["  in the loop itself\n"] = frame_.own() - inPlaces_;
    frame_.mostly = *std::ranges::max_element(seconds_, {}, [](auto& one) { return one.second; });
  }
  if (next == Resting) frames_.push_back(frame_);
  part_ = next;
  partBegin_ = now();
}

void FrameProfiler::entered() { places_.push_back({now()}); }

void FrameProfiler::leaving() {
  if (places_.empty()) return;  // entered before there was a profiler
  const Place place = places_.back();
  places_.pop_back();
  const double end = now(), passed = end - place.begin;
  (places_.empty() ? inPlaces_ : places_.back().within) += passed;
  const std::string trail = Trail::now();
  seconds_[trail] += passed - place.within;
  constexpr size_t in = std::string_view("  in ").size();
  trace(trail.substr(in, trail.find('\n') - in), place.begin, end);
}

void FrameProfiler::print(const std::string& title) const {
  constexpr size_t shown = 10;
  std::vector<Frame> sorted = frames_;
  std::ranges::sort(sorted, std::greater(), &Frame::own);
  const size_t count = sorted.size();
  std::printf("\n%s: %zu frames\n", title.c_str(), count);
  if (count == 0) return;
  std::printf("Without the graphics card: median %.1f ms, 99th percentile %.1f ms. The slowest:\n",
              1000 * sorted[count / 2].own(), 1000 * sorted[count / 100].own());
  for (const Frame& frame : std::span(sorted).first(std::min(shown, count))) {
    const auto& [trail, seconds] = frame.mostly;
    std::printf(
        "%5.1f ms at %.1f s, of which drawing %.1f ms; then %.1f ms for the graphics card\n",
        1000 * frame.own(), frame.begin, 1000 * frame.parts[Drawing], 1000 * frame.parts[Showing]);
    std::printf("%5.1f ms of this were spent\n%s", 1000 * seconds, trail.c_str());
  }
}

}  // namespace engine
