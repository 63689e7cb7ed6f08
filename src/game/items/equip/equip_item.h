#pragma once

#include "base/windows/widget.h"
#include "game/state/backpack/backpack.h"
#include "game/state/backpack/item.h"

namespace vyn {

// A piece of equipment with the stars of its enchanting. It keeps a copy of the item, on which
// materials can be tried out.
class EquipItem : public BaseNode {
 public:
  EquipItem() { loadRes("windows/fumo_window/fumo_equip"); }

  void setParams(const Item& item);
  void addItem(const Backpack::Entry& material) { item_->addFumo(material.itemID); }
  void removeItem(const Backpack::Entry& material) { item_->removeFumo(material.itemID); }
  const Ref<Item>& getEquipItem() const { return item_; }

 private:
  Ref<Item> item_ = Item::of(0);
};

}  // namespace vyn
