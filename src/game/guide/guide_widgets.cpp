#include "game/guide/guide_widgets.h"

#include "engine/scene/action.h"

namespace vyn {

GuideHand::GuideHand(std::optional<Size> rect) {
  constexpr float swell = 50;
  setupContentView("windows/guide_window/guide_hand");
  const Ref<Node> frame = node(rect ? "rect" : "circle");
  Point most{1.5f, 1.5f};
  if (rect) {
    frame->setContentSize(*rect);
    most = {1 + swell / rect->width, 1 + swell / rect->height};
  }
  frame->setVisible(true);
  frame->run(forever(sequence(scaleTo(1, most.x, most.y), scaleTo(1, 1))));
  node("hand")->run(forever(sequence(moveBy(1, {30, -30}), moveBy(1, {-30, 30}))));
}

GuideTalk::GuideTalk(bool left) {
  setupContentView(left ? "windows/guide_window/guide_talk_left"
                        : "windows/guide_window/guide_talk_right");
}

}  // namespace vyn
