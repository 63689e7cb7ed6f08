#include "base/widgets/shaped_touch.h"

#include <gtest/gtest.h>

#include "engine/graphics/picture_file.h"
#include "tests/fakes/folder.h"

namespace vyn {
namespace {

TEST(ShapedTouch, TakesOnlyWhatThePictureShows) {
  // The pixel at the top left is solid, the three others are clear.
  engine::Pixels pixels{2, 2, std::vector<uint8_t>(16)};
  pixels.bytes[3] = 1;
  const std::string file = engine::freshTestFolder() + "corner.png";
  ASSERT_TRUE(engine::writePicture(file, pixels));

  engine::Ref<engine::Button> button = engine::make<engine::Button>();
  button->setContentSize({100, 60});
  button->setAnchor(0, 0);
  hitTestByPicture(*button, file);
  EXPECT_TRUE(button->touch().contains({10, 50}));
  EXPECT_FALSE(button->touch().contains({10, 20}));
  EXPECT_FALSE(button->touch().contains({90, 50}));
  EXPECT_FALSE(button->touch().contains({-1, 50}));
}

}  // namespace
}  // namespace vyn
