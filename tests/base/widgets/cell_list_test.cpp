#include "base/widgets/cell_list.h"

#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class CellListTest : public GameTest {};

// A server may send one in place of a list. It has fields, but no items.
TEST_F(CellListTest, ARecordHasNoEntries) {
  CellList& list = director().runningScene()->add(make<CellList>());
  list.setCell("windows/activities/centre/award");
  list.setContentSize({600, 400});
  int filled = 0;
  list.show(Value{{"1", 101}}, [&filled](LayoutHost&, const Value&) { ++filled; });
  EXPECT_EQ(filled, 0);
}

}  // namespace
}  // namespace vyn
