#include "server/belongings.h"

#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/function_open.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/tables/vip.h"
#include "engine/core/random.h"
#include "game/state/player/player_table.h"
#include "game/ui/rewards/reward.h"
#include "names/FunctionID.h"
#include "names/ItemType.h"
#include "server/deeds.h"
#include "server/mail.h"

namespace server {

void requireOwnID(const Value& request, const Value& player) {
  const Value& asked = request["player_id"];
  if (!asked.isNothing() && asked != player["player_id"]) throw Refusal{notPossible};
}

void deposit(Value& player, const char* money, int64_t price) {
  if (price < 0 || player[money].integer() < price) throw Refusal{notEnough};
  player.set(money, player[money].integer() - price);
}

void pay(Value& player, const char* money, int64_t price) {
  deposit(player, money, price);
  countDeed(player, {.name = std::string(deed::spent) + money, .count = price});
}

void earn(Value& player, const char* money, int64_t amount) {
  player.set(money, player[money].integer() + amount);
}

std::vector<int> openFunctions(const Value& player) {
  const auto& functions = *vyn::tables::functionOpen;
  std::vector<int> open;
  for (int id : functions.ids()) {
    if (functions.is_open(id, player["lev"].toInt(), player["stage"].toInt(),
                          player["vip"].toInt())) {
      open.push_back(id);
    }
  }
  return open;
}

// Some parts of the game come with a first thing to use in them.
static void giveFirstItem(Value& player, int function) {
  double item = 0;
  if (function == vyn::FunctionID::ID_PET) item = vyn::tables::misc->firstEgg;
  if (function == vyn::FunctionID::ID_ACT_CENTRE) item = vyn::tables::misc->eventCentreOpenBook;
  const int id = static_cast<int>(item);
  if (id != 0 && itemCount(player, id) == 0) grant(player, {{id, 1}});
}

void gainExp(Value& player, int64_t exp) {
  const std::vector<int> openBefore = openFunctions(player);
  earn(player, "exp", exp);
  const auto& levels = *vyn::tables::player;
  int64_t level = player["lev"].integer();
  while (level < player["max_lev"].integer() && levels.has(level + 1) &&
         player["exp"].integer() >= levels.totalExp(level)) {
    earn(player, "energy", levels.awardEnergy(level));
    player.set("lev", ++level);
  }
  for (int function : openFunctions(player)) {
    if (!isInTable(openBefore, function)) giveFirstItem(player, function);
  }
}

void gainVipExp(Value& player, int64_t exp) {
  if (exp <= 0) return;
  earn(player, "charge", exp);
  const int reached = vyn::tables::vip->getVipLev(player["charge"].integer());
  player.set("vip", std::max(player["vip"].toInt(), reached));
}

void charge(Value& player, int64_t paid) {
  gainVipExp(player, paid);
  countDeed(player, {.name = deed::charged, .count = paid});
}

// -- Items

namespace {

// The place of the record whose field holds the number; the list's size when there is none.
size_t placeOf(const Value& list, const char* field, int64_t number) {
  size_t place = 0;
  while (place < list.size() && list[place][field].integer() != number) ++place;
  return place;
}

// Returns how many a full stack had no room for.
int64_t changeItem(Value& player, int item, int64_t change) {
  Value& items = player.edit("items");
  const size_t place = placeOf(items, "table_id", item);
  const bool isNew = place == items.size();
  if (isNew) items.add({{"table_id", item}, {"item_num", 0}});
  const int64_t held = items[place]["item_num"].integer(), count = held + change;
  if (count <= 0) {
    items.remove(place);
    return 0;
  }
  // As in the client's bag, only what joins a stack is cut.
  const int64_t stack = vyn::tables::item->stack(item);
  const bool isTooMuch = stack > 0 && change > 0 && !isNew && count > stack;
  items.edit(place).set("item_num", isTooMuch ? stack : count);
  return isTooMuch ? count - stack : 0;
}

}  // namespace

int64_t itemCount(const Value& player, int item) {
  const Value& items = player["items"];
  return items[placeOf(items, "table_id", item)]["item_num"].integer();
}

void takeItem(Value& player, int item, int64_t count) {
  if (count < 0 || itemCount(player, item) < count) throw Refusal{notEnough};
  changeItem(player, item, -count);
  countDeed(player, {.name = deed::itemSpent, .id = item, .count = count});
}

std::vector<Gift> giftsOf(const std::vector<int>& ids, const std::vector<int>& counts) {
  std::vector<Gift> gifts;
  for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
    gifts.push_back({ids[i], counts[i]});
  }
  return gifts;
}

Value grant(Value& player, const std::vector<Gift>& gifts) {
  Value rewards = Value::list();
  for (const Gift& gift : gifts) {
    int64_t came = gift.count;
    if (vyn::tables::item->type(gift.item) == vyn::ItemType::ESSENCE) {
      earn(player.edit("essences"), std::to_string(gift.item).c_str(), came);
    } else {
      const int64_t excess = changeItem(player, gift.item, gift.count);
      const int64_t fitted = std::max<int64_t>(gift.count - excess, 0);
      countDeed(player, {.name = deed::itemGot, .id = gift.item, .count = fitted});
      if (vyn::tables::item->stackMail(gift.item) == 0) {
        came = fitted;
      } else if (excess > 0) {
        mailExcess(player, {gift.item, excess});
      }
    }
    rewards.add({{"table_id", gift.item}, {"item_num", came}});
  }
  return rewards;
}

void requireRoom(const Value& player, const std::vector<Gift>& goods) {
  const auto fits = [&player](const Gift& part) {
    return part.count <= vyn::tables::item->room(part.item, itemCount(player, part.item));
  };
  if (!goods.empty() && std::ranges::none_of(goods, fits)) throw Refusal{bagIsFull};
}

Value grantReward(Value& player, const Gift& gift) {
  if (vyn::tables::hero->has(gift.item)) return grantHero(player, gift.item);
  const std::string& money = vyn::tables::asset->backendName(gift.item);
  if (money.empty()) return grant(player, {gift})[0];
  if (money == "exp") {
    gainExp(player, gift.count);
  } else {
    earn(player, money.c_str(), gift.count);
  }
  return {{"table_id", -1}, {"type", money}, {"item_num", gift.count}};
}

std::vector<Gift> goodsOfGift(int gift, int64_t times) {
  std::vector<Gift> goods;
  for (const vyn::Reward& part : vyn::rewardsOfGift(gift)) {
    goods.push_back({part.id, part.count * times});
  }
  return goods;
}

std::vector<Gift> unwrapGift(const Value& player, int gift, int64_t times) {
  const vyn::GiftTable& table = *vyn::tables::gift;
  std::vector<Gift> contents, goods = goodsOfGift(gift);
  if (const int more = table.badgeByVip(gift, player["vip"].integer())) {
    goods.push_back({vyn::tables::asset->getIdByBackendName("guild_coin").value(), more});
  }
  auto add = [&contents](int item, int64_t count) {
    const auto same = std::ranges::find(contents, item, &Gift::item);
    if (same == contents.end() || vyn::tables::hero->has(item))
      return contents.push_back({item, count});
    same->count += count;
  };
  for (int64_t i = 0; i < times; ++i) {
    for (const Gift& part : goods) add(part.item, part.count);
    for (int box : table.drops(gift)) {
      const std::vector<int> items = vyn::tables::dropbox->itemIDs(box);
      if (items.empty()) continue;
      const int drawn = engine::dice().whole(0, static_cast<int>(items.size()) - 1);
      add(items[drawn], vyn::tables::dropbox->itemNums(box)[drawn]);
    }
  }
  return contents;
}

Value grantGift(Value& player, int gift, int64_t times) {
  Value rewards = Value::list();
  for (const Gift& part : unwrapGift(player, gift, times)) rewards.add(grantReward(player, part));
  gainVipExp(player, vyn::tables::gift->vipExp(gift) * times);
  return rewards;
}

// -- Heroes

Value& heroOf(Value& player, const Value& partnerID) {
  Value& heroes = player.edit("heros");
  const size_t place = placeOf(heroes, "partner_id", partnerID.integer());
  if (partnerID.isNothing() || place == heroes.size()) throw Refusal{notPossible};
  return heroes.edit(place);
}

bool ownsHero(const Value& player, int tableID) {
  return std::ranges::any_of(player["heros"], [&](const Value& hero) {
    return vyn::getOriginHeroId(hero["table_id"].toInt()) == vyn::getOriginHeroId(tableID);
  });
}

Value grantHero(Value& player, int tableID) {
  const vyn::HeroTable& table = *vyn::tables::hero;
  const int star = table.initialStar(tableID);
  if (ownsHero(player, tableID)) {
    Value pieces = grant(player, {{table.stoneID(tableID), vyn::TotalStarSuipian[star]}})[0];
    return pieces.set("to_stone", true);
  }
  const int64_t number = player["last_hero"].integer() + 1;
  player.set("last_hero", number);
  Value hero{{"partner_id", number}, {"table_id", tableID}, {"star", star}, {"lev", 1}, {"exp", 0}};
  if (vyn::isSuperHero(tableID)) {
    hero.set("partner_id", number + static_cast<int64_t>(vyn::tables::misc->superPartnerInitID));
    hero.set("partner_type", vyn::PartnerType::SUPER);
  }
  for (const char* field : {"book_shelf_lev", "conquer_lev", "conquer_loop_id"}) {
    hero.set(field, player[field]);
  }
  player.edit("heros").add(hero);
  countDeed(player, {.name = deed::heroGained, .id = tableID});
  return hero.set("is_partner", true);
}

}  // namespace server
