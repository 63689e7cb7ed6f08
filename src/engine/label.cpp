#include "engine/label.h"

#include "engine/font.h"
#include "engine/layout_kind.h"
#include "engine/text.h"

namespace engine {
namespace {

float widest(const std::vector<TextLine>& lines) {
  float width = 0;
  for (const TextLine& line : lines) width = std::max(width, line.width);
  return width;
}

}  // namespace

Label::Label(std::string_view text, float fontSize)
    : text_(text),
      font_(fonts().get(fonts().defaultPath())),
      fontSize_(fontSize),
      letters_(lettersOf(text)) {
  setAnchor(0.5f, 0.5f);
  arrange();
}

void Label::setText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  letters_ = lettersOf(text);
  arrange();
}

void Label::setFont(const std::string& path) { change(font_, fonts().get(path)); }

void Label::setAlign(Align align, VerticalAlign vertical) {
  align_ = align;
  verticalAlign_ = vertical;
}

int Label::linesFor(std::string_view text) const {
  return static_cast<int>(breakIntoLines(lettersOf(text)).size());
}

std::vector<float> Label::widths(std::u32string_view letters) const {
  std::vector<float> widths;
  widths.reserve(letters.size());
  for (size_t i = 0; i < letters.size(); ++i) {
    float width = font_->advance(letters[i]);
    if (i + 1 < letters.size()) width += font_->kerning(letters[i], letters[i + 1]);
    widths.push_back(width * drawnSize_ + letterSpacing_);
  }
  return widths;
}

std::vector<TextLine> Label::breakIntoLines(std::u32string_view letters) const {
  float limit = shrinkWidth_ > 0 ? 0 : wrapWidth_ > 0 ? wrapWidth_ : box_.width;
  return breakLines(letters, widths(letters), limit);
}

void Label::arrange() {
  drawnSize_ = fontSize_;
  lines_ = breakIntoLines(letters_);
  if (shrinkWidth_ > 0 && widest(lines_) > shrinkWidth_) {
    // In steps of a half, so that a screen of such labels shares its letters.
    drawnSize_ = std::max(1.0f, std::floor(2 * fontSize_ * shrinkWidth_ / widest(lines_)) / 2);
    lines_ = breakIntoLines(letters_);
  }
  float lineHeight =
      lineHeight_ > 0 ? lineHeight_ : (font_->ascent() + font_->descent()) * drawnSize_;
  Size size{widest(lines_), lineHeight * static_cast<float>(lines_.size())};
  if (box_.width > 0) size.width = box_.width;
  if (box_.height > 0) size.height = box_.height;
  Node::setContentSize(size);
}

static std::vector<std::string_view> layoutWords(Align) { return {"left", "center", "right"}; }
static std::vector<std::string_view> layoutWords(VerticalAlign) {
  return {"top", "middle", "bottom"};
}

static const LayoutKind textKind(
    "text", [](const std::string& text) { return make<Label>(text); },
    {
        {"font", &Label::setFontSize},
        {"face", &Label::setFont},
        {"wrap", &Label::setWrapWidth},
        {"shrink", &Label::setShrinkWidth},
        {"align",
         [](Label& label, Align align, std::optional<VerticalAlign> vertical) {
           label.setAlign(align, vertical.value_or(VerticalAlign::Top));
         }},
        {"line_height", &Label::setLineHeight},
        {"spacing", &Label::setLetterSpacing},
    });

}  // namespace engine
