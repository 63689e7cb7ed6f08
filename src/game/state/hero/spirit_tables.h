#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Spirit equipment, by the item's id.
struct SpiritEquipTable : ConfigTable {
  Column<int> from{this, "from"};         // its suit
  Column<int> modelId{this, "model_id"};  // its row in the spirit table
  SpiritEquipTable() { parse("spirit_equip", "item_id"); }
};

// What a piece of one slot and quality can do. An owned piece names its attributes by their
// positions in these lists, from 1.
struct SpiritTable : ConfigTable {
  Column<int> star{this, "star"};  // its quality, from 1 to 6
  Column<int> pos{this, "pos"};    // its slot, from 1 to 6
  Column<int> subNum{this, "sub_num"};
  Column<std::vector<int>> subNumRate{this, "sub_num_rate"};
  Column<std::vector<double>> subStrth{this, "sub_strth"}, aubValue{this, "aub_value"};
  Column<int> exp{this, "exp"};
  SpiritTable() { parse("spirit"); }

  int main(int id, int index) const { return nth(main_(id), index); }
  int mainIsP(int id, int index) const { return nth(mainIsP_(id), index); }  // 1: a percentage
  double mainValue(int id, int index) const { return nth(mainValue_(id), index); }
  double mainStrth(int id, int index) const { return nth(mainStrth_(id), index); }
  double mainTotalValue(int id, int index, int level) const {
    return mainValue(id, index) + level * mainStrth(id, index);
  }
  int sub(int id, int index) const { return nth(sub_(id), index); }
  int subIsP(int id, int index) const { return nth(subIsP_(id), index); }

 private:
  Column<std::vector<int>> main_{this, "main"}, mainIsP_{this, "main_is_p"};
  Column<std::vector<double>> mainValue_{this, "main_value"}, mainStrth_{this, "main_strth"};
  Column<std::vector<int>> sub_{this, "sub"}, subIsP_{this, "sub_is_p"};
};

TABLE(SpiritEquipTable, spiritEquip)
TABLE(SpiritTable, spirit)

}  // namespace vyn
