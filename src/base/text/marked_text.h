#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/vyn.h"
#include "engine/scene/label.h"
#include "names/ParseStrType.h"

// Texts with colours and links in them, as announcements and dialogs write them:
//
//   "Win {#ff0000#100} gold"        the 100 is red
//   "See {#u#https://example.com}"  a link, where links are allowed
namespace vyn {

// One row of labels. Each piece between two braces is a label of its own.
struct RowStyle {
  Color color;  // of what has none of its own
  float fontSize = 24;
  bool shadow = false;
  std::optional<Color> outline = {};
};
Ref<Node> createMultiColorTxt(std::string_view text, const RowStyle& style);
// The same with a row for each line, the first one on top.
Ref<Node> createMultiLineMultiColorTxt(std::string_view text, const RowStyle& style);
// "{#u#...}" is a link that opens in the browser, "{#t#...}" a paragraph as wide as allowed.
Ref<Node> createUrlAndColorTxt(std::string_view text, Color color, float fontSize, float maxWidth);

// An underlined text. Tapping it calls back with the text.
Ref<Node> createLinkLabel(const std::string& text, float fontSize, Color textColor, Color lineColor,
                          float lineWidth,
                          std::function<void(const std::string& text)> tapped = {});

// The same pieces in one label that is there already.
void showColoredText(Label& label, std::string_view text);
// One label in many colours, whose marks may be nested: "{#ff0000#red {#0000ff#blue} red}". The
// rest keeps the label's colour.
void setColoredText(Label& label, std::string_view text);

// A new label of that kind. With a box, the text wraps in it and stands in the middle of its
// height.
struct ColorLabel {
  float size = 24;
  Color color = {};
  Size box = {};
  Align align = Align::Left;
};
Ref<Label> getColorlabel(const ColorLabel& look, std::string_view text);

// The largest letters, from 2 up to `fontSize`, with which the text fits into the box. Without a
// size the largest that fit. Nothing when not even the smallest do.
Ref<Label> createAutoFixLabel(std::string_view text, Size box, Color color, float fontSize = 0);

// The parts of a text inside and outside a pair of tags. Nothing when a tag closes before it opens.
struct TaggedPiece {
  std::string str;
  int type;  // of ParseStrType
  friend bool operator==(const TaggedPiece&, const TaggedPiece&) = default;
};
std::optional<std::vector<TaggedPiece>> splitStrByPairTag(std::string_view text,
                                                          std::string_view open,
                                                          std::string_view close);

// About how wide a wide letter is: for how long a text should scroll.
float rollingWidthPerWorld(float fontSize);
// Scrolls the text once across the container.
void addRollingWorld(Node& container, std::string_view text, double seconds, float fontSize);

}  // namespace vyn
