#include "base/models/events.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"

namespace vyn {
namespace {

class CountDownTest : public testing::Test {
 protected:
  void SetUp() override { clock().setWall(1e9); }
  void TearDown() override { endRun(); }

  std::vector<int64_t> counts;
  CountDown::Step count = [this](int64_t left) { counts.push_back(left); };
};

TEST_F(CountDownTest, CountsToZeroAndCanStartAgain) {
  Ref<CountDown> countDown = make<CountDown>(2);
  countDown->start(count);
  countDown->start([](int64_t) { FAIL() << "it was running already"; });
  for (int second = 0; second < 4; ++second) scheduler().advance(1);
  EXPECT_EQ(counts, (std::vector<int64_t>{1, 0}));
  EXPECT_FALSE(countDown->isRunning());

  countDown->setSeconds(5);
  countDown->setSeconds(std::nullopt);
  countDown->start(count);
  scheduler().advance(1);
  EXPECT_EQ(counts.back(), 4);
}

TEST_F(CountDownTest, MakesUpForASleepInOneStep) {
  Ref<CountDown> countDown = make<CountDown>(10);
  countDown->start(count);
  clock().advance(29);  // asleep
  scheduler().advance(1);
  scheduler().advance(1);
  EXPECT_EQ(counts, (std::vector<int64_t>{-20}));
}

}  // namespace
}  // namespace vyn
