#include "base/widgets/node_tree.h"

#include "base/windows/base_scene.h"
#include "engine/widgets/list_view.h"

namespace vyn {

void setCascadeOpacityEnabled(Node& node, bool enabled) {
  node.setCascadeOpacity(enabled);
  for (const Ref<Node>& child : node.children()) setCascadeOpacityEnabled(*child, enabled);
}

void setWidgetVisible(Node& node, bool visible) {
  node.setVisible(visible);
  for (const Ref<Node>& child : node.children()) setWidgetVisible(*child, visible);
}

void runActionsSimultaneously(const std::vector<Ref<Node>>& nodes,
                              const std::vector<Action>& actions, std::function<void()> done) {
  const size_t count = std::min(nodes.size(), actions.size());
  const Action countDown = call([left = std::make_shared<size_t>(count), done = std::move(done)] {
    if (--*left == 0 && done) done();
  });
  for (size_t i = 0; i < count; ++i) nodes[i]->run(sequence(actions[i], countDown));
}

void refreshUIListView(ListView& list) { list.refresh(); }

void elasticMoveUIScrollView(ScrollView& view, bool bottom, bool right) {
  view.setAlignsAtEnd(view.direction() == engine::Direction::Vertical ? bottom : right);
  view.scrollTo(view.scrolled());
}

static Point stageMargin() {
  const Size screen = director().visibleSize(), stage = stageSize();
  if (screen.width > stage.width) return {(screen.width - stage.width) / 2, 0};
  return {0, std::max(0.0f, screen.height - stage.height) / 2};
}

Point convertWorldPos(Point onScreen) { return onScreen - stageMargin(); }
Point convertNodePos(Point onStage) { return onStage + stageMargin(); }

}  // namespace vyn
