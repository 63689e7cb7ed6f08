#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/campus/dormitory/house.h"
#include "game/state/backpack/rune_tables.h"
#include "names/ConsumeItemType.h"
#include "names/mid.h"
#include "server/answers/items/awakening_item.h"
#include "server/growth.h"

namespace server {
using vyn::mid;

// Opens a number of one gift bag, or takes the chosen gift from it.
ANSWER(mid::EXCHAGE_CODE_HERO) {
  const vyn::ItemTable& items = *vyn::tables::item;
  const int item = request["item_id"].toInt(), gift = request["gift_id"].toInt();
  const int64_t count = request["num"].integer(1);
  const bool isTooEarly =
      !items.chooseGift(item).empty() && items.level(item) > player["lev"].integer();
  if (count < 1 || isTooEarly || !isInTable(items.gifts(item), gift)) throw Refusal{notPossible};
  takeItem(player, item, count);
  return {{"awards", grantGift(player, gift, count)}};
}

// The request names only what the player wants, so no two items lead to the same one.
ANSWER(mid::EXCHANGE_ITEM) {
  const vyn::ItemTable& items = *vyn::tables::item;
  const int wanted = request["item_id"].toInt();
  requireRoom(player, {{wanted, 1}});
  for (const Value& held : Value(player["items"])) {
    const int item = held["table_id"].toInt();
    if (!isInTable(items.canExchangeItem(item), wanted)) continue;
    takeItem(player, item, 1);
    grant(player, {{wanted, 1}});
    return Value::record();
  }
  throw Refusal{notEnough};
}

ANSWER(mid::GET_AWAKE_ITEM) {
  const auto& missions = Registered<AwakeningItem>::all();
  const int item = missions.empty() ? 0 : missions.front().item(player);
  const int64_t count = request["item_num"].integer(1);
  if (item == 0 || count < 1) throw Refusal{notPossible};
  requireRoom(player, {{item, count}});
  takeItem(player, vyn::tables::misc->awakeItem, count);
  grant(player, {{item, count}});
  return {{"item_id", item}, {"item_num", count}};
}

ANSWER(mid::GET_PET_STYLE_FORM_ITEM) {
  const int item = request["item_id"].toInt();
  if (vyn::tables::item->subType(item) != vyn::ConsumeItemType::PET_HOME_STYLE)
    throw Refusal{notPossible};
  for (const Value& record : Value(player["pets"])) {
    const Ref<Pet> pet = Pet::from(record);
    if (pet->getFirstTableID() != vyn::tables::item->stylePet(item)) continue;
    if (pet->checkHomeStyleIsUsed(item)) break;
    takeItem(player, item, 1);
    Value styles = pet->getHomeStyles();
    petOf(player, record["pet_id"]).set("active_style", item).set("pet_styles", styles.add(item));
    return {{"active_style", item}, {"pet_styles", styles}};
  }
  throw Refusal{notPossible};
}

ANSWER(mid::EXCHANGE_DORM_KEY) {
  const int key = request["item_id"].toInt(), each = vyn::materialForKey(key);
  const int64_t count = request["item_num"].integer();
  if (count < 1 || each == 0) throw Refusal{notPossible};
  const std::vector<Gift> cement{{vyn::tables::misc->expandCostItem, each * count}};
  requireRoom(player, cement);
  takeItem(player, key, count);
  grant(player, cement);
  return Value::record();
}

// Only other players have runes, which they show once they are at their last level.
ANSWER(mid::LOAD_RUNE) {
  const std::vector<int>& runes = vyn::tables::rune->ids();
  const int id = request["rune_id"].toInt();
  if (id < 1 || runes.empty() || request["player_id"] == player["player_id"])
    throw Refusal{notPossible};
  return {{"rune_id", id},        {"table_id", vyn::inTurn(runes, id)},
          {"star", 3 + id % 3},   {"power_lev", 15},
          {"rarity", 2 + id % 4}, {"attr_main_id", 1},
          {"attr_extra_id", 2},   {"attr_extra_value", 500 + id % 9 * 100},
          {"attr_bonus_1_id", 3}, {"attr_bonus_1_value", 200 + id % 40 * 10}};
}

}  // namespace server
