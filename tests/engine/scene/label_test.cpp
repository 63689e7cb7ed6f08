#include "engine/scene/label.h"

#include <cstdlib>

#include "engine/core/fence.h"
#include "engine/core/text.h"
#include "engine/graphics/canvas.h"
#include "engine/graphics/screen.h"
#include "tests/engine/picture_folder.h"

namespace engine {
namespace {

// Every letter is one wide, so that widths can be counted.
TEST(BreakLines, WrapsAsReadersExpect) {
  struct Case {
    const char32_t* text;
    float limit;
    std::vector<std::u32string> lines;
  };
  const Case cases[] = {
      {U"", 5, {}},
      {U"one two", 0, {U"one two"}},
      {U"one two", 7, {U"one two"}},
      {U"one two", 6, {U"one", U"two"}},
      {U"one   two  ", 3, {U"one", U"two"}},
      {U"a\n\nb\n", 9, {U"a", U"", U"b", U""}},
      {U"so unbelievable", 5, {U"so", U"unbel", U"ievab", U"le"}},
      {U"歡迎來到學院", 4, {U"歡迎來到", U"學院"}},
      {U"你好，世界", 2, {U"你", U"好，", U"世界"}},      // no line begins with a comma
      {U"他說「走吧」", 3, {U"他說", U"「走", U"吧」"}},  // or ends with an opening bracket
      {U"獲得100金幣", 4, {U"獲得", U"100金", U"幣"}},    // numbers stay whole
      {U"中", 0.5f, {U"中"}},                             // too narrow for anything
  };
  for (const Case& each : cases) {
    std::u32string_view text = each.text;
    std::vector<std::u32string> lines;
    for (TextLine line : breakLines(text, std::vector<float>(text.size(), 1.0f), each.limit)) {
      lines.emplace_back(text.substr(line.first, line.end - line.first));
      EXPECT_EQ(line.width, static_cast<float>(line.end - line.first));
    }
    EXPECT_EQ(lines, each.lines);
  }
}

TEST(LettersOf, ReadsBrokenTextsToTheirEnd) {
  EXPECT_EQ(lettersOf("a\xC3\xA9\xE6\xBC\xA2\xF0\x9F\x98\x80"), U"aé漢\U0001F600");
  EXPECT_EQ(lettersOf("a\xE6\xBC"), U"a\uFFFD\uFFFD");            // cut off
  EXPECT_EQ(lettersOf("\xC0\x80\xFF|"), U"\uFFFD\uFFFD\uFFFD|");  // never allowed
  EXPECT_EQ(lettersOf("\xED\xA0\x80"), U"\uFFFD\uFFFD\uFFFD");    // half a pair
}

class LabelTest : public PictureFolder {};

TEST_F(LabelTest, IsAsLargeAsItsText) {
  Ref<Label> label = make<Label>("漢字", 20);
  EXPECT_FLOAT_EQ(label->contentSize().width, 40);
  float line = label->contentSize().height;
  EXPECT_GT(line, 20);
  EXPECT_LT(line, 30);

  label->setText("漢\n漢字漢");
  EXPECT_FLOAT_EQ(label->contentSize().width, 60);
  EXPECT_FLOAT_EQ(label->contentSize().height, 2 * line);
  label->setLineHeight(49);
  EXPECT_FLOAT_EQ(label->contentSize().height, 98);
  label->setText("");
  EXPECT_EQ(label->contentSize(), Size());
  EXPECT_EQ(label->lines(), 0);
}

TEST_F(LabelTest, WrapsInItsWidthOrInItsBox) {
  Ref<Label> label = make<Label>("漢字漢字漢", 20);
  label->setWrapWidth(45);
  EXPECT_EQ(label->lines(), 3);
  EXPECT_EQ(label->linesFor("漢字\n漢字漢"), 3);
  EXPECT_FLOAT_EQ(label->contentSize().width, 40);
  label->setWrapWidth(0);
  EXPECT_EQ(label->lines(), 1);
  label->setContentSize({70, 0});
  EXPECT_EQ(label->lines(), 2);
  EXPECT_FLOAT_EQ(label->contentSize().width, 70);

  label = make<Label>("漢字漢字漢", 20);
  label->setShrinkWidth(60);
  EXPECT_EQ(label->lines(), 1);
  EXPECT_FLOAT_EQ(label->contentSize().width, 60);
  label->setText("漢");
  EXPECT_FLOAT_EQ(label->contentSize().width, 20);
}

TEST_F(LabelTest, EmojiComeFromASpareFont) {
  Font& font = *fonts().get(fonts().defaultPath());
  constexpr char32_t ofNoFont = 0x10FFFD;
  EXPECT_NE(font.advance(U'😀'), font.advance(ofNoFont));
  EXPECT_EQ(font.advance(U'🏽'), 0);  // a skin tone only colours the sign before it
}

TEST_F(LabelTest, OutlineShadowAndLettersHaveTheirOwnColors) {
  Ref<Label> label = make<Label>("a\nb", 20);
  label->setColor({0, 255, 0});
  label->setOutline({255, 0, 0}, 2);
  label->setShadow({0, 0, 255, 255});
  label->setLetterColor(2, 1, {255, 255, 0});
  auto colors = [&] {
    Canvas canvas({200, 200});
    label->visit(canvas, {1, 0, 0, 1, 100, 100}, Shade());
    std::vector<Color> colors;
    for (size_t i = 0; i < canvas.vertices().size(); i += 4) {
      colors.push_back(canvas.vertices()[i].color);
    }
    return colors;
  };
  Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, yellow{255, 255, 0};
  EXPECT_EQ(colors(), (std::vector<Color>{blue, blue, red, red, green, yellow}));
  label->setOpacity(0);
  EXPECT_EQ(colors(), std::vector<Color>());
}

// A picture of 20 x 10 pixels with the letters 1 (8 wide) and 2 (10 wide).
TEST_F(LabelTest, WritesWithBitmapFonts) {
  write("numbers.fnt",
        "info face=\"My Numbers\" size=-10 bold=0\r\n"
        "common lineHeight=12 base=9 scaleW=20 scaleH=10 pages=1\r\n"
        "page id=0 file=\"numbers.png\"\r\n"
        "chars count=2\r\n"
        "char id=49 x=0  y=0 width=8  height=10 xoffset=1 yoffset=0 xadvance=9  page=0\r\n"
        "char id=50 x=8  y=0 width=10 height=10 xoffset=0 yoffset=0 xadvance=10 page=0\r\n"
        "kernings count=1\r\n"
        "kerning first=49 second=50 amount=-2");
  writeWhite("numbers.png", 20, 10);

  Ref<Label> label = make<Label>("12?2", 30);
  label->setFont("numbers.fnt");
  EXPECT_EQ(label->fontSize(), 10);
  EXPECT_FLOAT_EQ(label->contentSize().width, 9 - 2 + 10 + 10);
  EXPECT_FLOAT_EQ(label->contentSize().height, 12);
  label->setFontSize(20);
  EXPECT_FLOAT_EQ(label->contentSize().height, 24);

  Canvas canvas({200, 200});
  label->visit(canvas, {1, 0, 0, 1, 100, 100}, Shade());
  ASSERT_EQ(canvas.vertices().size(), 12u);  // the unknown letter takes no room and isn't drawn
  EXPECT_EQ(canvas.vertices()[4].picture - canvas.vertices()[0].picture, (Point{8, 0}));
}

TEST_F(LabelTest, ManyLabelsShareADrawCall) {
  Ref<Node> root = make<Node>();
  for (const char* text : {"Level 12", "學院", "Win!"}) {
    Label& label = root->add(make<Label>(text, 20));
    label.setPosition(200, 100);
    label.setOutline({255, 0, 0}, 2);
    label.setShadow();
  }
  Canvas canvas({400, 200});
  root->visit(canvas, {}, {});
  EXPECT_EQ(canvas.batches().size(), 1u);
}

// Down through the stroke of the letter "one".
TEST_F(LabelTest, AnOutlineLiesAroundTheLetter) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  std::unique_ptr<Screen> screen;
  try {
    screen = std::make_unique<Screen>(100, 100);
  } catch (const Error& error) {
    GTEST_SKIP() << error.what();
  }
  Ref<Label> label = make<Label>("一", 60);
  label->setPosition(50, 50);
  label->setTextColor({0, 255, 0});
  label->setOutline({255, 0, 0}, 4);
  label->visit(screen->canvas(), {}, {});
  screen->present();
  Pixels pixels = screen->pixels();
  std::string seen;
  for (size_t y = 0; y < 100; ++y) {
    const uint8_t* pixel = &pixels.bytes[(y * 100 + 50) * 4];
    char color = pixel[1] == 255            ? 'g'
                 : pixel[0] == 255          ? 'r'
                 : pixel[0] + pixel[1] == 0 ? '-'
                                            : ' ';
    if (color != ' ' && (seen.empty() || seen.back() != color)) seen += color;
  }
  EXPECT_EQ(seen, "-rgr-");
}

TEST_F(LabelTest, AMissingFontIsReportedAndReplaced) {
  int before = errorCount();
  testing::internal::CaptureStderr();
  Ref<Label> label = make<Label>("漢字", 20);
  label->setFont("fonts/nowhere.ttf");
  EXPECT_EQ(errorCount(), before + 1);
  EXPECT_FLOAT_EQ(label->contentSize().width, 40);
  testing::internal::GetCapturedStderr();
}

}  // namespace
}  // namespace engine
