#include "game/shops/shop/shop_money.h"

#include "base/tables/item.h"
#include "base/tables/shop.h"
#include "game/ui/window.h"
#include "names/EconomicType.h"
#include "names/currencyType.h"

namespace vyn {

const std::string& ShopMoney::name() const {
  return stone ? tables::item->name(stone) : tables::shopMoney->name(type);
}

const std::string& ShopMoney::icon() const {
  return stone ? tables::item->icon(stone) : tables::shopMoney->icon(type);
}

int64_t ShopMoney::held() const {
  if (type == currencyType::STONE)
    return std::max(itemCount(stone), itemCount(tables::misc->spaceShopItem));
  const std::string& field = tables::shopMoney->field(type);
  return field.empty() ? itemCount(itemFor(0)) : selfPlayer().changingFields()[field].integer();
}

int ShopMoney::itemFor(int64_t price, int64_t starCoins) const {
  if (type == currencyType::STONE && starCoins >= price) return tables::misc->spaceShopItem;
  return stone ? stone : tables::shopMoney->item(type);
}

Reward ShopMoney::of(int64_t price) const {
  const std::string& field = tables::shopMoney->field(type);
  return field.empty() ? Reward{itemFor(price), price} : coins(field, price);
}

EcoSlot ShopMoney::slot() const {
  if (type == currencyType::CRYSTAL) return {.type = EconomicType::CRYSTAL, .hasAddButton = true};
  if (type == currencyType::MANA) return {.type = EconomicType::MANA, .hasAddButton = true};
  const std::string& field = tables::shopMoney->field(type);
  if (!field.empty()) return {.money = field};
  return {.type = itemFor(0), .icon = icon()};
}

}  // namespace vyn
