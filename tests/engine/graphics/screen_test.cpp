#include "engine/graphics/screen.h"
#include "engine/files/paths.h"

#include <cstdlib>

#include "engine/core/fence.h"
#include "engine/graphics/edge_fade.h"
#include "engine/graphics/material.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/clip.h"
#include "engine/scene/director.h"
#include "engine/scene/render_target.h"
#include "engine/scene/shapes.h"
#include "tests/engine/picture_folder.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace engine {
namespace {

constexpr Color red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255},
    black{0, 0, 0, 255}, nothing{0, 0, 0, 0};

// What the driver of the graphics card never frees is no leak of ours.
struct IgnoredLeaks {
#ifdef __SANITIZE_ADDRESS__
  IgnoredLeaks() { __lsan_disable(); }
  ~IgnoredLeaks() { __lsan_enable(); }
#else
  IgnoredLeaks() {}
#endif
};

// Draws on a real screen in memory and reads its pixels back.
class ScreenTest : public PictureFolder {
 protected:
  void SetUp() override {
    PictureFolder::SetUp();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    try {
      screen_ = std::make_unique<Screen>(100, 100);
    } catch (const Error& error) {
      GTEST_SKIP() << error.what();
    }
    director().setContentScale(1);
    root_ = make<Node>();
  }
  void TearDown() override {
    root_ = nullptr;
    screen_.reset();
    PictureFolder::TearDown();
  }

  void draw() {
    Canvas& canvas = screen_->canvas();
    root_->visit(canvas, {}, {});
    canvas.drawDeferred();
    screen_->present();
  }
  Pixels shot() {
    draw();
    return screen_->pixels();
  }
  // Counted from the bottom left.
  static Color at(const Pixels& pixels, int x, int y) {
    const uint8_t* pixel = &pixels.bytes[static_cast<size_t>((99 - y) * 100 + x) * 4];
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
  }
  // A picture of plain squares, as many as colours in each row, the top row first.
  static Ref<Texture> squares(int side, std::vector<std::vector<Color>> rows) {
    std::vector<uint8_t> bytes;
    for (const std::vector<Color>& row : rows) {
      for (int y = 0; y < side; ++y) {
        for (Color color : row) {
          for (int x = 0; x < side; ++x) {
            bytes.insert(bytes.end(), {color.r, color.g, color.b, color.a});
          }
        }
      }
    }
    return make<Texture>(side * static_cast<int>(rows[0].size()),
                         side * static_cast<int>(rows.size()), bytes);
  }
  static Ref<Sprite> sprite(const Ref<Texture>& texture) {
    return make<Sprite>(Frame::whole(texture));
  }

  IgnoredLeaks ofTheDriver_;
  std::unique_ptr<Screen> screen_;
  Ref<Node> root_;
};

TEST_F(ScreenTest, ASlicedPictureStretchesOnlyItsMiddle) {
  Sprite& frame =
      root_->add(sprite(squares(4, {{red, green, red}, {green, blue, green}, {red, green, red}})));
  frame.setSlice(4, 4, 4, 4);
  frame.setContentSize({60, 40});
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 1, 1), red);
  EXPECT_EQ(at(pixels, 58, 38), red);
  EXPECT_EQ(at(pixels, 30, 1), green);
  EXPECT_EQ(at(pixels, 1, 20), green);
  EXPECT_EQ(at(pixels, 30, 20), blue);
  EXPECT_EQ(at(pixels, 62, 20), black);
}

TEST_F(ScreenTest, FlipsAndTurnedFramesShowTheRightWayUp) {
  Ref<Texture> texture = squares(10, {{red, green}, {blue, black}});
  Sprite& flipped = root_->add(sprite(texture));
  flipped.setFlippedX(true);
  // Upright it is 10 wide and 20 high; in the texture its top points to the right.
  Frame turned{texture, {0, 0, 20, 10}, true, {}, {10, 20}};
  root_->add(make<Sprite>(turned)).setPosition(40, 0);
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 5, 15), green);
  EXPECT_EQ(at(pixels, 15, 5), blue);
  EXPECT_EQ(at(pixels, 45, 15), green);
  EXPECT_EQ(at(pixels, 45, 5), red);
}

TEST_F(ScreenTest, AnEdgeFadeReachesFromItsEndAsFarAsItsWidth) {
  EdgeFade fade{.first = 10, .last = 50, .firstWidth = 20};
  ColorLayer& layer = root_->add(make<ColorLayer>(red, Size{100, 50}));
  layer.setMaterial(fade.material());
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 50, 49), red);
  EXPECT_EQ(at(pixels, 50, 31), red);
  EXPECT_NEAR(at(pixels, 50, 20).r, 128, 8);
  EXPECT_LT(at(pixels, 50, 10).r, 10);
  fade.isUpright = false;
  layer.setMaterial(fade.material());
  pixels = shot();
  EXPECT_EQ(at(pixels, 40, 5), red);
  EXPECT_NEAR(at(pixels, 20, 5).r, 128, 8);
}

// A stencil that is a single picture and one that is drawn take different paths in the renderer.
class ClipTest : public ScreenTest, public testing::WithParamInterface<bool> {
 protected:
  Ref<Node> stencil() {
    Ref<Node> stencil;
    if (GetParam()) {
      stencil = sprite(squares(10, {{nothing, red, nothing}}));
    } else {
      stencil = make<Node>();
      stencil->add(make<ColorLayer>(green, Size{10, 10})).setPosition(10, 0);
    }
    return stencil;
  }
  ClipNode& clipped(bool inverted, float x) {
    ClipNode& clip = root_->add(make<ClipNode>(stencil()));
    clip.setInverted(inverted);
    clip.setPosition(x, 0);
    clip.add(make<ColorLayer>(blue, Size{30, 10}));
    return clip;
  }
};

TEST_P(ClipTest, ShowsWhereTheStencilIsOrWhereItIsnt) {
  clipped(false, 0);
  clipped(true, 50);
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 5, 5), black);
  EXPECT_EQ(at(pixels, 15, 5), blue);
  EXPECT_EQ(at(pixels, 25, 5), black);
  EXPECT_EQ(at(pixels, 55, 5), blue);
  EXPECT_EQ(at(pixels, 65, 5), black);
  EXPECT_EQ(at(pixels, 75, 5), blue);
}

TEST_P(ClipTest, ClipsInsideEachOtherAndAlongsideDontMix) {
  ClipNode& outer = clipped(true, 0);
  Ref<ClipNode> inner = make<ClipNode>(stencil());
  inner->setPosition(10, 0);  // shows from 20 to 30, where the outer one shows too
  inner->add(make<ColorLayer>(red, Size{100, 10})).setPosition(-10, 0);
  outer.add(inner);
  clipped(false, 50);
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 5, 5), blue);
  EXPECT_EQ(at(pixels, 15, 5), black);
  EXPECT_EQ(at(pixels, 25, 5), red);
  EXPECT_EQ(at(pixels, 35, 5), black);
  EXPECT_EQ(at(pixels, 65, 5), blue);
}
INSTANTIATE_TEST_SUITE_P(OnePictureOrMore, ClipTest, testing::Bool());

TEST_F(ScreenTest, PicturesCutByAMaskShareADrawCall) {
  writeWhite("wide.png", 40, 20);
  std::vector<uint8_t> half(10 * 10 * 4, 255);  // solid on the left
  for (size_t pixel = 0; pixel < 100; ++pixel) half[pixel * 4 + 3] = pixel % 10 < 5 ? 255 : 0;
  ASSERT_TRUE(writePicture(folder_ / "half.png", {10, 10, half}));
  auto show = [&](bool inverted, float y) {
    Frame frame = Frame::whole(pictures().texture("wide.png", {"half.png", inverted}));
    root_->add(make<Sprite>(frame)).setPosition(0, y);
  };
  show(false, 0);
  show(true, 50);
  draw();
  pictures().settle();
  Pixels pixels = shot();
  constexpr Color white;
  for (auto [x, solid, clear] : {std::tuple{5, black, black},  // beside the mask
                                 {15, white, black},
                                 {25, black, white},
                                 {35, black, black}}) {
    EXPECT_EQ(at(pixels, x, 10), solid) << x;
    EXPECT_EQ(at(pixels, x, 60), clear) << x;
  }
  Canvas canvas({100, 100});
  root_->visit(canvas, {}, {});
  EXPECT_EQ(canvas.batches().size(), 1u);
}

TEST_F(ScreenTest, TheThresholdSaysHowOpaqueAStencilMustBe) {
  ClipNode& clip =
      root_->add(make<ClipNode>(sprite(squares(10, {{{0, 0, 0, 60}, {0, 0, 0, 200}}}))));
  clip.add(make<ColorLayer>(blue, Size{20, 10}));
  EXPECT_EQ(at(shot(), 5, 5), blue);
  clip.setAlphaThreshold(0.5f);
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 5, 5), black);
  EXPECT_EQ(at(pixels, 15, 5), blue);
}

TEST_F(ScreenTest, MaterialsReachOneNodeOrAllBelow) {
  Node& parent = root_->add(make<Node>());
  parent.add(make<ColorLayer>(red, Size{10, 10})).setMaterial(Material::mask(1, 1, 1));
  ColorLayer& second = parent.add(make<ColorLayer>(Color{100, 100, 100, 255}, Size{10, 10}));
  second.setPosition(20, 0);
  second.add(make<ColorLayer>(Color{100, 100, 100, 255}, Size{10, 10})).setPosition(20, 0);
  second.setMaterial(Material::mask(1, 1.5f, 0.5f));
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 25, 5), (Color{100, 150, 50, 255}));
  EXPECT_EQ(at(pixels, 45, 5), (Color{100, 100, 100, 255}));
  parent.setMaterial(Material::gray(0.2f, 0.3f, 0.5f, 0.1f), true);
  pixels = shot();
  EXPECT_NEAR(at(pixels, 5, 5).g, 255 * 0.3, 1);  // a fifth of the red, and a tenth for the alpha
  EXPECT_NEAR(at(pixels, 25, 5).r, 100 * 0.2 + 150 * 0.3 + 50 * 0.5 + 25.5, 1);
  EXPECT_NEAR(at(pixels, 45, 5).b, 100 + 25.5, 1);
}

TEST_F(ScreenTest, AGlobalZStandsAboveTheTree) {
  root_->add(make<ColorLayer>(red, Size{10, 10})).setGlobalZ(1);
  root_->add(make<ColorLayer>(green, Size{20, 10}));
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 5, 5), red);
  EXPECT_EQ(at(pixels, 15, 5), green);
}

TEST_F(ScreenTest, ARenderTargetKeepsWhatIsPaintedUntilItIsErased) {
  RenderTarget& card = root_->add(make<RenderTarget>(Size{40, 40}));
  root_->add(make<ColorLayer>(green, Size{40, 40}), -1);
  card.paint(*sprite(squares(20, {{red, red}, {blue, blue}})));
  Ref<DrawNode> brush = make<DrawNode>();
  brush->addPolygon({{0, 0}, {10, 0}, {10, 10}, {0, 10}}, black);
  brush->setBlend(Blend::Erase);
  brush->setPosition(5, 25);
  card.paint(*brush);
  Pixels pixels = shot();
  EXPECT_EQ(at(pixels, 30, 30), red);
  EXPECT_EQ(at(pixels, 30, 10), blue);
  EXPECT_EQ(at(pixels, 10, 30), green);
  card.wipe();
  EXPECT_EQ(at(shot(), 30, 30), green);
}

TEST_F(ScreenTest, PicturesComeBackAfterTheCardLostThem) {
  writeWhite("white.png", 10, 10);
  root_->add(sprite(squares(10, {{red}})));
  root_->add(make<Sprite>("white.png")).setPosition(20, 0);
  for (int time : {1, 2}) {
    Pixels pixels = shot();
    EXPECT_EQ(at(pixels, 5, 5), red) << time;
    EXPECT_EQ(at(pixels, 25, 5), Color()) << time;
    screen_->restore();
  }
}

TEST_F(ScreenTest, ASpriteKeepsItsPictureUntilTheNextIsRead) {
  writeWhite("white.png", 10, 10);
  Sprite& changing = root_->add(sprite(squares(10, {{red}})));
  draw();
  changing.setPicture("white.png");
  draw();
  EXPECT_EQ(at(screen_->pixels(), 5, 5), red);
  pictures().settle();
  EXPECT_EQ(at(shot(), 5, 5), Color());
}

TEST_F(ScreenTest, APictureThatWasUnloadedComesBack) {
  for (int side : {20, 600}) {  // on a shared page, and on one of its own
    const std::string path = std::to_string(side) + ".png";
    writeWhite(path, side, side);
    for (int showing = 0; showing < 2; ++showing) {
      const Sprite& sprite = root_->add(make<Sprite>(path));
      EXPECT_FALSE(sprite.frame().texture->wasReady());
      draw();
      pictures().settle();
      EXPECT_EQ(at(shot(), 5, 5), Color()) << side;
      EXPECT_EQ(sprite.frame().texture->pixels().capacity(), 0u)
          << "only the graphics card keeps the pixels";
      root_->removeAllChildren();
      draw();
      pictures().trimTo(0);
    }
  }
}

TEST_F(ScreenTest, ASizeInAPartThatTheLibraryPassesOverDoesNotCount) {
  write("a.png", std::string_view("\x89PNG\r\n\x1a\n\0\0\0\x08note\0\0\0\x0a\0\0\0\x0a", 24));
  write("a.jpg",
        std::string_view("\xff\xd8\xff\xd0\0\2\xff\xc0\0\x11\x08\0\x0a\0\x0a.........", 24));
  for (const char* name : {"a.png", "a.jpg"}) {
    EXPECT_TRUE(readPictureSize(folder_ / name).empty())
        << name << " has a size only in a part that the library skips";
  }
}

TEST_F(ScreenTest, ABrokenPictureIsATileOfItsSize) {
  writeWhite("broken.png", 40, 20);
  const std::string size = files().read("broken.png")->substr(0, 33);
  write("broken.png", size + std::string("\0\0\0\6bKGD", 8));  // it breaks off within a part
  Sprite& broken = root_->add(make<Sprite>("broken.png"));
  EXPECT_EQ(broken.contentSize(), (Size{40, 20}));
  testing::internal::CaptureStderr();
  Color shown = at(shot(), 20, 10);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("broken.png"), std::string::npos);
  EXPECT_NE(shown, black);
}

TEST_F(ScreenTest, TheShippedShadersWork) {
  files().setSearchFolders({engine::contentFolder()});
  struct Case {
    const char *vertex, *fragment, *setting;
    std::array<float, 4> value;
    Color expected;
  };
  const Case cases[] = {
      {"no_mvp", "no_mvp", "setting", {}, {200, 100, 0, 255}},
      {"no_mvp", "grayed_sprite", "setting", {}, {96, 96, 96, 255}},
      {"no_mvp", "colored_sprite", "colordelta", {1, 1, 1, 1}, {200, 100, 0, 255}},
      {"no_mvp", "colored_sprite", "colordelta", {0.5f, 1, 1, 0.5f}, {50, 50, 0, 255}},
      {"masked_sprite", "masked_sprite", "maskColor", {0, 0, 0, 0}, {200, 100, 0, 255}},
      {"no_mvp", "masked_sprite_no_vert_color", "maskColor", {0, 0, 1, 1}, {0, 0, 255, 255}},
  };
  int before = errorCount();
  ColorLayer& layer = root_->add(make<ColorLayer>(Color{200, 100, 0, 255}, Size{10, 10}));
  for (const Case& shader : cases) {
    std::string folder = "shaders/";
    layer.setMaterial(
        Material::shader(shaderProgram(folder + shader.vertex + ".vsh",
                                       folder + shader.fragment + ".fsh", shader.setting),
                         shader.value));
    Color shown = at(shot(), 5, 5);
    EXPECT_NEAR(shown.r, shader.expected.r, 1) << shader.fragment;
    EXPECT_NEAR(shown.g, shader.expected.g, 1) << shader.fragment;
    EXPECT_NEAR(shown.b, shader.expected.b, 1) << shader.fragment;
  }
  EXPECT_EQ(errorCount(), before);
}

}  // namespace
}  // namespace engine
