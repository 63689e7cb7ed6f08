#pragma once

#include <map>

#include "base/data/config_table.h"

namespace vyn {

// Three boxes that purchases open, each a number of times.
struct ActivityAliceBoxTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> cost{this, "cost"};
  Column<int> gift{this, "gift"};
  Column<int> limitTimes{this, "limit_times"};
  explicit ActivityAliceBoxTable(const std::string& file = "activity_alice_box") { parse(file); }
};
TABLE(ActivityAliceBoxTable, activityAliceBox)
struct ActivityAliceBox2Table : ActivityAliceBoxTable {
  ActivityAliceBox2Table() : ActivityAliceBoxTable("activity_alice_box2") {}
};
TABLE(ActivityAliceBox2Table, activityAliceBox2)

// Which key opens which bag, and what it shows of its contents.
struct ActivityAnniLuckybagTable : ConfigTable {
  Column<int> key{this, "key"};
  Column<std::vector<int>> getDisplayItemIds{this, "item_ids_display"};
  Column<std::vector<int>> getDisplayItemCount{this, "item_nums_display"};
  Column<std::vector<int>> getItemRare{this, "rare"};
  Column<std::string> getWayIcon{this, "get_way_icon"};
  Column<std::string> text1{this, "text1"}, text2{this, "text2"};
  ActivityAnniLuckybagTable() { parse("activity_anniversary_luckbag"); }
  const std::vector<int>& getAllIds() const { return ids(); }
};
TABLE(ActivityAnniLuckybagTable, AnniLuckybagTable)

// The heroes in chests, by the kind of chest and their rarity.
struct ActivityChestTable : ConfigTable {
  Column<int> hero{this, "hero"};
  Column<int> type{this, "type"};
  Column<int> rarity{this, "rarity"};
  explicit ActivityChestTable(const std::string& file = "activity_chest") { parse(file); }

  // Of all rarities from 1 up to the first that has none.
  std::vector<int> getTotalIds(int kind) const {
    std::vector<int> heroes;
    for (int one = 1;; ++one) {
      const std::vector<int> more = getTotalIds(kind, one);
      if (more.empty()) return heroes;
      heroes.insert(heroes.end(), more.begin(), more.end());
    }
  }
  std::vector<int> getTotalIds(int kind, int which) const {
    std::vector<int> heroes;
    for (int id : ids()) {
      if (type(id) == kind && rarity(id) == which && hero(id) != 0) heroes.push_back(hero(id));
    }
    return heroes;
  }
};
TABLE(ActivityChestTable, activityChest)
struct ActivityChestNewTable : ActivityChestTable {
  ActivityChestNewTable() : ActivityChestTable("activity_chest2") {}

  using ActivityChestTable::getTotalIds;
  std::map<int, std::vector<int>> getTotalIds(int kind) const {
    std::map<int, std::vector<int>> heroes;
    for (int id : ids()) {
      if (type(id) == kind && hero(id) != 0) heroes[rarity(id)].push_back(hero(id));
    }
    return heroes;
  }
};
TABLE(ActivityChestNewTable, activityChestNew)

}  // namespace vyn
