#include <gtest/gtest.h>

#include <cstdlib>
#include <string_view>

#include "engine/core/singleton.h"
#include "tests/fixtures/large_pages.h"
#include "tests/fixtures/parts.h"
#include "walks/same_start.h"

namespace {

// A test goes the same way wherever and whenever it runs, and whichever ran before it.
class SameStart : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo& test) override {
    // The walks share one login, which none of them changes.
    if (!std::string_view(test.test_suite_name()).starts_with("Walk")) engine::endRun();
    vyn::beginRunsAlike();
  }
};

}  // namespace

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  testing::UnitTest::GetInstance()->listeners().Append(new SameStart);
  if (std::getenv("CODE_IN_LARGE_PAGES")) vyn::layCodeIntoLargePages();
  vyn::takePart();
  return RUN_ALL_TESTS();
}
