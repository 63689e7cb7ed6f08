#include <cmath>

#include "base/pictures/icon.h"
#include "base/pictures/radar_chart.h"
#include "base/pictures/star_row.h"
#include "engine/scene/clip.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class DrawingTest : public GameTest {
 protected:
  static Ref<Node> slot(float width, float height) {
    Ref<Node> node = make<Node>();
    node->setContentSize({width, height});
    return node;
  }
};

TEST_F(DrawingTest, StarsStandInTheMiddleAndOverlap) {
  Ref<Node> row = slot(100, 100);
  setItemStarOnTop(*row, 3);
  ASSERT_EQ(row->children().size(), 3u);
  const float step = row->children()[0]->contentSize().width - 3;
  for (int star = 0; star < 3; ++star) {
    const Point at = row->children()[static_cast<size_t>(star)]->position();
    EXPECT_FLOAT_EQ(at.x, (100 - 3 * step) / 2 + static_cast<float>(star) * step);
    EXPECT_FLOAT_EQ(at.y, 95);
  }
  Ref<Node> stage = slot(1, 1);
  addCampaignStar(*stage, 0);
  EXPECT_EQ(stage->children().size(), 1u);
  EXPECT_EQ(stage->contentSize(), stage->children().front()->contentSize());
}

TEST_F(DrawingTest, AChartTakesThePlaceOfTheOneBefore) {
  Ref<Node> chart = slot(240, 240);
  drawColorPentagon(*chart, {.values = {100, 100, 100, 100, 100, 100}});
  drawColorPentagon(*chart, {.values = {0, 0, 0, 0, 0, 0}});
  drawColorPentagon(*chart, {});
  EXPECT_EQ(chart->children().size(), 1u);
}

TEST_F(DrawingTest, WhatStandsStillNeedsNoClip) {
  Ref<Node> still = slot(54, 54), moving = slot(54, 54);
  IconSpec design{.picture = "images/icon/item/sword_1.png",
                  .mask = {"images/icon_mask2.png", true},
                  .ground = "images/common/item_bg_blue.png"};
  Icon icon = buildIcon(*still, design);
  EXPECT_FALSE(icon.clipper.as<ClipNode>());
  EXPECT_EQ(icon.clipper->children().size(), 2u);
  EXPECT_FLOAT_EQ(icon.picture->scaleX(), 0.5);
  design.moving = {
      "skeletons/avatars/lantern_night", 96, {"images/icon_mask_active.png", true}, 96};
  EXPECT_TRUE(buildIcon(*moving, design).clipper.as<ClipNode>());
}

}  // namespace
}  // namespace vyn
