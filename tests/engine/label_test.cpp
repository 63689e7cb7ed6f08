#include "engine/label.h"

#include <gtest/gtest.h>

#include "engine/one.h"
#include "engine/text.h"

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

class LabelTest : public testing::Test {
 protected:
  void TearDown() override { endRun(); }
};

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

}  // namespace
}  // namespace engine
