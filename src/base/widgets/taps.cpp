#include "base/widgets/taps.h"

namespace vyn {

void playButtonSound() { playTapSound("ui_button_click"); }
void playCloseSound() { playTapSound("ui_close_window"); }
void playTabButtonSound() { playTapSound("ui_switch_page"); }

void buttonScaleAnim(Node& button, float factor) {
  button.touch().setPressScale(PressScale::times(factor));
}

void nodeEventSample(Node& node, std::function<void()> action, NodeTap options) {
  onTap(node, std::move(action),
        {.scale = PressScale::times(options.scale), .mustEndInside = !options.force});
}

void imgEvent(Node& node, std::function<void()> action) {
  onTap(node, std::move(action), {.limit = {10, 10}, .mustEndInside = false});
}

void addTouchEvent(Node& node, std::function<void()> action) {
  onTap(node, std::move(action), {.swallow = false, .sound = "ui_button_click"});
}

void buttonLongTouch(Node& button, std::function<void()> step, std::function<void()> shortPress) {
  if (!shortPress) shortPress = [] {};
  onHold(button, std::move(step), {.fastFrom = 0, .shortPress = std::move(shortPress)});
}

}  // namespace vyn
