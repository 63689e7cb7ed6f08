#pragma once

#include "game/ui/dialogs/count_dialog.h"

namespace vyn {

// The window "sell_detail": sells a number of the item `itemID`, or takes inscriptions and room
// keys apart. A window that trades in another way derives from it, with the layout
// windows/backpack_window/sell: its layout() calls this one, sets the price, and ends with
// updateNum().
class SellDetailWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void showState() override { layout(); }

 protected:
  virtual int64_t maxCount() const;
  virtual Reward rewardPerUnit() const;
  virtual void layout();
  virtual void sell();  // the button
  void updateNum();

  int itemID = 0;
  int currentNum = 0;
  int64_t unitPrice = 0;
  CountPicker picker_;
};

}  // namespace vyn
