#pragma once

#include <functional>

#include "engine/core/geometry.h"

namespace engine {

class Node;

// The keys that mean something. Back is that of the phone; a desktop sends it for Escape.
enum class Key { Back, Return, Backspace, Delete, Left, Right, Home, End, SelectAll };

// The keyboard that a phone should show, and the place in the world that it must not hide.
struct Keyboard {
  bool numbers = false, capitalFirst = false, password = false;
  Rect field = {};
  friend bool operator==(const Keyboard&, const Keyboard&) = default;
};

// Acts on the back key while the node is shown in the running scene. Of several nodes only the last
// one that asked acts. A second call for the same node replaces the first.
void onBackKey(Node& node, std::function<void()> action);

// On a desktop the key taps the node, if a finger could. Of several nodes only the last one that
// asked is tapped.
void tapWithKey(Key key, Node& node);

}  // namespace engine
