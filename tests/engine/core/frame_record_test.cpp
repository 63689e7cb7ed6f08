#include "engine/core/frame_record.h"

#include <gmock/gmock.h>

#include <chrono>
#include <thread>

namespace engine {
namespace {

TEST(FrameRecordTest, NamesThePlaceWhereALongFrameSpentItsTime) {
  FrameRecord record;
  for (int rows : {1, 9, 2}) {
    record.goOnWith(FrameRecord::Playing);
    {
      Trail window("window", "arena");
      std::this_thread::sleep_for(std::chrono::milliseconds(4));
      for (int i = 0; i < rows; ++i) {
        Trail row("a row");
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
      }
    }
    for (auto part : {FrameRecord::Drawing, FrameRecord::Showing, FrameRecord::Resting}) {
      record.goOnWith(part);
    }
  }
  testing::internal::CaptureStdout();
  record.print("A test");
  const std::string told = testing::internal::GetCapturedStdout();
  const std::string longest = told.substr(0, told.find("ms after", told.find("ms after") + 1));
  EXPECT_THAT(longest, testing::HasSubstr("  in a row\n  in window arena\n"));
}

}  // namespace
}  // namespace engine
