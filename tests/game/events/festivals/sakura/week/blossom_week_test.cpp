#include "base/tables/translation.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, TheSignpostFindsSomethingOnceADay) {
  play("given event 1416, activity_page 1416, outing, go, wait 4");
  EXPECT_TRUE(isOpen("alert_award"));
  play("see_awards");
  EXPECT_EQ(text("outing/left"), tr("OUTING_LEFT", 0));
  EXPECT_NE(refusalOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1416}, {"sub_award_id", 1}}), 0);
  play("sleep 1d");
  EXPECT_EQ(text("outing/left"), tr("OUTING_LEFT", 1));
}

}  // namespace
}  // namespace vyn
