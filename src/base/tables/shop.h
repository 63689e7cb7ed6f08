#pragma once

#include "base/data/config_table.h"
#include "base/vyn.h"

namespace vyn {

// The shops by ShopType: when their goods renew, how often each may be bought, and who keeps them.
struct ShopTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> slotNum{this, "slot_num"};
  Column<int> refreshType{this, "refresh_type"};  // the money that new goods cost, of shop_money
  Column<std::string> refreshKey{this, "refresh_key"};
  Column<std::vector<int>> refreshTime{this, "refresh_time"};  // seconds of the day, rising
  Column<std::vector<int>> limitTimes{this, "limit_times"};    // by slot; 0 is no limit
  Column<std::vector<int>> money{this, "money"};               // what its bar shows, of shop_money
  // 1 for a shop of a guild's chapter, 0 for others. One that says neither is only listed when the
  // server lists it.
  Column<int> isTeamShop{this, "is_team_shop", -1};
  Column<int> teamDungeonHomologousId{this, "team_dungeon_homologous_id"};  // the chapter
  Column<int> isAlone{this, "is_alone"};  // 1: its feature opens it, listed or not

  Column<std::string> shopChangePath{this, "shop_change"};  // its picture in the choice of shops
  Column<std::string> shopChangeName{this, "shop_change_name"};
  Column<int> isDynamic{this, "is_dynamic"};  // 1: the keeper moves
  Column<std::string> dynamicImagePath{this, "dynamic_image"};
  Column<double> scaling{this, "scaling", 1};
  Column<bool> isFlip{this, "flip"};
  ShopTable() { parse("shop_config"); }

  std::map<int, int> teamDungeonHomologousIds() const;  // by shop

  // The next renewal after this second of the day, or -1 if that was the last one.
  int nextRefreshTime(int id, int secondOfDay) const;
  // The server's time at which goods that came at `since` are renewed; 0 for never.
  int64_t renewalAfter(int id, int64_t since) const;

  // -- The keeper

  Point location(int id) const;
  const std::string& imagePath(int id, bool second = false) const {
    return nth(images_(id), second ? 2 : 1);
  }
  const std::string& specialDialog(int id, bool second = false) const {
    return nth(specialDialog_(id), second ? 2 : 1);
  }
  const std::string& specialSound(int id, bool second = false) const {
    return nth(specialSound_(id), second ? 2 : 1);
  }

  struct Line {
    std::string text, sound;
    double seconds = 0;
  };
  // Any one of those for the occasion.
  Line dialogClick(int id) const { return click_.any(id); }
  Line dialogBuy(int id) const { return buy_.any(id); }
  Line dialogSoldOut(int id) const { return soldOut_.any(id); }

 private:
  struct Lines {
    Lines(const ConfigTable* table, const std::string& occasion)
        : texts(table, "dialog_" + occasion),
          sounds(table, occasion + "_sound"),
          seconds(table, "dialog_" + occasion + "_time") {}
    Line any(int id) const;

    Column<std::vector<std::string>> texts, sounds;
    Column<std::vector<double>> seconds;
  };
  Lines click_{this, "click"}, buy_{this, "buy"}, soldOut_{this, "sell_out"};
  Column<std::vector<double>> location_{this, "location"};
  Column<std::vector<std::string>> images_{this, "shop_image"};
  Column<std::vector<std::string>> specialDialog_{this, "dialog_special"};
  Column<std::vector<std::string>> specialSound_{this, "special_sound"};
};

// What shops take, by the `sell_type` of their goods: money of the player's record, or an item.
struct ShopMoneyTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> field{this, "field"};  // the server's name for it
  ShopMoneyTable() { parse("shop_money"); }

  int item(int id) const;  // 0 for what isn't kept in the bag
  const std::string& icon(int id) const;

 private:
  Column<int> item_{this, "item"};
  Column<std::string> itemKey_{this, "item_key"};  // of the misc table
  Column<std::string> icon_{this, "icon"};
};

TABLE(ShopTable, shop)
TABLE(ShopMoneyTable, shopMoney)

}  // namespace vyn
