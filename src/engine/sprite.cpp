#include "engine/sprite.h"

#include <array>

#include "engine/director.h"
#include "engine/layout_kind.h"
#include "engine/pictures.h"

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

void Sprite::setPicture(std::string_view path) { setFrame(Frame::whole(pictures().texture(path))); }

void Sprite::setFrame(Frame frame) {
  frame_ = std::move(frame);
  if (!hasOwnSize_) Node::setContentSize(pictureSize());
  layOut();
}

Size Sprite::pictureSize() const { return frame_.size * (1 / director().contentScale()); }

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

void Sprite::layOut() {
  if (!frame_) return;
  Size size = contentSize(), whole = frame_.size;
  float x = size.width / whole.width, y = size.height / whole.height;
  area_ = frame_.area;
  place_ = {((whole.width - area_.width) / 2 + frame_.offset.x) * x,
            ((whole.height - area_.height) / 2 + frame_.offset.y) * y, area_.width * x,
            area_.height * y};
  if (flippedX_) {
    area_ = {area_.right(), area_.y, -area_.width, area_.height};
    place_.x = size.width - place_.right();
  }
  if (flippedY_) {
    area_ = {area_.x, area_.top(), area_.width, -area_.height};
    place_.y = size.height - place_.top();
  }
}

void Sprite::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  if (!frame_) return;
  if (frame_.rotated || borders_ != Borders()) {
    drawPieces(canvas, toScreen, shade.color);
  } else {
    canvas.picture(frame_.texture, area_, toScreen, place_, shade.color, blend_);
  }
}

void Sprite::drawPieces(Canvas& canvas, const Affine& toScreen, Color color) const {
  const Rect& area = frame_.area;
  Size whole = frame_.size, left{area.width, area.height};
  if (frame_.rotated) std::swap(left.width, left.height);
  float x = (whole.width - left.width) / 2 + frame_.offset.x;
  float y = (whole.height - left.height) / 2 + frame_.offset.y;
  Size size = contentSize();
  Stretch across(whole.width, x, x + left.width, size.width, borders_.left, borders_.right);
  Stretch up(whole.height, y, y + left.height, size.height, borders_.bottom, borders_.top);

  std::array<Vertex, 16> corners;
  size_t next = 0;
  for (float row : up.stops()) {
    for (float column : across.stops()) {
      Point at{across(column), up(row)};
      if (flippedX_) at.x = size.width - at.x;
      if (flippedY_) at.y = size.height - at.y;
      float fromLeft = column - x, fromTop = y + left.height - row;
      Point picture = frame_.rotated ? Point{area.right() - fromTop, area.y + fromLeft}
                                     : Point{area.x + fromLeft, area.y + fromTop};
      corners[next++] = {at, picture, color};
    }
  }
  std::array<uint16_t, 54> indices;
  next = 0;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      int first = row * 4 + column;
      for (int corner : {0, 1, 4, 4, 1, 5}) indices[next++] = static_cast<uint16_t>(first + corner);
    }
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
        // Borders: 24 for all, 24,12 for those at the sides and the others, or left, bottom, right
        // and top.
        {"slice",
         [](Sprite& sprite, float left, std::optional<float> bottom, std::optional<float> right,
            std::optional<float> top) {
           float low = bottom.value_or(left);
           sprite.setSlice(left, low, right.value_or(left), top.value_or(low));
         }},
        {"flip_x", [](Sprite& sprite) { sprite.setFlippedX(true); }},
        {"flip_y", [](Sprite& sprite) { sprite.setFlippedY(true); }},
    });

}  // namespace engine
