#pragma once

#include <optional>

#include "base/registered.h"
#include "game/items/backpack/backpack_window.h"

namespace vyn {

// What the bag's second button does with the selected item. The first action in this order that
// matches the item is used, so a feature with items of its own says
//
//   const Registered<ItemAction> kites{{ItemAction::Kite, isKiteItem, flyKite}};
//
// An action that changes the bag calls updateItems() afterwards.
struct ItemAction {
  // clang-format off
  enum Order {
    Detail, AwakeWish, Energy, Fragment, SummonCoupon, Exchange, ChristmasAward, DiscountCard, Skin,
    PetHomeStyle, Expired, RareChoice, HeroChoice, GiftBag, Kite, Magic, SkillPoint, Favor,
    OpenActivity
  } order;
  // clang-format on
  bool (*matches)(int item);
  void (*run)(BackpackWindow& bag, int item);
  const char* label = nullptr;  // the key of the button's text, if that isn't "Use"
};

// An item that no action matches shows its details.
void useItem(BackpackWindow& bag, int item);
const char* itemActionLabel(int item);

// Asks first; the action runs once the question has closed.
void askBeforeUse(BackpackWindow& bag, const std::string& question, Value action);

}  // namespace vyn
