#include "base/assets/asset_loader.h"

#include "engine/files/files.h"
#include "engine/graphics/picture_file.h"
#include "engine/graphics/pictures.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

// Sheets and pictures of the test's own.
class AssetLoaderTest : public GameTest {
 protected:
  AssetLoaderTest() : folder_(freshTestFolder()) {
    files().setSearchFolders({folder_});
    for (const char* name : {"one.png", "two.png", "a-normal.png", "a-selected.png", "b.png"}) {
      writePicture(folder_ + name, {20, 20, std::vector<uint8_t>(1600, 255)});
    }
    writeFile(folder_ + "tables/atlas.tsv",
              "plist\ttexture\none.plist\tone.png\ntwo.plist\ttwo.png\n");
  }
  void sheet(const std::string& name, const std::vector<std::string>& frames) {
    std::string list;
    for (const std::string& frame : frames) {
      list += "<key>" + frame + "</key><dict><key>frame</key><string>{{0,0},{4,6}}</string></dict>";
    }
    writeFile(folder_ + name,
              "<plist><dict><key>frames</key><dict>" + list + "</dict></dict></plist>");
  }

  std::string folder_;
};

TEST_F(AssetLoaderTest, FindsThePictureOfANameInSheetsAndFiles) {
  sheet("one.plist", {"spark", "leaf"});
  sheet("two.plist", {"spark"});
  EXPECT_EQ(loadSprite("spark")->frame().texture, pictures().texture("two.png"));
  EXPECT_EQ(loadSprite("leaf")->frame().texture, pictures().texture("one.png"));
  EXPECT_EQ(loadSprite("b.png")->contentSize(), (Size{10, 10}));
  EXPECT_FALSE(loadSprite(""));
  EXPECT_FALSE(loadFrame("b.png"));
}

TEST_F(AssetLoaderTest, AButtonWithoutAllItsPicturesUsesTheFirst) {
  sheet("one.plist", {"small.png"});
  sheet("two.plist", {});
  const struct {
    Ref<Button> button;
    Size size;
  } cases[] = {{loadButton("a"), {10, 10}},
               {loadButton(std::vector<std::string>{"b"}), {10, 10}},
               {loadButton(std::vector<std::string>{"#small", "b", "none"}), {2, 3}}};
  for (const auto& one : cases) {
    EXPECT_EQ(one.button->contentSize(), one.size);
    one.button->setEnabled(false);
    EXPECT_EQ(one.button->contentSize(), one.size);
  }
}

TEST_F(AssetLoaderTest, AnAnimationCountsItsFrames) {
  sheet("one.plist", {"spark0001.png", "spark0002.png", "spark0003.png"});
  writeFile(folder_ + "tables/animation.tsv",
            "name\tplist\timage\tnum_frames\tdelay\tbegin\nspark\tone.plist\tone.png\t2\t500\t2\n");
  const FrameAnimation animation = loadAnimation("spark", true);
  EXPECT_DOUBLE_EQ(animation.secondsPerFrame, 0.05);
  ASSERT_EQ(animation.frames.size(), 2u);
  EXPECT_TRUE(animation.frames[0] && animation.frames[1]);
}

TEST_F(AssetLoaderTest, AMissingLayoutGivesNothingAndIsReported) {
  EXPECT_FALSE(loadNodeFromJson("windows/nowhere"));
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_TRUE(errors[0].starts_with("assetDownloadErrorLog Error! path:windows/nowhere"));
  errors.clear();
}

}  // namespace
}  // namespace vyn
