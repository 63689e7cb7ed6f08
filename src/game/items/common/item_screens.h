#pragma once

#include "base/vyn.h"

// What the windows of the bag tell other screens while those are open. Such a screen
// derives from the class beside its name.
namespace vyn {

// "hero_gift_box": the player has chosen how many presents to give, as {gift_id, gift_num,
// partner_id}. It sends them, and takes them out of the bag.
class GiftBoxScreen {
 public:
  virtual ~GiftBoxScreen() = default;
  virtual void addFavorOrMarried(const Value& params, const Ref<Node>& itemNode) = 0;
};

}  // namespace vyn
