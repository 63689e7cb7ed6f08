#include "engine/scene/frame_statistics.h"

#include <cstdio>

#include "engine/scene/director.h"

namespace engine {

FrameStatistics::FrameStatistics() {
  label_->setAnchor(0, 1);
  label_->setPosition(8, director().visibleSize().height - 6);
  label_->setOutline({0, 0, 0}, 2);
}

void FrameStatistics::draw(Canvas& canvas, double seconds) {
  ++frames_;
  seconds_ += seconds;
  if (seconds_ >= 0.5) {
    char text[64];
    std::snprintf(text, sizeof text, "%.0f frames a second, %zu calls", frames_ / seconds_,
                  canvas.batches().size());
    label_->setText(text);
    seconds_ = frames_ = 0;
  }
  const float scale = director().pixelsPerUnit();
  label_->visit(canvas, {scale, 0, 0, scale, 0, 0}, Shade());
}

}  // namespace engine
