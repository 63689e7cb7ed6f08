#include "game/items/spirit/spirits.h"

#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

TEST_F(VeteranTest, ASpiritMovesFromHeroToHeroAndOnlyASpareOneDissolves) {
  auto wren = [] { return selfPlayer().getHeroByTableID(11001001); };
  auto juno = [] { return selfPlayer().getHeroByTableID(10001013); };
  auto pieceOf = [](int64_t id) { return selfPlayer().getBackpack().getSpiritItemBySpiritID(id); };
  walkTo("hunqi");
  const int64_t first = wren()->getSpiritEquips()[0];
  const Value before = pieceOf(first);
  play("strengthen");
  EXPECT_GT(pieceOf(first)["main_attr_value"].number(), before["main_attr_value"].number());

  Spirits& spirits = model<Spirits>();
  spirits.wear(*juno(), 2, first, {});  // not its slot
  spirits.wear(*juno(), 1, first, {});
  spirits.dissolve(first, {});
  settle();
  for (int run = 0; run < 2; ++run, restart()) {
    EXPECT_EQ(wren()->getSpiritEquips()[0], 0);
    EXPECT_EQ(juno()->getSpiritEquips(), (std::vector<int64_t>{first, 0, 0, 0, 0, 0}));
    EXPECT_EQ(juno()->getSpiritItem(1)["lev"].toInt(), before["lev"].toInt() + 1);
  }

  const int64_t stones = selfPlayer().spiritStone + spirit::stonesOfDissolving(pieceOf(first));
  model<Spirits>().wear(*juno(), 1, 0, {});
  model<Spirits>().dissolve(first, {});
  settle();
  EXPECT_FALSE(pieceOf(first));
  EXPECT_EQ(selfPlayer().spiritStone, stones);
}

}  // namespace
}  // namespace vyn
