#include "base/widgets/node_tree.h"

#include "engine/widgets/scroll_view.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

using NodeTreeTest = GameTest;

TEST_F(NodeTreeTest, ManyActionsShareOneEnd) {
  const std::vector<Ref<Node>> nodes{make<Node>(), make<Node>(), make<Node>()};
  for (const Ref<Node>& node : nodes) director().runningScene()->addChild(node);
  int ends = 0;
  runActionsSimultaneously(nodes, {delay(1), delay(3), delay(2)}, [&] { ++ends; });
  passTime(2.5);
  EXPECT_EQ(ends, 0);
  passTime(2);
  EXPECT_EQ(ends, 1);
}

TEST_F(NodeTreeTest, ShortContentLiesAtTheEndThatIsAskedFor) {
  const Ref<ScrollView> view = make<ScrollView>(Size{100, 300});
  view->setLength(120);
  elasticMoveUIScrollView(*view, true);
  EXPECT_FLOAT_EQ(view->content().position().y, 0);
  elasticMoveUIScrollView(*view, false);
  EXPECT_FLOAT_EQ(view->content().position().y, 180);
}

}  // namespace
}  // namespace vyn
