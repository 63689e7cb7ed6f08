#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// Asks before a step that uses up many things at once. Its params are `heroName` and `items`, a
// list of {table_id, item_num} in which 0 stands for gold. The callback gets true or false once the
// window has closed; after a tap beside it, nothing.
class CostTipWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;

 protected:
  static Ref<BaseWindow> open(std::string_view name, Value params, Value callback);
  virtual void answer(bool agreed);

 private:
  Value callback_;
};

// "advanced_tip": before the next colour is reached with one tap. With `isPet` it doesn't mention
// enchanting.
class AdvancedTipWindow : public CostTipWindow {
 public:
  static Ref<BaseWindow> open(Value params, Value callback) {
    return CostTipWindow::open("advanced_tip", std::move(params), std::move(callback));
  }
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void didClose(const Value& params) override;

 protected:
  void answer(bool agreed) override;
};

// "selfdrink_tip": before all the experience up to the highest level is drunk.
class SelfDrinkTipWindow : public CostTipWindow {
 public:
  static Ref<BaseWindow> open(Value params, Value callback) {
    return CostTipWindow::open("selfdrink_tip", std::move(params), std::move(callback));
  }
  void willOpen(const Value& params) override;
};

}  // namespace vyn
