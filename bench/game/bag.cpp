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

// Only what is in view has a cell, so a full bag costs little more than its sorting.
namespace vyn {
namespace {

constexpr int firstBagItem = 50123100, maxBagItems = 2000;

double timeOfFullBag() {
  const std::string folder = std::filesystem::temp_directory_path() / "bag_bench/";
  std::string rows = "id\tname\ttype\tquality\ticon\n";
  for (int i = 0; i < maxBagItems; ++i) {
    rows += format("%d\tSword\t7\t%d\timages/icon/item/sword_1.png\n", firstBagItem + i, 1 + i % 6);
  }
  writeFile(folder + "tables/test/extra/item.bag.tsv", rows);
  files().setSearchFolders({folder, contentFolder(), picturesFolder()});
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);

  auto bagOf = [](int count) {
    Value list = Value::list();
    for (int i = 0; i < count; ++i) {
      list.add({{"table_id", firstBagItem + i * 7919 % maxBagItems}, {"item_num", 2 + i}});
    }
    selfPlayer().applyBackpack({{"list", list}});
    return selfPlayer().getBackpack();
  };
  Backpack few = bagOf(20), many = bagOf(maxBagItems);
  auto opening = [](Backpack& bag) {
    return [&bag] {
      std::swap(selfPlayer().getBackpack(), bag);
      openWindow("backpack");
      closeWindow("backpack", {.immediately = true});
      std::swap(selfPlayer().getBackpack(), bag);
    };
  };
  const double ratio = slowdown(opening(many), opening(few));
  endRun();
  std::filesystem::remove_all(folder);
  return ratio;
}

Bench fullBag("opening a bag of 2,000 items against one of 20", 2, timeOfFullBag);

}  // namespace
}  // namespace vyn
