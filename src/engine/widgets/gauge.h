#pragma once

#include "engine/scene/sprite.h"

namespace engine {

// Shows a part of a picture, by percent: a bar that fills from one of its ends, or a ring that
// fills clockwise from the top.
class Gauge : public Sprite {
 public:
  enum class Fill { FromLeft, FromRight, FromBottom, FromTop, Ring };
  explicit Gauge(std::string_view path, Fill fill = Fill::FromLeft) : Sprite(path), fill_(fill) {}
  explicit Gauge(Frame frame, Fill fill = Fill::FromLeft) : Sprite(std::move(frame)), fill_(fill) {}

  void setFill(Fill fill) { fill_ = fill; }
  float percent() const { return percent_; }
  void setPercent(float percent) { percent_ = std::clamp(percent, 0.f, 100.f); }

 protected:
  void drawPicture(Canvas& canvas, const Affine& toScreen, Color color) override;

 private:
  // A bar that is stretched keeps its ends.
  bool isLong() const;
  void drawLongBar(Canvas& canvas, const Affine& toScreen, Color color);
  std::vector<Point> filledBar() const;
  std::vector<Point> filledRing() const;

  Fill fill_;
  float percent_ = 100;
};

}  // namespace engine
