#include "engine/scene/sprite.h"

#include <array>

#include "engine/core/fence.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/director.h"
#include "engine/scene/layout_kind.h"

namespace engine {
namespace {

// How a picture is stretched along one side. Positions in the picture are in pixels from its left
// or bottom edge.
class Stretch {
 public:
  // `first` and `last` are the edges of what is left of the picture once it was trimmed.
  Stretch(float pixels, float first, float last, float units, float lowBorder, float highBorder)
      : pixels_(pixels), units_(units) {
    float scale = director().contentScale();
    low_ = std::min(lowBorder * scale, pixels);
    high_ = std::max(pixels - highBorder * scale, low_);
    // Borders that have no room share what there is.
    float wanted = lowBorder + highBorder;
    shrink_ = wanted > units ? units / wanted / scale : 1 / scale;
    stops_ = {first, std::clamp(low_, first, last), std::clamp(high_, first, last), last};
  }
  // Where the picture is cut, from edge to edge.
  const std::array<float, 4>& stops() const { return stops_; }
  // The place in units of a position in the picture.
  float operator()(float pixel) const {
    if (pixel < low_) return pixel * shrink_;
    if (pixel > high_) return units_ - (pixels_ - pixel) * shrink_;
    float from = low_ * shrink_, to = units_ - (pixels_ - high_) * shrink_;
    return high_ == low_ ? from : from + (pixel - low_) / (high_ - low_) * (to - from);
  }

 private:
  float pixels_, units_, low_, high_, shrink_;
  std::array<float, 4> stops_;
};

}  // namespace

void Sprite::setPicture(std::string_view name) {
  std::optional<Trail> here;
  if (name.empty()) here.emplace("node", this->name());  // there is no path to find it by
  setFrame(pictures().picture(name));
}

void Sprite::setFrame(Frame frame) {
  // What is seen stays until the next picture can be seen.
  if (frame_ && frame_.texture->wasReady() && frame && !frame.texture->ready()) {
    next_ = std::make_unique<Frame>(std::move(frame));
  } else {
    frame_ = std::move(frame);
    next_.reset();
  }
  if (!hasOwnSize_) Node::setContentSize(pictureSize());
  layOut();
}

Size Sprite::pictureSize() const { return frame().size * (1 / director().contentScale()); }

void Sprite::setContentSize(Size size) {
  hasOwnSize_ = true;
  Node::setContentSize(size);
  layOut();
}

void Sprite::setSlice(float left, float bottom, float right, float top) {
  borders_ = {left, bottom, right, top};
}

void Sprite::setFlippedX(bool flipped) {
  flippedX_ = flipped;
  layOut();
}

void Sprite::setFlippedY(bool flipped) {
  flippedY_ = flipped;
  layOut();
}

Rect Sprite::trimmed() const {
  Size left{frame_.area.width, frame_.area.height}, whole = frame_.size;
  if (frame_.rotated) std::swap(left.width, left.height);
  return {(whole.width - left.width) / 2 + frame_.offset.x,
          (whole.height - left.height) / 2 + frame_.offset.y, left.width, left.height};
}

Vertex Sprite::corner(Point inPicture, Point own, Color color) const {
  if (flippedX_) own.x = contentSize().width - own.x;
  if (flippedY_) own.y = contentSize().height - own.y;
  Rect left = trimmed(), area = frame_.area;
  float fromLeft = inPicture.x - left.x, fromTop = left.top() - inPicture.y;
  Point inTexture = frame_.rotated ? Point{area.right() - fromTop, area.y + fromLeft}
                                   : Point{area.x + fromLeft, area.y + fromTop};
  return {own, inTexture, color};
}

Vertex Sprite::corner(Point inPicture, Color color) const {
  Size size = contentSize(), whole = frame_.size;
  return corner(inPicture,
                {inPicture.x * size.width / whole.width, inPicture.y * size.height / whole.height},
                color);
}

void Sprite::layOut() {
  if (!frame_) return;
  Rect left = trimmed();
  Point from = corner({left.x, left.y}, {}).at, to = corner({left.right(), left.top()}, {}).at;
  place_ = {from.x, from.y, to.x - from.x, to.y - from.y};
}

void Sprite::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  if (next_ && next_->texture->ready()) setFrame(Frame(*next_));
  if (frame_) drawPicture(canvas, toScreen, shade.color);
}

void Sprite::drawPicture(Canvas& canvas, const Affine& toScreen, Color color) {
  if (frame_.rotated || borders_ != Borders()) {
    drawPieces(canvas, toScreen, color);
  } else {
    canvas.picture(frame_.texture, frame_.area, toScreen, place_, color, blend_);
  }
}

void Sprite::drawPieces(Canvas& canvas, const Affine& toScreen, Color color) const {
  Rect left = trimmed();
  Size size = contentSize(), whole = frame_.size;
  Stretch across(whole.width, left.x, left.right(), size.width, borders_.left, borders_.right);
  Stretch up(whole.height, left.y, left.top(), size.height, borders_.bottom, borders_.top);
  std::array<Vertex, 16> corners;
  size_t next = 0;
  for (float row : up.stops()) {
    for (float column : across.stops()) {
      corners[next++] = corner({column, row}, {across(column), up(row)}, color);
    }
  }
  std::array<uint16_t, 54> indices;
  next = 0;
  for (int piece : {0, 1, 2, 4, 5, 6, 8, 9, 10}) {
    for (int i : {0, 1, 4, 4, 1, 5}) indices[next++] = static_cast<uint16_t>(piece + i);
  }
  canvas.triangles(frame_.texture, corners, indices, toScreen, blend_);
}

static Ref<Sprite> makePicture(const std::string& path) {
  Ref<Sprite> sprite = path.empty() ? make<Sprite>() : make<Sprite>(path);
  sprite->setAnchor(0.5f, 0.5f);
  return sprite;
}

static const LayoutKind pictureKind(
    "picture", makePicture,
    {
        sliceSetting<Sprite>(),
        {"image", [](Sprite& sprite, const std::string& path) { sprite.setPicture(path); }},
        {"flip_x", [](Sprite& sprite) { sprite.setFlippedX(true); }},
        {"flip_y", [](Sprite& sprite) { sprite.setFlippedY(true); }},
    });

}  // namespace engine
