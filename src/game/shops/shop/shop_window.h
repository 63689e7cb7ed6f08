#pragma once

#include "base/tables/shop.h"
#include "base/windows/base_window.h"
#include "game/shops/shop/shop.h"
#include "game/shops/shop/shop_money.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// A shop with its keeper, its shelves and its money, opened with {shop_type}. A feature's own one
// has the layout windows/shop/main, and says only what differs:
//
//   class FishShopWindow : public ShopWindow {
//     std::vector<int> getOpenList() const override { return {ShopType::FISH_GAMBLING}; }
//     void updateTime() override { label("txt_time")->setText(seasonText()); }
//   };
//
// A single shop has no tabs and no choice of shops, and one without a price for new goods no button
// for them. The bar shows the money that the shop's row names, and keeps itself up to date.
class ShopWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void loadState(Done loaded) override;
  void showState() override;

  // Goes to another shop; if that isn't open, to the general store.
  void updateNewShop(int shopType);
  void upadteEco();

 protected:
  // One place on the shelves, as it looks.
  struct Ware {
    Reward goods;
    std::string name;
    int64_t price = 0;
    std::string priceText = {};  // in place of the price, for real money
    ShopMoney money = {};
    int discount = 0;       // in percent
    int left = -1;          // purchases; below 0: unlimited
    std::string note = {};  // in place of how many are left
    bool isLocked = false;  // the note says until when
    std::function<void()> choose = {};
  };

  virtual std::vector<int> getOpenList() const;  // the tabs
  virtual bool isOpen(int shopType) const;
  virtual void loadGoods(Done done);
  virtual std::vector<Ware> wares();
  virtual void updateView_();  // everything that depends on the goods
  virtual void updateTime();   // the label "txt_time"
  virtual std::string secondsToString(int64_t seconds) const;
  virtual void updateAssetsContainer();  // builds the bar of money
  virtual std::optional<int64_t> refreshCost() const;
  virtual Value refreshQuestion(int64_t cost) const;
  virtual bool mayRefresh(int64_t) const { return true; }  // if not, says why
  virtual void refresh();
  virtual std::string detailWindow() const { return "shop_detail_window"; }
  virtual std::string changeWindow() const { return "shop_change"; }

  void loadShopInfo();
  void updateItems();
  void updateCost();
  void resetScrollNode();
  // Counts down to new goods, and loads them. 0 is never, and shows no time.
  void showRenewal(int64_t time, const std::string& words = "SHOP_NEW_GOODS_IN");
  void showMoney(std::vector<EcoSlot> slots);

  Shop& shop_ = model<Shop>();
  int shopType_ = 0;
  std::vector<int> openList;

 private:
  void offerRefresh();
  void loadOpenList();
  void updateLeftHeroImg();
  void showWare(LayoutHost& cell, const Ware& ware);
  Ware parcel();
  void offerAllForGold();
  void say(const ShopTable::Line& line);
  void traderLeaves();

  bool hasGoods_ = false;    // those of shopType_
  int64_t leavingTime_ = 0;  // of a trader; 0 for one who stays
};

// The window "shop_change": the signs of the open shops. It is opened with the name of the shop
// `window` that goes to the chosen one, and with its `tabs`.
class ShopChangeWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;

 protected:
  virtual void initShopList();
  virtual void initShopItemCell(LayoutHost& cell, int shopType);

  Shop& shop = model<Shop>();
  std::vector<int> shopOpenList;

 private:
  std::string window_;
  std::vector<int> tabs_;
};

}  // namespace vyn
