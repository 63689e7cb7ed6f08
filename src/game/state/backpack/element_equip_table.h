#pragma once

#include "base/data/config_table.h"
#include "game/state/attributes/rate_or_number.h"

namespace vyn {

// Equipment of the elements, by the item's id. Heroes and requests refer to each piece by its own
// id instead.
struct ElementEquipTable : ConfigTable {
  Column<int> id{this, "id"};
  Column<int> element{this, "element"};
  Column<int> equipType{this, "equip_type"};  // of ElementEquipType
  Column<std::string> equipDsc{this, "equip_dsc"}, strthDsc{this, "strth_dsc"};
  Column<int> attr{this, "attr"};
  Column<std::vector<int>> skillIDs{this, "skill_id"}, buffIDs{this, "buff_id"};
  Column<double> base{this, "nums"};
  Column<double> active{this, "active", 1}, activeSP{this, "active_sp", 1};
  Column<int> partnerID{this, "partner_id"};  // the only hero who may wear it; 0 for all
  Column<std::optional<std::string>> strthDscSuffix{this, "strth_dsc_suffix"};
  Column<std::optional<int>> isHide{this, "is_hide"};
  ElementEquipTable() { parse("element_equip", "item_id"); }

  // What a level adds to the base value.
  double strth(int item, int level) const { return nth(strengths_(item), level); }
  // The value used in fights.
  RateOrNumber battleAttr(int item, int level) const {
    const RateOrNumber base = battleBase_(item);
    return {base.value + nth(battleStrengths_(item), level).value, base.isRate};
  }
  int itemID(int element) const {
    const std::vector<int>& items = items_(element);
    return items.empty() ? 0 : items.back();
  }

 private:
  Column<std::vector<double>> strengths_{this, "strth"};
  Column<RateOrNumber> battleBase_{this, "battle_nums", {}, readCell};
  Column<std::vector<RateOrNumber>> battleStrengths_{this, "battle_strth", {}, readCell};
  Index<int> items_{&id};
};
TABLE(ElementEquipTable, elementEquip)

}  // namespace vyn
