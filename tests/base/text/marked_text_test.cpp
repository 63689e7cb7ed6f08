#include "base/text/marked_text.h"

#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

std::vector<std::string> textsOf(const Ref<Node>& row) {
  std::vector<std::string> texts;
  for (const Ref<Node>& child : row->children()) {
    const Ref<Label> label = child.as<Label>();
    texts.push_back(label ? label->text() : "<link>");
  }
  return texts;
}

using Texts = std::vector<std::string>;

class MarkedText : public GameTest {};

TEST_F(MarkedText, CutsAtEveryBrace) {
  const RowStyle style{.color = {255, 255, 255}};
  EXPECT_EQ(textsOf(createMultiColorTxt("Win {#ff0000#100} gold", style)),
            (Texts{"Win ", "100", " gold"}));
  EXPECT_EQ(textsOf(createMultiColorTxt("{#00ff00#A}B", style)), (Texts{"", "A", "B"}));
  EXPECT_EQ(textsOf(createMultiColorTxt("{#12345#x}{#ab", style)), (Texts{"", "x", "", "#ab"}));
  EXPECT_EQ(createMultiColorTxt("", style)->contentSize(), Size());
  const Ref<Node> row = createMultiColorTxt("a{#ff0000#b}", style);
  EXPECT_EQ(row->children()[1]->color(), (Color{255, 0, 0}));
  EXPECT_EQ(textsOf(createUrlAndColorTxt("see {#u#https://a.b}", {}, 20, 300)),
            (Texts{"see ", "<link>"}));
  const Ref<Node> lines = createMultiLineMultiColorTxt("a\nb", style);
  EXPECT_EQ(textsOf(lines->children()[0]), Texts{"b"});
  EXPECT_EQ(lines->children()[0]->position().y, 0);
}

TEST_F(MarkedText, ColoursMayStandInEachOther) {
  auto label = make<Label>();
  setColoredText(*label, "{#ff0000#中a{#0000ff#b}c} {plain}");
  EXPECT_EQ(label->text(), "中abc plain");
  setColoredText(*label, "no {whole mark");
  EXPECT_EQ(label->text(), "no {whole mark");
  showColoredText(*label, "Ann has {#ffcc00#won}{ again}");
  EXPECT_EQ(label->text(), "Ann has won again");
}

TEST_F(MarkedText, FindsPairsOfTags) {
  const int plain = ParseStrType::TEXT, marked = ParseStrType::MARK;
  using Pieces = std::vector<TaggedPiece>;
  EXPECT_EQ(splitStrByPairTag("a[b]c", "[", "]"),
            (Pieces{{"a", plain}, {"b", marked}, {"c", plain}}));
  EXPECT_EQ(splitStrByPairTag("[]x", "[", "]"), (Pieces{{"x", plain}}));
  EXPECT_EQ(splitStrByPairTag("a]b[c]", "[", "]"), std::nullopt);
  EXPECT_EQ(splitStrByPairTag("", "[", "]"), std::nullopt);
}

TEST_F(MarkedText, ShrinksUntilItFits) {
  const std::string text = "A text that needs several lines in a narrow box";
  const Ref<Label> label = createAutoFixLabel(text, {120, 40}, {}, 24);
  ASSERT_TRUE(label);
  EXPECT_LE(label->contentSize().height, 40);
  EXPECT_EQ(createAutoFixLabel("Hi", {120, 40}, {}, 24)->fontSize(), 24);
  EXPECT_FALSE(createAutoFixLabel(text, {10, 2}, {}, 24));
  const float wide = make<Label>("學", 24.0f)->contentSize().width;
  EXPECT_GT(rollingWidthPerWorld(24), wide);
  EXPECT_LT(rollingWidthPerWorld(24), 3 * wide);
}

}  // namespace
}  // namespace vyn
