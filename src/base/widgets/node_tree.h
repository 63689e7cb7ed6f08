#pragma once

#include <functional>
#include <vector>

#include "base/vyn.h"
#include "engine/scene/action.h"

namespace engine {
class ListView;
class ScrollView;
}  // namespace engine

// What is done to many nodes at once.
namespace vyn {

// For the node and all below it.
void setCascadeOpacityEnabled(Node& node, bool enabled = true);
void setWidgetVisible(Node& node, bool visible);

// Each node runs the action at its own position in the list. `done` is called once, when the last
// of them has ended; never without nodes.
void runActionsSimultaneously(const std::vector<Ref<Node>>& nodes,
                              const std::vector<Action>& actions, std::function<void()> done = {});

// Fills the rows again, without scrolling.
void refreshUIListView(ListView& list);
// Brings content that has shrunk or was drawn away back into its frame at once. The flags say where
// it lies when it doesn't fill the frame.
void elasticMoveUIScrollView(ScrollView& view, bool bottom = false, bool right = false);

// From the screen to the stage, which stands in its middle, and back.
Point convertWorldPos(Point onScreen);
Point convertNodePos(Point onStage);

}  // namespace vyn
