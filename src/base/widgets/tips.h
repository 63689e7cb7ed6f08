#pragma once

#include <functional>
#include <string>

#include "base/vyn.h"

namespace vyn {

class BaseWindow;

// Explains something while a finger holds it: the window opens beside the node, and goes when the
// finger lifts or slides away.
//
//   addTips(*icon, "gift_tips", {{"gift_id", 12}});
//
// `tapped` is called when the finger lifts on the node.
void addTips(Node& node, std::string window, Value params, std::function<void()> tapped = {});

// Beside the node where there is more room, and all on the stage.
void placeBeside(BaseWindow& tips, const Node& node);

}  // namespace vyn
