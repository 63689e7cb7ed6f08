#pragma once

#include <functional>

#include "base/vyn.h"
#include "engine/scene/touch.h"

// The usual ways in which a tap feels and sounds, each a line over onTap() and onHold().
namespace vyn {

// A window's own onTap() clicks by itself; for another sound it takes {.sound = "ui_switch_page"}.
void playButtonSound();
void playCloseSound();
void playTabButtonSound();

// How much the node shrinks under the finger. Buttons shrink to 0.9 without being told.
void buttonScaleAnim(Node& button, float factor = 0.9f);

// A silent tap on any node. With `force` the finger may also lift beside it.
struct NodeTap {
  float scale = 0.9f;
  bool force = false;
};
void nodeEventSample(Node& node, std::function<void()> action, NodeTap options = {});
// A silent tap by a finger that stays where it is.
void imgEvent(Node& node, std::function<void()> action);
// A tap that clicks, and that also reaches what lies behind the node.
void addTouchEvent(Node& node, std::function<void()> action);
// Steps ten times a second once the button has been held for a moment.
void buttonLongTouch(Node& button, std::function<void()> step,
                     std::function<void()> shortPress = {});

}  // namespace vyn
