#include "base/models/red_mark.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"

namespace vyn {
namespace {

TEST(RedMark, CallsBackWhenItsResultChanges) {
  Ref<Node> model = make<Node>();
  bool waiting = false;
  int tests = 0, told = 0;
  RedMark mark(
      *model, [&] { return ++tests, waiting; }, [&] { ++told; });
  mark.check();
  mark.check();
  EXPECT_EQ(told, 1);
  waiting = true;
  for (int change = 0; change < 5; ++change) mark.checkSoon();
  EXPECT_FALSE(mark.isOn());
  scheduler().advance(0.02);
  EXPECT_TRUE(mark.isOn());
  EXPECT_EQ(told, 2);
  EXPECT_EQ(tests, 3);
  endRun();
}

}  // namespace
}  // namespace vyn
