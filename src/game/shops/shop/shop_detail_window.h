#pragma once

#include "game/shops/shop/shop_money.h"
#include "game/ui/dialogs/count_dialog.h"

namespace vyn {

// The window "shop_detail_window": one of a shop's goods, and how many of it to buy. Its params are
// those of ShopItemRecord::detailParams(). Goods that the Shop model doesn't keep add `max`, a
// number or a function that returns it, and `buy`, which gets {num, done} and calls `done` after a
// success; a `name` and a `desc` replace the item's.
class ShopDetailWindow : public CountWindow {
 public:
  void willOpen(const Value& params) override;
  void showState() override;

 protected:
  virtual std::string description() const;
  Value goods_;  // the params

 private:
  void buy(const Value& params, int count, Done done);
};

}  // namespace vyn
