#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// The name of a material that is money, and "" for one that is an item.
const std::string& inscriptionMoney(int material);

// What heroes carry in their three inscription slots. An item names its row with inscript_id, and
// several items may share one.
struct InscriptionTable : ConfigTable {
  Column<std::vector<int>> itemID{this, "item_id"};
  Column<std::string> name{this, "name"};
  Column<int> level{this, "level"};
  Column<int> itemType{this, "item_type"};  // the kind, with a row for each of its levels
  Column<int> addType{this, "add_type"};
  Column<std::vector<int>> rand{this, "rand"};  // how likely each of its items is made
  // What making one costs, and what taking one apart gives.
  Column<int> compoundMaterial{this, "compound_material"}, compoundNum{this, "compound_num"};
  Column<int> compoundItem{this, "compound_item"}, compoundItemNum{this, "compound_item_num"};
  Column<int> resolveMaterial{this, "resolve_material"}, resolveNum{this, "resolve_num"};
  Column<int> changeGold{this, "change_gold"}, changeCrystal{this, "change_crystal"};
  Column<double> fightingCapacity{this, "fighting_capacity"};  // the power that one adds
  InscriptionTable() { parse("inscription"); }

  // These three return rows, in file order.
  const std::vector<int>& getItemIDsBaseOnType(int kind) const { return ofType_(kind); }
  const std::vector<int>& getItemIDsBaseOnLevel(int level) const { return ofLevel_(level); }
  std::vector<int> getItemIDsBaseOnTypeAndLevel(int kind, int level) const;

  // The slot, from 1; 0 when there is none. Most rows have one for all their items; the items of
  // suits each have their own.
  int getItemPos(std::optional<int> id, std::optional<int> item = {}) const;
  // The items that fit a slot. Those of suits count for every level from suitLevel on.
  std::vector<int> getItemsByPosAndLevel(int pos, int level) const;
  static constexpr int suitLevel = 7;

 private:
  struct Slots : ConfigTable {
    Column<std::vector<int>> items{this, "suit_items"};
    Column<int> slot{this, "inscript_type"};
    Slots() { parse("inscription_pos"); }
  };

  Column<int> pos_{this, "item_pos"};
  Index<int> ofType_{&itemType}, ofLevel_{&level};
  Slots slots_;
};

// Inscriptions that are worth more together.
struct InscriptionSuitTable : ConfigTable {
  Column<std::string> name{this, "name"}, nameShow{this, "name_show"};
  Column<std::string> type{this, "type"};
  Column<std::vector<int>> itemID{this, "item_id"};  // the whole suit
  Column<std::vector<int>> attr{this, "attr"};
  Column<std::vector<double>> attr_num{this, "attr_num"};  // one for each attribute
  Column<double> fightingCapacity{this, "fighting_capacity"};
  Column<std::vector<int>> recommend{this, "recommend"};
  InscriptionSuitTable();

  const std::map<int, double>& attrs(int id) const { return lookUp(attrs_, id); }
  const std::vector<int>& getSuitIdsByType(const std::string& type) const { return ofType_(type); }
  const std::vector<int>& getSuitIdsByType(int type) const { return ofType_(std::to_string(type)); }

 private:
  Index<std::string> ofType_{&type};
  std::map<int, std::map<int, double>> attrs_;
};

TABLE(InscriptionTable, inscription)
TABLE(InscriptionSuitTable, inscriptionSuit)

}  // namespace vyn
