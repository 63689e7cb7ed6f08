#include "game/battle/scene/battle_scene.h"

#include <cstdio>
#include <ctime>

#include "base/storage/database.h"
#include "base/windows/setup.h"
#include "bench/frame.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

Value fiveHeroesFrom(int first) {
  Value heroes = Value::list();
  for (int id = first; id < first + 5; ++id) {
    heroes.add(Hero::fromTable(id, {{"level", 60}, {"color", 7}, {"star", 3}}));
  }
  return heroes;
}

Value onePet(int id) {
  Ref<Pet> pet = make<Pet>();
  pet->initUnCollected(id, 1, {{"lev", 60}, {"color", 7}});
  return Value::list({pet});
}

// Five heroes and a pet on each side at the highest speed, with both windows: from the tick to the
// vertices sent to the graphics card.
double measureWatchedFight() {
  files().setSearchFolders({contentFolder(), picturesFolder()});
  db::setFolder(db::inMemory);
  db::init();
  setUpWindows();
  director().setContentScale(2);
  director().replaceScene(make<BaseScene>());
  battleTimeScale() = 1.5f;
  pushBattleScene({{"campaignType", CampaignType::ARENA},
                   {"battleID", 111001},
                   {"seed", 3},
                   {"herosA", fiveHeroesFrom(10001001)},
                   {"herosB", Value::list({fiveHeroesFrom(10001011)})},
                   {"petsA", onePet(10003001)},
                   {"petsB", onePet(10003002)}});
  PlayedFrame frame;
  frame();

  std::vector<double> times;
  while (BattleCreate::running()->isTicking()) {
    const std::clock_t start = std::clock();
    frame();
    times.push_back(1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
  }
  std::ranges::sort(times);
  const double slow = times.at(times.size() * 99 / 100);
  std::printf("%zu frames: median %.2f ms, 99th percentile %.2f ms, longest %.2f ms\n",
              times.size(), times[times.size() / 2], slow, times.back());
  endRun();
  return relativeToVertexWork(slow / 1000);
}

const Bench watchedFight("a slow frame of a watched fight", 150, measureWatchedFight);

}  // namespace
}  // namespace vyn
