#pragma once

#include <functional>

namespace engine {

class Node;

// The keys that mean something. Back is that of the phone; a desktop sends it for Escape.
enum class Key { Back };

// Acts on the back key while the node is shown in the running scene. Of several nodes the one that
// asked last acts alone. A second call for the same node takes the place of the first.
void onBackKey(Node& node, std::function<void()> action);

}  // namespace engine
