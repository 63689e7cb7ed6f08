#include <cstdio>
#include <ctime>

#include "base/vyn.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/battle/rules/battle.h"
#include "game/state/hero/pet.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// Five heroes and a pet.
std::vector<FighterRecord> teamFrom(int firstHero, int petID) {
  std::vector<FighterRecord> team;
  for (int id = firstHero; id < firstHero + 5; ++id) {
    team.push_back(monsterRecord(id, {{"level", 60}, {"color", 7}, {"star", 3}}));
  }
  Ref<Pet> pet = make<Pet>();
  pet->initUnCollected(petID, 1, {{"lev", 60}, {"color", 7}});
  team.push_back(recordOf(*pet));
  return team;
}

double measureHiddenFights() {
  files().setSearchFolders({contentFolder()});
  BattleSetup setup;
  setup.rules = BattleRules::of(CampaignType::ARENA);
  setup.teamA = teamFrom(10001001, 10003001);
  setup.waves = {teamFrom(10001011, 10003002)};

  constexpr uint32_t fights = 300;
  double watched = 0;
  const std::clock_t start = std::clock();
  for (setup.seed = 0; setup.seed < fights; ++setup.seed) {
    watched += static_cast<double>(simulateBattle(setup).ticks()) / battleConst::frames;
  }
  const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  std::printf("a fight of %.0f seconds takes %.2f milliseconds: %.0f times faster than watched\n",
              watched / fights, 1e3 * seconds / fights, watched / seconds);
  setup = {};
  endRun();
  return relativeToVertexWork(seconds / fights);
}

const Bench hiddenFights("a hidden fight", 170, measureHiddenFights);

}  // namespace
}  // namespace vyn
