#pragma once

#include <map>

#include "base/data/config_table.h"
#include "base/models/model.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// The heroes (table ids) of which the magic shop offers one, by slot.
struct MagicSummonListTable : ConfigTable {
  Column<std::vector<int>> getHeroId{this, "get_hero_id"};
  MagicSummonListTable() { parse("magic_summon_list"); }
};
TABLE(MagicSummonListTable, magicSummonList)

// A few slots with a hero, a scroll or a rune each. It isn't the Shop model's MAGIC.
class MagicShop : public BaseModel {
 public:
  void onRegister() override;
  void loadShopInfo(Done done = {});  // calls back at once until the offer changes
  void buy(int pos, Done done = {});
  void refresh(Done done = {});
  void unlock(Done done = {});  // one more slot

  // The item and the count that unlock one more slot; empty when there is none.
  static const std::vector<int>& unlockCost(size_t openSlots);

  int getItemType(int pos) const;  // of ItemType
  int getItemID(int pos) const;
  std::string getItemIcon(int pos) const;  // empty once it is bought
  std::string getItemName(int pos) const;
  Reward goodsIn(int pos) const;  // of a scroll, the pieces that it brings

  // By slot: table_id, item_type, item, is_bought, and the price in crystals after its discount.
  std::map<int, Value> items;
  bool isLoaded = false;
  int64_t nextRefreshTime = 0;  // 0 when the server doesn't tell it

 private:
  void onMagicShopInfo_(const Value& reply);
  void onMagicShopBuy_(const Value& reply);
  void onMagicUnlock_(const Value& reply);

  Timer noticeHandler;
};

}  // namespace vyn
