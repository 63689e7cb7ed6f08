#pragma once

#include <array>
#include <fstream>
#include <map>
#include <string>
#include <vector>

#include "engine/core/fence.h"

namespace engine {

// Shows developers how long frames take, and what the longest ones did: for each it notes the place
// in the game (a Trail) where most of the time went.
//
//   FrameProfiler profiler;
//   while (isPlaying) {
//     profiler.continueWith(FrameProfiler::Playing);
//     director().advance(seconds);
//     profiler.continueWith(FrameProfiler::Drawing);
//     director().draw(canvas);
//     profiler.continueWith(FrameProfiler::Showing);
//     screen.present();
//     profiler.continueWith(FrameProfiler::Resting);
//   }
//   profiler.print("A busy minute");
//
// With a file it also records every part and every place, in the format that the viewers of
// browsers open (chrome://tracing, ui.perfetto.dev).
class FrameProfiler final : private TrailWatch {
 public:
  // Drawing fills the canvas, Showing hands it to the graphics card. The time of Resting counts for
  // no frame.
  enum Part { Playing, Drawing, Showing, Resting };

  // Watches the thread that it is made on, as long as it lives.
  explicit FrameProfiler(const std::string& traceFile = {});
  ~FrameProfiler();
  FrameProfiler(const FrameProfiler&) = delete;

  void continueWith(Part next);
  void print(const std::string& title) const;

 private:
  struct Frame {
    double begin = 0;
    std::array<double, Resting> parts{};    // seconds
    std::pair<std::string, double> mostly;  // a trail, and its seconds

    double own() const { return parts[Playing] + parts[Drawing]; }
  };
  struct Place {
    double begin;
    double within = 0;  // seconds in the places that it led to
  };

  double inQueue() const;
  double now();
  void trace(const std::string& name, double begin, double end);
  void entered() override;
  void leaving() override;

  const int schedule_;  // a file descriptor
  double queued_ = -1;
  const double begin_ = now();
  std::ofstream trace_;
  std::vector<Frame> frames_;
  Frame frame_;
  Part part_ = Resting;
  double partBegin_ = 0;
  std::vector<Place> places_;              // where the thread is, innermost last
  double inPlaces_ = 0;                    // seconds of this frame
  std::map<std::string, double> seconds_;  // the same by trail
};

}  // namespace engine
