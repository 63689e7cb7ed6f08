#include "game/guide/guide_tables.h"

#include <gmock/gmock.h>

#include "game/guide/guide_data_table.h"
#include "tests/fakes/custom_tables.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;

class GuideTables : public CustomTables {};

TEST_F(GuideTables, KnowWhichGuidesAWindowBegins) {
  write("guide_function", "id window_name\n5 arena\n7 shop\n2 arena\n");
  EXPECT_THAT(tables::guideFunction->getGuideWndIDs("arena"), ElementsAre(5, 2));
  EXPECT_THAT(tables::guideFunction->getGuideWndIDs("bag"), IsEmpty());
}

TEST_F(GuideTables, ShowASinglePictureOnTheSideOfTheSpeaker) {
  write("conquer3",
        "id position img l_img r_img dialog time\n"
        "1 2 wren.png bram.png ~ Come\\nin! ~\n"
        "2 1 ~ bram.png juno.png ~ 4\n");
  const GuideDataTable script(3);
  EXPECT_EQ(script.iconL(1) + "|" + script.iconR(1) + "|" + script.iconM(1), "|wren.png|");
  EXPECT_EQ(script.iconL(2) + "|" + script.iconR(2) + "|" + script.iconM(2), "bram.png|juno.png|");
  EXPECT_EQ(script.text(1), "Come\nin!");
  EXPECT_EQ(script.time(1), -1);
  EXPECT_EQ(script.time(2), 4);
}

}  // namespace
}  // namespace vyn
