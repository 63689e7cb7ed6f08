#include "base/windows/features.h"

#include "base/time/server_time.h"
#include "tests/fakes/custom_tables.h"

namespace vyn {
namespace {

using FeaturesTest = CustomTables;

TEST_F(FeaturesTest, SomeAreOpenOnlyAtTheirTime) {
  write("misc", "key value\n");
  // A Sunday, the 3rd of January, and the 12th hour of the game's day.
  serverTime().resetServerTime(1798909200);
  write("system_open",
        "function_id month month_day week_day time\n"
        "1 ~ ~ 6|7 ~\n"
        "2 ~ ~ 1|2|3|4|5 ~\n"
        "3 1 3 ~ ~\n"
        "4 2 3 ~ ~\n"
        "5 1 4 ~ ~\n"
        "6 ~ ~ ~ 12:00&14:00\n"
        "7 ~ ~ ~ 8:00&9:00|10:00&12:00\n"
        "8 ~ ~ ~ 8:00&11:59|12:01&14:00\n"
        "9 ~ ~ ~ 8:00&9:00|12:00\n");
  for (int open : {1, 3, 6, 7, 99}) EXPECT_TRUE(isSystemFuncOpen(open)) << open;
  for (int closed : {2, 4, 5, 8, 9}) EXPECT_FALSE(isSystemFuncOpen(closed)) << closed;
}

}  // namespace
}  // namespace vyn
