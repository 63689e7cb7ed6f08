#pragma once

#include "engine/canvas.h"
#include "engine/node.h"

namespace engine {

// Shows a picture: a file, or a frame of a sheet. It is as large as its picture until a size is
// set; from then on every picture is stretched to that size.
class Sprite : public Node {
 public:
  Sprite() = default;  // shows nothing yet
  explicit Sprite(std::string_view path) { setPicture(path); }
  explicit Sprite(Frame frame) { setFrame(std::move(frame)); }

  void setPicture(std::string_view path);
  void setFrame(Frame frame);
  const Frame& frame() const { return frame_; }
  Size pictureSize() const;  // of the picture itself, in units
  void setContentSize(Size size) override;

  // Borders in units that keep their width while the rest is stretched.
  void setSlice(float left, float bottom, float right, float top);
  // The picture alone is mirrored, not the children.
  void setFlippedX(bool flipped);
  void setFlippedY(bool flipped);
  bool flippedX() const { return flippedX_; }
  bool flippedY() const { return flippedY_; }
  void setBlend(Blend blend) { blend_ = blend; }

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;

 private:
  struct Borders {
    float left = 0, bottom = 0, right = 0, top = 0;
    friend bool operator==(const Borders&, const Borders&) = default;
  };
  void layOut();
  void drawPieces(Canvas& canvas, const Affine& toScreen, Color color) const;

  Frame frame_;
  Borders borders_;
  Rect area_, place_;  // what is drawn of the texture, and where, for a picture in one piece
  Blend blend_ = Blend::Normal;
  bool flippedX_ = false, flippedY_ = false, hasOwnSize_ = false;
};

}  // namespace engine
