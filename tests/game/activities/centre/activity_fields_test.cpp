#include "game/activities/centre/activity_fields.h"

#include <gtest/gtest.h>

namespace vyn {
namespace {

TEST(ActivityFieldsTest, ACountIsOnlyLoweredAsFarAsItIsKnown) {
  const struct {
    Value before;
    int64_t more;
    Value after;
  } cases[] = {{3, -1, 2}, {3, 2, 5}, {{}, 2, 2}, {{}, -1, {}}, {0, -1, 0}};
  for (const auto& [before, more, after] : cases) {
    Value details = Value::record();
    if (!before.isNothing()) details.set("times", before);
    addToField(details, "times", more);
    EXPECT_EQ(toJson(details["times"]), toJson(after)) << toJson(before) << " and " << more;
  }
}

}  // namespace
}  // namespace vyn
