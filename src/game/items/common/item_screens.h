#pragma once

#include "base/vyn.h"

// Interfaces by which the bag's windows call other open screens. A screen derives from the class
// that is listed with its name.
namespace vyn {

// "hero_gift_box": the player has chosen how many presents to give, as {gift_id, gift_num,
// partner_id}. It sends them, and takes them out of the bag.
class GiftBoxScreen {
 public:
  virtual ~GiftBoxScreen() = default;
  virtual void addFavorOrMarried(const Value& params, const Ref<Node>& itemNode) = 0;
};

}  // namespace vyn
