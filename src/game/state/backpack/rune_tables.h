#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The sets that runes belong to.
struct RunesetTable : ConfigTable {
  Column<int> sellRatio{this, "sell_ratio"};  // in parts of DECIMAL_BASE
  RunesetTable() { parse("runeset"); }
  const std::vector<int>& getSetIDList() const { return ids(); }
};

// Runes by their table id, and what their attributes, stars and rarities mean.
struct RuneTable : ConfigTable {
  Column<std::string> getMainName{this, "name"};
  Column<std::string> getRuneImage{this, "image"};
  Column<int> getSlot{this, "slot"}, getRuneSet{this, "set"};
  RuneTable() { parse("rune"); }

  const std::string& getAttrName(int attr) const { return attrs_.name(attr); }
  const std::string& getPrefixName(int attr) const { return attrs_.prefix(attr); }
  bool isRatio(int attr) const { return attrs_.isRatio(attr); }
  int getMainValue(int attr, int star, int level) const {
    return star * (attrs_.base(attr) + level * attrs_.step(attr));
  }

  const std::string& getSuffixName(int rarity) const { return rarities_.suffix(rarity); }
  const std::string& getBackground(int rarity, bool isCircle) const {
    return isCircle ? rarities_.circle(rarity) : rarities_.square(rarity);
  }

  int getUnequipPrice(int star) const { return stars_.unequip(star); }
  int getPowerupPrice(int level, int star) const { return (level + 1) * stars_.powerup(star); }
  int getBaseSellPrice(int slot, int star) const { return nth(stars_.sell(star), slot); }
  // In parts of DECIMAL_BASE.
  int getSellRatio(int set, int rarity, int extraAttr) const;

 private:
  struct Attrs : ConfigTable {
    Column<std::string> name{this, "name"}, prefix{this, "prefix"};
    Column<bool> isRatio{this, "is_ratio"};
    Column<int> base{this, "base"}, step{this, "step"}, sellRatio{this, "sell_ratio"};
    Attrs() { parse("rune_attr"); }
  } attrs_;
  struct Rarities : ConfigTable {
    Column<std::string> suffix{this, "suffix"}, circle{this, "circle"}, square{this, "square"};
    Column<int> sellRatio{this, "sell_ratio"};
    Rarities() { parse("rune_rarity"); }
  } rarities_;
  struct Stars : ConfigTable {
    Column<int> unequip{this, "unequip_price"}, powerup{this, "powerup_price"};
    Column<std::vector<int>> sell{this, "sell_price"};  // by slot
    Stars() { parse("rune_star"); }
  } stars_;
};

TABLE(RuneTable, rune)
TABLE(RunesetTable, runeset)

inline int RuneTable::getSellRatio(int set, int rarity, int extraAttr) const {
  return tables::runeset->sellRatio(set) + rarities_.sellRatio(rarity) +
         attrs_.sellRatio(extraAttr);
}

}  // namespace vyn
