#pragma once

#include <map>

#include "base/models/model.h"
#include "base/registered.h"

namespace vyn {

// One place on a shop's shelves.
struct ShopItemRecord {
  static constexpr int maxAtOnce = 999;  // purchases

  int index = 0;    // of the slot, from 1
  int item_id = 0;  // -1 is crystals
  int64_t item_num = 0;
  int buy_times = 0, isbuy = 0;
  int64_t sell_price = 0;  // of one purchase, with the discount taken off
  int sell_type = 0;       // a row of shop_money
  int discount = 0;        // in percent
  int stone_id = 0;        // the pieces, if the price is in pieces

  static ShopItemRecord from(const Value& record);
  // What "shop_detail_window" and its like are opened with.
  Value detailParams(int shopType) const;
};

// The shops, by ShopType: which are open, and the goods of those that were visited. Load the list
// before opening one; openFeature("shop", {{"shop_type", type}}) does both.
//
// A shop is made of rows: one in shop_config, and its goods in shop_goods.
class Shop : public BaseModel {
 public:
  void onRegister() override;

  // -- Requests. The params name the shop by `shop_type`.

  void loadShopList(const Value& params = {}, Done done = {});
  // Calls back at once while the loaded goods are still on sale.
  void loadShopInfo(const Value& params, Done done = {});
  void refreshShop(const Value& params, Done done = {});
  void buy(const Value& params, Done done = {});       // {index, num}
  void buyMulti(const Value& params, Done done = {});  // {list, nums}, of slots
  void closeShop(int shopType);
  // A trader's parcel, or {skin, kind, price} of the skin mall. The reply's `items` go to the bag.
  void buyExclusiveShop(const Value& params, Done done = {});
  void loadSkinShopInfo(const Value& params, Done done = {});  // `done` is called only on success

  // -- One shop

  bool isLoaded(int shopType) const { return status(shopType).loaded; }
  bool isOpen(int shopType) const { return status(shopType).open; }
  // Whether new goods have come since these were loaded.
  bool canAutoRefresh(int shopType) const;
  static bool isOutOfDate(int shopType, int64_t since, int64_t now);  // 0: never loaded
  int64_t nextRenewal(int shopType) const;                            // in server time; 0 for never
  bool isCountDown(int shopType) const;     // a trader who stays for a while
  int64_t getLastTime(int shopType) const;  // seconds since that trader came
  const std::vector<ShopItemRecord>& items(int shopType) const;
  const ShopItemRecord* item(int shopType, int index) const;
  int refreshTimes(int shopType) const;  // paid for today

  // The hero whose pieces a trader's parcel holds.
  struct HotHero {
    int hot_hero = 0;
    int64_t cost_stone = 0;
    int is_awarded = 0;
    bool operator==(const HotHero&) const = default;
  };
  const HotHero& hotHero(int shopType) const;
  // Has `discounted`, the offers of the skin mall that cost less now.
  const Value& getSkinInfo() const { return ownSkin_; }

  // -- The open ones, by rising type

  const std::vector<int>& getOpenList() const { return openList_; }
  size_t getOpenNum() const { return openList_.size(); }
  const std::vector<int>& getGuildOpenList() const { return guildOpenList_; }
  size_t getGuildOpenNum() const { return guildOpenList_.size(); }
  std::vector<int> getShownOpenList() const;  // without those that belong to a feature
  void updateOpenList();

 private:
  struct Status {
    bool loaded = false, open = false, countDown = false;
    int64_t received = 0;  // the server time at which the goods came
  };
  const Status& status(int shopType) const;
  void setStatus(int shopType, Status status);

  void onShopList_(const Value& reply);
  void onShopInfo_(const Value& reply);
  void trade(Ask& request, int shopType, int index);
  void onShopBuy_(const Value& reply);
  void onShopMultiBuy_(const Value& reply);
  void onOpenShop_(const Value& params);

  std::map<int, std::vector<ShopItemRecord>> items_;
  std::map<int, int> refreshTimes_;
  std::map<int, int64_t> openTimes_;
  std::map<int, Status> statuses_;
  std::map<int, HotHero> hotHero_;
  std::vector<int> openList_, guildOpenList_;
  Value ownSkin_ = Value::record();
};

// The chapters of the guild's campaign, registered by the guild. Without it their shops are closed.
struct GuildChapters {
  // With is_open, chapter_version and start_time. Nothing for a chapter that isn't there, and while
  // the chapters or the campaigns aren't loaded.
  Value (*chapter)(int id);
  int64_t (*joinTime)();
};

}  // namespace vyn
