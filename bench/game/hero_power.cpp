#include <chrono>

#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/state/hero/hero.h"
#include "game/state/player/self_player.h"

// The power of 300 heroes with a bonus from every source, as sorting a list by power computes it.
// Each round has new heroes, so nothing is cached from the round before.
namespace {
using namespace vyn;

constexpr int heroes = 300;

Value grownHero() {
  Value record = *parseJson(R"({
      "player_id": 7, "table_id": 11001001, "star": 5, "lev": 100, "color": 16,
      "twice_awake_stage": 10, "skills": [100, 100, 90, 80, 70, 60], "equips": [1, 1, 1, 1, 1, 1],
      "fumos": [900, 900, 900, 900, 900, 900], "practice_attr": [90, 90, 90], "book_shelf_lev": 5,
      "skill_book_info": {"1": 5, "2": 5}, "inscript_items": [50016701, 50016702, 50016703],
      "conquer_lev": 15, "conquer_loop_id": 2, "courses": [1, 2, 3, 4],
      "courses_skill": [1, 2, 3, 4], "courses_quality": [5, 5, 5, 5], "evo_stage": 4,
      "evo_attr_points": {"30": 25, "5": 25}, "feed_attrs": [1200, 120, 120, 40, 40],
      "favor_degree": 5000, "is_married": 1, "house_table_id": 2, "house_comfort": 3000,
      "house_expand_lev": 3, "house_equips": [1, 1, 1, 1, 1], "element_equips": [5, 2, 6, 14],
      "element_levels": [10, 10, 10, 10], "spirit_equip": [1, 2, 3, 4, 5, 6]})");
  for (int slot = 1; slot <= 6; ++slot) {
    record.edit("spirit_item")
        .add({{"table_id", 50061000 + slot},
              {"main", 1},
              {"main_attr_value", 90},
              {"sub", Value::list({1, 2, 3, 4})},
              {"sub_attr_value", Value::list({9, 9, 60, 3})}});
  }
  return record;
}

double measurePower() {
  files().setSearchFolders({contentFolder()});
  selfPlayer().playerID = 7;
  const Value record = grownHero();
  std::chrono::duration<double> best = std::chrono::seconds(1);
  for (int round = 0; round < 50; ++round) {
    std::vector<Ref<Hero>> list;
    for (int i = 0; i < heroes; ++i) list.push_back(Hero::from(record));
    const auto start = std::chrono::steady_clock::now();
    for (const Ref<Hero>& hero : list) keep(hero->getZhandouli());
    best = std::min<decltype(best)>(best, std::chrono::steady_clock::now() - start);
  }
  endRun();
  return relativeToVertexWork(best.count());
}

Bench powerFigure("the power of 300 grown heroes", 250, measurePower);

}  // namespace
