#include "game/items/equip/equip_item.h"

#include "base/text/format.h"
#include "game/items/common/item_texts.h"

namespace vyn {

void EquipItem::setParams(const Item& item) {
  constexpr int stars = 5;
  item_ = Item::from(item.toParams());
  const int max = item_->getMaxFumoStar(), level = item_->getFumoLev();
  setShown({{"stars", item_->isCollected() && max > 0}});
  node("equip")->removeAllChildren();
  if (!item_->isCollected()) return;
  showItemIcon(*node("equip"), item_->getTableID());
  for (int star = 1; star <= stars; ++star) {
    node(format("light_star%d", star))->setVisible(star <= level);
    node(format("gray_star%d", star))->setVisible(star > level && star <= max);
  }
}

}  // namespace vyn
