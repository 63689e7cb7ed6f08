#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/font.h"
#include "engine/graphics/line_break.h"
#include "engine/scene/node.h"

namespace engine {

enum class Align { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

// A text on the screen. It has one line for each "\n" in the text, and more where it is wrapped.
// Its content size is that of the text, always up to date, unless a fixed one was set.
//
// The node's colour is that of the letters. Outline and shadow have their own, take no room, and
// fade with the node.
class Label : public Node {
 public:
  explicit Label(std::string_view text = {}, float fontSize = 24);

  const std::string& text() const { return text_; }
  void setText(std::string_view text);  // the same text again costs nothing
  // A TrueType font, or a bitmap font (".fnt"), which begins in the size that it was drawn in.
  void setFont(const std::string& path);
  float fontSize() const { return fontSize_; }
  void setFontSize(float size) { change(fontSize_, size); }

  void setTextColor(Color color);
  // Single letters in another colour, until the text changes. Every "\n" counts as a letter.
  void setLetterColor(size_t first, size_t count, Color color);
  void setOutline(Color color, float width);  // a width of 0 takes it away
  // A clear color takes it away.
  void setShadow(Color color = {0, 0, 0, 170}, Point offset = {1, -2}, float blur = 0);

  // Where lines end. Wrapped lines are no wider than the width; 0 leaves them as long as they are.
  void setWrapWidth(float width) { change(wrapWidth_, width); }
  // Instead of wrapping, a text that is wider than this gets smaller letters. 0 switches it off.
  void setShrinkWidth(float width) { change(shrinkWidth_, width); }
  // A fixed box, in which the text is wrapped and aligned. A side of 0 is as long as the text.
  void setContentSize(Size box) override { change(box_, box); }
  void setAlign(Align align, VerticalAlign vertical = VerticalAlign::Top);
  // From line to line; 0 is the font's own.
  void setLineHeight(float height) { change(lineHeight_, height); }
  void setLetterSpacing(float spacing) { change(letterSpacing_, spacing); }

  float drawnFontSize() const { return drawnSize_; }  // less than was set when it had to shrink
  Rect textBounds() const;                            // of its lines, in its own coordinates
  int lines() const { return static_cast<int>(lines_.size()); }
  // How many lines another text would take in this label.
  int linesFor(std::string_view text) const;
  // Where each letter of a text in one line begins, counted from the first, and where it ends.
  std::vector<float> letterPlaces() const;

 protected:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override;
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;

 private:
  struct Stamp {
    Glyph glyph;  // placed in the label
    size_t letter;
  };
  template <class T>
  void change(T& setting, T value) {
    if (setting == value) return;
    setting = value;
    arrange();
  }
  void arrange();
  float lineHeight() const;
  std::vector<TextLine> breakIntoLines(std::u32string_view letters) const;
  std::vector<float> widths(std::u32string_view letters) const;
  void placeLetters(float pixelsPerUnit);
  Point beginOf(size_t line) const;  // on its base line

  std::string text_;
  Ref<Font> font_;
  float fontSize_, wrapWidth_ = 0, shrinkWidth_ = 0, lineHeight_ = 0, letterSpacing_ = 0;
  Size box_;
  Align align_ = Align::Left;
  VerticalAlign verticalAlign_ = VerticalAlign::Top;
  uint8_t textOpacity_ = 255;
  Color outlineColor_, shadowColor_{0, 0, 0, 0};
  float outline_ = 0, shadowBlur_ = 0;
  Point shadowOffset_;
  std::vector<std::optional<Color>> letterColors_;  // empty while all have the node's

  std::u32string letters_;
  float drawnSize_ = 0;  // the font size, or what was left of it to fit the width
  std::vector<TextLine> lines_;

  // The letters as they were last drawn.
  float pixelsPerUnit_ = 0;  // 0 when they have to be placed again
  std::vector<Stamp> shadows_, outlines_, faces_;
  Color inherited_;
};

}  // namespace engine
