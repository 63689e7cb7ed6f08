#include "engine/core/frame_profiler.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "engine/core/value.h"

namespace engine {
namespace {

TEST(FrameProfilerTest, NamesThePlaceWhereALongFrameSpentItsTime) {
  FrameProfiler profiler;
  for (int rows : {1, 9, 2}) {
    profiler.continueWith(FrameProfiler::Playing);
    {
      Trail window("window", "arena");
      std::this_thread::sleep_for(std::chrono::milliseconds(4));
      for (int i = 0; i < rows; ++i) {
        Trail row("a row");
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
      }
    }
    for (auto part : {FrameProfiler::Drawing, FrameProfiler::Showing, FrameProfiler::Resting}) {
      profiler.continueWith(part);
    }
  }
  testing::internal::CaptureStdout();
  profiler.print("A test");
  const std::string told = testing::internal::GetCapturedStdout();
  const std::string longest = told.substr(0, told.find("ms at", told.find("ms at") + 1));
  EXPECT_THAT(longest, testing::HasSubstr("  in a row\n  in window arena\n"));
}

TEST(FrameProfilerTest, WritesATraceOfFramesAndPlaces) {
  const std::string file = testing::TempDir() + "trace_" + std::to_string(getpid());
  {
    FrameProfiler profiler(file);
    profiler.continueWith(FrameProfiler::Playing);
    Trail("window", "\"arena\"");
    profiler.continueWith(FrameProfiler::Drawing);
  }
  std::ifstream written(file);
  std::string text{std::istreambuf_iterator<char>(written), {}};
  text.replace(text.rfind(','), 1, "]");
  const std::optional<Value> events = parseJson(text);
  ASSERT_TRUE(events) << text;
  EXPECT_EQ((*events)[0]["name"].text(), "window \"arena\"");
  EXPECT_EQ((*events)[1]["name"].text(), "playing");
  EXPECT_GE((*events)[1]["dur"].number(), (*events)[0]["dur"].number());
  std::remove(file.c_str());
}

}  // namespace
}  // namespace engine
