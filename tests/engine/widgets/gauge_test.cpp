#include "engine/widgets/gauge.h"

#include "engine/scene/director.h"
#include "tests/engine/picture_folder.h"

namespace engine {
namespace {

using GaugeTest = PictureFolder;

TEST_F(GaugeTest, AStretchedBarKeepsItsRoundEnds) {
  director().setContentScale(1);
  writeWhite("bar.png", 40, 20);
  const Ref<Gauge> bar = make<Gauge>("bar.png");
  bar->setContentSize({200, 10});
  bar->setPercent(50);
  Canvas canvas({400, 400});
  bar->visit(canvas, {}, Shade());
  // In pairs: where the bar begins, where its round ends meet the middle, and where it ends.
  ASSERT_EQ(canvas.vertices().size(), 8u);
  const Vertex &begin = canvas.vertices()[0], &roundEnd = canvas.vertices()[2],
               &end = canvas.vertices()[4];
  EXPECT_FLOAT_EQ(roundEnd.at.x, 5);
  EXPECT_FLOAT_EQ(end.at.x, 100);
  EXPECT_FLOAT_EQ(roundEnd.picture.x - begin.picture.x, 10);
  EXPECT_FLOAT_EQ(end.picture.x - begin.picture.x, 20);
}

}  // namespace
}  // namespace engine
