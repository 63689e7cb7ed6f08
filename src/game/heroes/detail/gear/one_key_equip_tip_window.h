#pragma once

#include "game/heroes/growth/cost_tip.h"

namespace vyn {

// "one_key_equip_tip": before a hero's slots are filled with one tap.
class OneKeyEquipTipWindow : public CostTipWindow {
 public:
  static Ref<BaseWindow> open(Value params, Value callback) {
    return CostTipWindow::open("one_key_equip_tip", std::move(params), std::move(callback));
  }
  void willOpen(const Value& params) override;
};

}  // namespace vyn
