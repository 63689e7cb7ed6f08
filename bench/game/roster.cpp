#include <filesystem>

#include "base/text/format.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/state/player/self_player.h"

// Only the cards in view are built, so a long roster costs little more than its sorting.
namespace vyn {
namespace {

struct OpenHeroList : Player {
  using Player::heros_;
};

double timeOfLongRoster() {
  constexpr int firstRow = 10009000, max = 300;
  const std::string folder = std::filesystem::temp_directory_path() / "roster_bench/";
  std::string rows = "id\tname\ttype\tmodelid\tdistance_type\tstone_id\n";
  for (int i = 0; i < max; ++i) {
    rows += format("%d\tHero\t%d\t%d\t2\t50020001\n", firstRow + i, 1 + i % 3, 10001001 + i % 16);
  }
  writeFile(folder + "tables/zz_bench/partner.tsv", rows);
  files().setSearchFolders({folder, contentFolder(), picturesFolder()});
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);

  auto heroesOf = [](int count) {
    std::vector<Ref<Hero>> heroes;
    for (int i = 0; i < count; ++i) {
      heroes.push_back(Hero::from({{"partner_id", i + 1},
                                   {"table_id", firstRow + i},
                                   {"lev", 1 + i * 37 % 90},
                                   {"star", 1 + i % 5},
                                   {"color", 1 + i % 12}}));
    }
    return heroes;
  };
  auto opening = [](std::vector<Ref<Hero>> heroes) {
    return [heroes]() mutable {
      std::swap(selfPlayer().*&OpenHeroList::heros_, heroes);
      openWindow("hero_list");
      closeWindow("hero_list", {.immediately = true});
      std::swap(selfPlayer().*&OpenHeroList::heros_, heroes);
    };
  };
  const double ratio = slowdown(opening(heroesOf(max)), opening(heroesOf(15)));
  endRun();
  std::filesystem::remove_all(folder);
  return ratio;
}

Bench longRoster("opening a roster of 300 heroes against one of 15", 2, timeOfLongRoster);

}  // namespace
}  // namespace vyn
