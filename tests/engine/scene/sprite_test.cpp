#include "engine/scene/sprite.h"

#include "engine/core/fence.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/director.h"
#include "engine/scene/shapes.h"
#include "tests/engine/picture_folder.h"

namespace engine {
namespace {

class SpriteTest : public PictureFolder {
 protected:
  void SetUp() override {
    PictureFolder::SetUp();
    director().setContentScale(2);
  }
};

TEST_F(SpriteTest, TakesTheSizeOfItsPictureUntilASizeIsSet) {
  writeWhite("small.png", 60, 40);
  writeWhite("large.png", 200, 100);
  Ref<Sprite> sprite = make<Sprite>("small.png");
  EXPECT_EQ(sprite->contentSize(), (Size{30, 20}));
  sprite->setPicture("large.png");
  EXPECT_EQ(sprite->contentSize(), (Size{100, 50}));
  sprite->setContentSize({10, 10});
  sprite->setPicture("small.png");
  EXPECT_EQ(sprite->contentSize(), (Size{10, 10}));
}

TEST_F(SpriteTest, AMissingPictureIsATileAndOneLogLine) {
  int before = errorCount();
  testing::internal::CaptureStderr();
  Ref<Sprite> sprite = make<Sprite>("nowhere.png");
  make<Sprite>("nowhere.png");
  EXPECT_NE(testing::internal::GetCapturedStderr().find("nowhere.png"), std::string::npos);
  EXPECT_EQ(errorCount(), before + 1);
  EXPECT_EQ(sprite->contentSize(), (Size{32, 32}));
}

constexpr const char* sheet = R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0"><dict>
  <key>frames</key><dict>
    <key>old &amp; turned</key><dict>
      <key>frame</key><string>{{2,4},{30,10}}</string>
      <key>offset</key><string>{-3,5}</string>
      <key>rotated</key><true/>
      <key>sourceSize</key><string>{40,24}</string>
    </dict>
    <key>new</key><dict>
      <key>textureRect</key><string>{{50,4},{8,6}}</string>
      <key>spriteOffset</key><string>{0,0}</string>
      <key>textureRotated</key><false />
      <key>spriteSourceSize</key><string>{8,6}</string>
    </dict>
  </dict>
  <!-- <key> -->
  <key>metadata</key><dict><key>textureFileName</key><string>sheet.png</string></dict>
</dict></plist>)";

TEST_F(SpriteTest, SheetsBringFramesByNameInBothForms) {
  writeWhite("a/sheet.png", 64, 64);
  write("a/sheet.plist", sheet);
  ASSERT_TRUE(pictures().addSheet("a/sheet.plist"));
  Frame turned = pictures().frame("old & turned");
  EXPECT_EQ(turned.texture, pictures().texture("a/sheet.png"));
  EXPECT_EQ(turned.area, (Rect{2, 4, 10, 30}));
  EXPECT_TRUE(turned.rotated);
  EXPECT_EQ(turned.offset, (Point{-3, 5}));
  EXPECT_EQ(make<Sprite>(turned)->contentSize(), (Size{20, 12}));
  EXPECT_EQ(make<Sprite>(pictures().frame("new"))->contentSize(), (Size{4, 3}));
  EXPECT_FALSE(pictures().frame("other"));
}

TEST_F(SpriteTest, CachesKeepWhatSomebodyHolds) {
  writeWhite("a/sheet.png", 64, 64);
  writeWhite("loose.png", 8, 8);
  write("a/sheet.plist", sheet);
  pictures().addSheet("a/sheet.plist");
  Ref<Sprite> user = make<Sprite>(pictures().frame("new"));
  Weak<Texture> loose = pictures().texture("loose.png");
  pictures().dropUnused();
  EXPECT_FALSE(loose);
  EXPECT_TRUE(pictures().frame("new"));
  user = nullptr;
  pictures().dropUnused();
  EXPECT_FALSE(pictures().frame("new"));
  EXPECT_TRUE(pictures().addSheet("a/sheet.plist"));
  EXPECT_TRUE(pictures().frame("new"));
}

TEST_F(SpriteTest, SmallNeighboursShareADrawCall) {
  writeWhite("a.png", 8, 8);
  writeWhite("b.png", 60, 30);
  writeWhite("large.png", 800, 800);
  Ref<Node> root = make<Node>();
  root->add(make<Sprite>("a.png"));
  root->add(make<Sprite>("b.png")).setSlice(1, 1, 1, 1);
  root->add(make<Sprite>("a.png")).setPosition(5000, 0);  // outside the screen
  root->add(make<ColorLayer>(Color{0, 0, 0, 100}, Size{50, 50}));
  root->add(make<Sprite>("large.png"));
  Canvas canvas({1280, 720});
  root->visit(canvas, {}, {});
  EXPECT_EQ(canvas.batches().size(), 2u);
  EXPECT_EQ(canvas.vertices().size(), 4u + 16 + 4 + 4);
}

}  // namespace
}  // namespace engine
