#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What a gift holds: items with their numbers, money, and boxes that hold a surprise.
struct GiftTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> items{this, "items", zeroIsNone};
  Column<std::vector<int>> itemNum{this, "item_nums", zeroIsNone};
  Column<std::vector<int>> drops{this, "drops"};
  Column<int> crystal{this, "crystal"};
  Column<int> mana{this, "mana"};
  Column<int> arenaCoin{this, "arena_coin"};
  Column<int> marchCoin{this, "march_coin"};
  Column<int> luckyCoin{this, "lucky_coin"};
  Column<int> skinFragment{this, "skin_fragment"};
  Column<int> exp{this, "exp"};
  Column<int> soul{this, "soul"};
  Column<int> badge{this, "badge"};
  Column<int> exBadge{this, "ex_badge"};
  Column<int> vip{this, "vip"};
  Column<int> vipExp{this, "vip_exp"};
  Column<int> skinCoin{this, "skin_coin"};
  Column<int> energy{this, "energy"};
  GiftTable() { parse("gift"); }

  int spiritStone(int id) const { return soul(id); }
  // The guild coins that come on top of `badge` from the gift's VIP level on.
  int badgeByVip(int id, int64_t level) const { return level >= vip(id) ? exBadge(id) : 0; }
};

// What may come out of a box, a row for each item.
struct DropboxTable : ConfigTable {
  DropboxTable() { parse("dropbox", "dropbox_id"); }

  std::vector<int> itemIDs(int box) const { return itemID_.all(box); }
  std::vector<int> itemNums(int box) const { return itemNum_.all(box); }

 private:
  Column<int> itemID_{this, "item_id"}, itemNum_{this, "item_num"};
};

// The kinds of money, by number and by the name that code and server use ("skin_coin").
struct EcoTypeTable : ConfigTable {
  EcoTypeTable() { parse("eco_type"); }

  // The picture. Empty for a kind that isn't there.
  const std::string& getEcoPathByID(int id) const { return getEcoPath(codeName_(id)); }
  const std::string& getEcoPath(const std::string& name) const { return picture_(idOf(name)); }
  const std::string& getGainDes(const std::string& name) const { return gain_(idOf(name)); }
  const std::string& getDes(const std::string& name) const { return desc_(idOf(name)); }

 private:
  int idOf(const std::string& name) const { return ids_(name).empty() ? 0 : ids_(name).back(); }

  Column<std::string> codeName_{this, "code_name"};
  Column<std::string> picture_{this, "res"};
  Column<std::string> gain_{this, "gain_type", lines};
  Column<std::string> desc_{this, "desc"};
  Index<std::string> ids_{&codeName_};
};

// Where items of a kind come from.
struct GainTypeDescTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  GainTypeDescTable() { parse("gain_type_desc", "type"); }
};

TABLE(GiftTable, gift)
TABLE(DropboxTable, dropbox)
TABLE(EcoTypeTable, ecoType)
TABLE(GainTypeDescTable, gainTypeDesc)

}  // namespace vyn
