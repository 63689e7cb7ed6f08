#include <gtest/gtest.h>

#include <cstdlib>
#include <string_view>

#include "engine/core/singleton.h"
#include "tests/fixtures/huge_pages.h"
#include "tests/fixtures/shards.h"
#include "walks/deterministic_runs.h"

namespace {

// A test goes the same way wherever and whenever it runs, and whichever ran before it.
class DeterministicRuns : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo& test) override {
    // The walks share one login, which none of them changes.
    if (!std::string_view(test.test_suite_name()).starts_with("Walk")) engine::endRun();
    vyn::makeRunsDeterministic();
  }
};

}  // namespace

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  testing::UnitTest::GetInstance()->listeners().Append(new DeterministicRuns);
  if (std::getenv("CODE_IN_LARGE_PAGES")) vyn::moveCodeToHugePages();
  vyn::selectShard();
  return RUN_ALL_TESTS();
}
