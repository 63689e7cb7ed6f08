#include "base/tables/hero.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/state/player/self_player.h"

// A sweep changes the bag dozens of times in one frame, yet all heroes are checked only once. Here
// none of them can wear anything, so the check goes through to the last.
namespace vyn {
namespace {

double timeOfManyBagChanges() {
  files().setSearchFolders({contentFolder()});
  const std::vector<int>& kinds = tables::hero->getOriginHeroIds();
  Value heroes = Value::list();
  for (size_t i = 0; i < 300; ++i) {
    heroes.add({{"partner_id", i + 1},
                {"table_id", kinds[i % kinds.size()]},
                {"lev", 100},
                {"star", 3},
                {"color", 8},
                {"equips", Value::list({0, 0, 0, 0, 0, 0})}});
  }
  selfPlayer().applyHeros({{"heros", heroes}}, {});
  selfPlayer().applyBackpack({{"list", Value::list()}});

  auto frameWith = [](int changes) {
    return [changes] {
      constexpr int ticket = 50001013;
      for (int i = 0; i < changes; ++i) selfPlayer().getBackpack().addItemsByID(ticket, 1);
      selfPlayer().getBackpack().delItem(ticket);
      scheduler().advance(1.0 / 60);
    };
  };
  const double ratio = slowdown(frameWith(50), frameWith(1));
  endRun();
  return ratio;
}

Bench bagChanges("the marks of 300 heroes after 50 changes of the bag against one", 1.5,
                 timeOfManyBagChanges);

}  // namespace
}  // namespace vyn
