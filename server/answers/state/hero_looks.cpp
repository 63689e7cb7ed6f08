#include <algorithm>

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/state/hero/skins/skin_tables.h"
#include "names/mid.h"
#include "server/growth.h"

namespace server {
using vyn::mid;

namespace {

constexpr int keptForGood = -1;

// Refuses an item that is no skin of this hero.
int modelOfSkin(const Value& hero, const Value& item) {
  const std::vector<int>& skins = vyn::tables::hero->skinItem(Hero::from(hero)->getFirstTableID());
  if (!isInTable(skins, item.toInt())) throw Refusal{notPossible};
  return vyn::tables::item->skinModel(item.toInt());
}

int64_t skinEnd(const Value& hero, int model) {
  return hero["skin_ids"][std::to_string(model)].integer();
}

bool ownsSkin(const Value& hero, int model, int64_t now) {
  return skinEnd(hero, model) == keptForGood || skinEnd(hero, model) >= now;
}

}  // namespace

// Makes a skin from the bag the hero's own, or puts on one that it has.
ANSWER(mid::SKIN_ON) {
  Value hero = heroOf(player, request["partner_id"]);
  const int item = request["item_id"].toInt(), model = modelOfSkin(hero, item);
  const int lasts = vyn::tables::item->skinLastTime(item);
  const bool keepsItNow =
      lasts == 0 && skinEnd(hero, model) != keptForGood && itemCount(player, item);
  const bool usesItem = keepsItNow || !ownsSkin(hero, model, world.now());
  if (usesItem) {
    takeItem(player, item, 1);
    hero.edit("skin_ids").set(std::to_string(model), lasts > 0 ? world.now() + lasts : keptForGood);
  } else {
    hero.set("current_skin_id", model);
  }
  heroOf(player, request["partner_id"]) = hero;
  return {{"current_skin_id", hero["current_skin_id"].integer()},
          {"skin_ids", hero["skin_ids"]},
          {"remove_item", usesItem ? 1 : 0}};
}

ANSWER(mid::SKIN_CANCEL) {
  heroOf(player, request["partner_id"]).set("current_skin_id", 0);
  return Value::record();
}

// The item 0 stands for the plain look, 1 for the awakened one.
ANSWER(mid::USE_ILLUSION_SKIN_ITEM) {
  Value& hero = heroOf(player, request["partner_id"]);
  int look = request["item_id"].toInt();
  if (look == 1 && !Hero::from(hero)->isAwaken()) throw Refusal{notPossible};
  if (look != 0 && look != 1) {
    look = modelOfSkin(hero, look);
    if (!ownsSkin(hero, look, world.now())) throw Refusal{notPossible};
  }
  hero.set("illusion_skin_id", look);
  return {{"illusion_skin_id", look}};
}

ANSWER(mid::UNLOCK_DYNAMIC_CARD) {
  const vyn::SkinDynamicTable& table = *vyn::tables::skinDynamic;
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  const int model = request["model_id"].toInt();
  if (table.partnerID(model) != hero->getFirstTableID() || !table.cost(model) ||
      !table.num(model) || hero->isUnlockDynamicCard(model)) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", *table.cost(model));
  takeItem(player, vyn::tables::misc->getValue("dymisic_item").toInt(), *table.num(model));

  Value& record = heroOf(player, request["partner_id"]);
  Value reply;
  for (const auto& [field, added] :
       {std::pair("unlocked_dynamic_card", model), std::pair("dynamic_card_state", 1)}) {
    std::vector<int> list = vyn::splitToNumber(record[field].text(), '|');
    list.push_back(added);
    record.set(field, vyn::joinText(list, "|"));
    reply.set(field, record[field]);
  }
  return reply;
}

ANSWER(mid::SHOW_DYNAMIC_CARD) {
  Value& hero = heroOf(player, request["partner_id"]);
  const std::vector<int> cards = vyn::splitToNumber(hero["unlocked_dynamic_card"].text(), '|');
  std::vector<int> states = vyn::splitToNumber(hero["dynamic_card_state"].text(), '|');
  const auto card = std::ranges::find(cards, request["model_id"].toInt());
  if (card == cards.end()) throw Refusal{notPossible};
  states.resize(cards.size());
  states[card - cards.begin()] = request["is_show"].integer() == 1;
  hero.set("dynamic_card_state", vyn::joinText(states, "|"));
  return Value::record();
}

ANSWER(mid::HERO_COLLOCATION) {
  heroOf(player, request["partner_id"]).set("is_like", request["is_like"].integer() == 1 ? 1 : 0);
  return Value::record();
}

}  // namespace server
