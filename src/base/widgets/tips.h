#pragma once

#include <functional>
#include <string>

#include "base/vyn.h"

namespace vyn {

class BaseWindow;

// Where tips stand: beside the node, where there is more room, or above the finger on it.
enum class TipsPlace { Beside, Above };

// Explains an item while a finger holds it: "new_item_tips" opens beside the node, and goes when
// the finger lifts or slides away. What lies behind the node is touched as well.
//
//   addTips(*icon, {{"id", item}});
void addTips(Node& node, Value params);
// The same with any window. `tapped` is called when the finger lifts on the node.
void addTips(Node& node, std::string window, Value params, std::function<void()> tapped = {},
             TipsPlace place = TipsPlace::Beside);
// The same with "gift_tips".
//
//   addGiftTips(*chest, {{"gift_id", 12}}, [this] { claim(); });
void addGiftTips(Node& node, Value params, std::function<void()> tapped = {});

// A tap anywhere closes these tips. Unlike with a block layer, a tap that follows at once counts.
void closeOnAnyTap(BaseWindow& tips);

// Places the tips at the node, wholly inside the stage.
void adaptToWorldPosition(const Node& node, BaseWindow& tips, TipsPlace place = TipsPlace::Beside);

}  // namespace vyn
