// Turning the hero's detail screen from one grown hero to the next, with the frame that follows.
#include <chrono>
#include <filesystem>

#include "base/storage/database.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "bench/bench.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/heroes/detail/hero_main_window.h"

namespace {
using namespace vyn;

// The slowest hero's best time.
double turningWith(HeroMainWindow::Tab tab) {
  constexpr int tableIDs[] = {11001001, 11001002, 10001003, 10001007, 11001006, 9001001};
  const std::string folder = std::filesystem::temp_directory_path() / "hero_detail_bench/";
  std::filesystem::create_directories(folder);
  files().setSearchFolders({contentFolder(), picturesFolder()});
  db::setFolder(folder);
  db::init();
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);
  selfPlayer().lev = 100;
  Value heroes;
  for (int id : tableIDs) {
    heroes.add(Hero::from({{"partner_id", id},
                           {"table_id", id},
                           {"star", 4},
                           {"lev", 90},
                           {"color", id == 9001001 ? 1 : 13},
                           {"skills", Value::list({80, 80, 70, 60, 0, 0})},
                           {"equips", Value::list({1, 1, 1, 0, 0, 0})}}));
  }
  auto screen = openWindow("hero_main", {{"heros", heroes}, {"current", 1}}).as<HeroMainWindow>();
  screen->showTab(tab);

  PlayedFrame frame;
  std::vector<double> best(std::size(tableIDs), 1e9);
  for (size_t turn = 0; turn < 40 * best.size(); ++turn) {
    const auto start = std::chrono::steady_clock::now();
    screen->nextHero();
    frame();
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
    best[turn % best.size()] = std::min(best[turn % best.size()], took.count());
  }
  screen = nullptr;
  endRun();
  std::filesystem::remove_all(folder);
  return relativeToVertexWork(std::ranges::max(best));
}

Bench nextHero("turning to the next hero", 15,
               [] { return turningWith(HeroMainWindow::Tab::Main); });
Bench nextProfile("turning to the next hero's attributes", 80,
                  [] { return turningWith(HeroMainWindow::Tab::Attributes); });

}  // namespace
