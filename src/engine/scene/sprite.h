#pragma once

#include "engine/graphics/canvas.h"
#include "engine/scene/node.h"

namespace engine {

// Shows a picture: a file, or a frame of a sheet. It is as large as its picture until a size is
// set; from then on every picture is stretched to that size.
class Sprite : public Node {
 public:
  Sprite() = default;  // shows nothing yet
  explicit Sprite(std::string_view path) { setPicture(path); }
  explicit Sprite(Frame frame) { setFrame(std::move(frame)); }

  // The path of a file, or the name of a frame from a sheet that was read.
  void setPicture(std::string_view name);
  void setFrame(Frame frame);
  const Frame& frame() const { return next_ ? *next_ : frame_; }
  Size pictureSize() const;  // of the picture itself, in units
  void setContentSize(Size size) override;

  // Borders in units that keep their width while the rest is stretched.
  void setSlice(float left, float bottom, float right, float top);
  bool isSliced() const { return borders_ != Borders(); }
  // The picture alone is mirrored, not the children.
  void setFlippedX(bool flipped);
  void setFlippedY(bool flipped);
  bool flippedX() const { return flippedX_; }
  void setBlend(Blend blend) { blend_ = blend; }

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;

  // For subclasses that draw parts of the picture. Points in it are in pixels from its bottom left.
  virtual void drawPicture(Canvas& canvas, const Affine& toScreen, Color color);
  const Frame& shown() const { return frame_; }
  Rect trimmed() const;  // what is left of it without the clear edges that a sheet cuts off
  Vertex corner(Point inPicture, Color color) const;
  Blend blend() const { return blend_; }

 private:
  struct Borders {
    float left = 0, bottom = 0, right = 0, top = 0;
    friend bool operator==(const Borders&, const Borders&) = default;
  };
  void layOut();
  Vertex corner(Point inPicture, Point own, Color color) const;
  void drawPieces(Canvas& canvas, const Affine& toScreen, Color color) const;

  Frame frame_;                  // the one that is seen
  std::unique_ptr<Frame> next_;  // takes its place once it has been read, so that nothing blinks
  Borders borders_;
  Rect place_;  // of a picture in one piece; mirrored it has a negative width or height
  Blend blend_ = Blend::Normal;
  bool flippedX_ = false, flippedY_ = false, hasOwnSize_ = false;
};

}  // namespace engine
