#include "game/items/spirit/spirits.h"

#include "game/state/player/self_player.h"
#include "server/growth.h"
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

TEST_F(VeteranTest, SpiritBellsAreFoundForMagicFightersAndForOthers) {
  constexpr int bell = 50061001;
  const Ref<Hero> orrin = Hero::fromTable(10001005), bram = Hero::fromTable(10001002);
  int forMagic = 0, forOthers = 0;
  for (int found = 0; found < 20; ++found) {
    server::grantSpirit(player(), bell);
    const Value& pieces = player()["spirits"];
    const Value& piece = pieces[pieces.size() - 1];
    forMagic += spirit::isUsefulTo(piece, *orrin);
    forOthers += spirit::isUsefulTo(piece, *bram);
  }
  EXPECT_EQ(forMagic + forOthers, 20);
  EXPECT_GT(std::min(forMagic, forOthers), 4);
}

}  // namespace
}  // namespace vyn
