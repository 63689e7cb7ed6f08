#include "engine/scene/label.h"

#include "engine/core/text.h"
#include "engine/graphics/canvas.h"
#include "engine/scene/director.h"
#include "engine/scene/layout_kind.h"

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
  letterColors_.clear();
  arrange();
}

void Label::setFont(const std::string& path) {
  font_ = fonts().get(path);
  if (font_->nativeSize() > 0) fontSize_ = font_->nativeSize();
  arrange();
}

void Label::setAlign(Align align, VerticalAlign vertical) {
  align_ = align;
  verticalAlign_ = vertical;
  pixelsPerUnit_ = 0;
}

void Label::setTextColor(Color color) {
  setColor(color);
  textOpacity_ = color.a;
}

void Label::setLetterColor(size_t first, size_t count, Color color) {
  letterColors_.resize(letters_.size());
  for (size_t i = first; i < letters_.size() && i - first < count; ++i) letterColors_[i] = color;
}

void Label::setOutline(Color color, float width) {
  outlineColor_ = color;
  outline_ = width;
  pixelsPerUnit_ = 0;
}

void Label::setShadow(Color color, Point offset, float blur) {
  shadowColor_ = color;
  shadowOffset_ = offset;
  shadowBlur_ = blur;
  pixelsPerUnit_ = 0;
}

int Label::linesFor(std::string_view text) const {
  return static_cast<int>(breakIntoLines(lettersOf(text)).size());
}

std::vector<float> Label::letterPlaces() const {
  std::vector<float> places{0};
  for (float width : widths(letters_)) places.push_back(places.back() + width);
  return places;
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
    // In steps of a half, so that the labels of a screen share their glyphs.
    drawnSize_ = std::max(1.0f, std::floor(2 * fontSize_ * shrinkWidth_ / widest(lines_)) / 2);
    lines_ = breakIntoLines(letters_);
  }
  Size size{widest(lines_), lineHeight() * static_cast<float>(lines_.size())};
  if (box_.width > 0) size.width = box_.width;
  if (box_.height > 0) size.height = box_.height;
  Node::setContentSize(size);
  pixelsPerUnit_ = 0;
}

float Label::lineHeight() const {
  return lineHeight_ > 0 ? lineHeight_ : (font_->ascent() + font_->descent()) * drawnSize_;
}

Rect Label::textBounds() const {
  const Size text{widest(lines_), lineHeight() * static_cast<float>(lines_.size())};
  const Size room{contentSize().width - text.width, contentSize().height - text.height};
  return {room.width * static_cast<float>(align_) / 2,
          room.height * (1 - static_cast<float>(verticalAlign_) / 2), text.width, text.height};
}

Point Label::beginOf(size_t line) const {
  float roomX = contentSize().width - lines_[line].width;
  float roomY = contentSize().height - lineHeight() * static_cast<float>(lines_.size());
  float top = contentSize().height - lineHeight() * static_cast<float>(line) -
              roomY * static_cast<float>(verticalAlign_) / 2;
  float middle = top - lineHeight() / 2;
  return {roomX * static_cast<float>(align_) / 2,
          middle - (font_->ascent() - font_->descent()) / 2 * drawnSize_};
}

void Label::placeLetters(float pixelsPerUnit) {
  pixelsPerUnit_ = pixelsPerUnit;
  shadows_.clear();
  outlines_.clear();
  faces_.clear();
  Ink face{drawnSize_ * pixelsPerUnit, 0, 0}, outline = face;
  outline.outline = outline_ * pixelsPerUnit;
  Ink shadow = outline;
  shadow.blur = shadowBlur_ * pixelsPerUnit;
  std::vector<float> widths = this->widths(letters_);
  for (size_t line = 0; line < lines_.size(); ++line) {
    Point pen = beginOf(line);
    for (size_t i = lines_[line].first; i < lines_[line].end; ++i) {
      auto stamp = [&](std::vector<Stamp>& stamps, const Ink& ink, Point offset) {
        Glyph glyph = font_->glyph(letters_[i], ink);
        if (!glyph.texture) return;
        // Only letters that begin on a whole pixel are sharp.
        auto whole = [&](float units) { return std::round(units * pixelsPerUnit) / pixelsPerUnit; };
        Rect& place = glyph.place;
        place = {whole(pen.x + offset.x + letterSpacing_ / 2) + place.x * drawnSize_,
                 whole(pen.y + offset.y) + place.y * drawnSize_, place.width * drawnSize_,
                 place.height * drawnSize_};
        stamps.push_back({std::move(glyph), i});
      };
      if (shadowColor_.a > 0) stamp(shadows_, shadow, shadowOffset_);
      if (outline_ > 0) stamp(outlines_, outline, {});
      stamp(faces_, face, {});
      pen.x += widths[i];
    }
  }
}

void Label::drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) {
  inherited_ = inherited.color;
  Node::drawAll(canvas, toScreen, inherited);
}

void Label::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  // Scaled-up letters are rendered larger, in steps, so growing ones aren't rendered in each frame.
  float pixelsPerUnit = director().pixelsPerUnit();
  float scale = std::hypot(toScreen.a, toScreen.b) / pixelsPerUnit;
  while (scale > 1.3f && pixelsPerUnit < 8 * director().pixelsPerUnit()) {
    scale /= 2;
    pixelsPerUnit *= 2;
  }
  if (pixelsPerUnit != pixelsPerUnit_) placeLetters(pixelsPerUnit);

  Affine sharp = toScreen;
  if (toScreen.b == 0 && toScreen.c == 0) {
    sharp.tx = std::round(toScreen.tx);
    sharp.ty = std::round(toScreen.ty);
  }
  // Only the letters have the node's colour; all fade with it.
  auto own = [&](Color color) { return color * inherited_ * Color{255, 255, 255, opacity()}; };
  // What lies behind the letters fades faster, or it would shine through them.
  Color behind{255, 255, 255, shade.color.a};
  auto stampAll = [&](const std::vector<Stamp>& stamps, auto colorOf) {
    for (const Stamp& stamp : stamps) {
      canvas.picture(stamp.glyph.texture, stamp.glyph.area, sharp, stamp.glyph.place,
                     colorOf(stamp.letter));
    }
  };
  Color shadow = own(shadowColor_) * behind, outline = own(outlineColor_) * behind;
  Color face = shade.color * Color{255, 255, 255, textOpacity_};
  stampAll(shadows_, [&](size_t) { return shadow; });
  stampAll(outlines_, [&](size_t) { return outline; });
  stampAll(faces_, [&](size_t letter) {
    bool colored = !letterColors_.empty() && letterColors_[letter];
    return colored ? own(*letterColors_[letter]) : face;
  });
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
        {"outline", &Label::setOutline},
        {"shadow", [](Label& label) { label.setShadow(); }},
        {"spacing", &Label::setLetterSpacing},
    });

}  // namespace engine
