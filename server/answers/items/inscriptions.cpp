#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/state/backpack/inscription_tables.h"
#include "names/mid.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

const char* materialName(int material) {
  const std::string& name = vyn::inscriptionMoney(material);
  if (name.empty()) throw Refusal{notPossible};
  return name.c_str();
}

int inscriptionRow(int item) {
  const int row = vyn::tables::item->inscriptId(item);
  if (!vyn::tables::inscription->has(row)) throw Refusal{notPossible};
  return row;
}

// One of a row's items, by their weights.
int drawInscription(int row, int except = 0) {
  std::vector<int> items;
  std::vector<double> weights;
  int position = 0;
  for (int item : vyn::tables::inscription->itemID(row)) {
    const int weight = vyn::nth(vyn::tables::inscription->rand(row), ++position);
    if (item == except) continue;
    items.push_back(item);
    weights.push_back(weight);
  }
  if (items.empty()) throw Refusal{notPossible};
  return vyn::nth(items, vyn::weightedChoise(weights));
}

}  // namespace

// The old cost items would be exchanged as soon as the bag is opened.
VETERAN(inscriptions, Features) {
  for (int item : vyn::tables::misc->inscriptCostItems)
    takeItem(player, item, itemCount(player, item));
}

ANSWER(mid::INSCRIPTION_MAKE) {
  const vyn::InscriptionTable& table = *vyn::tables::inscription;
  const int row = request["inscript_id"].toInt(), item = drawInscription(row);
  pay(player, materialName(table.compoundMaterial(row)), table.compoundNum(row));
  if (table.compoundItemNum(row) > 0)
    takeItem(player, table.compoundItem(row), table.compoundItemNum(row));
  countDeed(player, {.name = "inscription_made", .kind = table.level(row), .id = item});
  return {{"awards", grant(player, {{item, 1}})}};
}

ANSWER(mid::INSCRIPTION_REBUILD) {
  const int item = request["item_id"].toInt(), row = inscriptionRow(item);
  if (itemCount(player, item) < 1) throw Refusal{notEnough};
  const bool withCrystals = request["use_crystal"].integer() == 1;
  if (withCrystals) {
    pay(player, "crystal", vyn::tables::inscription->changeCrystal(row));
  } else {
    pay(player, "mana", vyn::tables::inscription->changeGold(row));
  }
  const int drawn = drawInscription(row, withCrystals ? item : 0);
  player.set("inscription_redo", {{"from", item}, {"to", drawn}});
  return {{"item_id", drawn}};
}

ANSWER(mid::INSCRIPTION_SAVE_REBUILD) {
  const Value redo = player["inscription_redo"];
  if (!redo || redo["from"].toInt() != request["item_id"].toInt()) throw Refusal{notPossible};
  takeItem(player, redo["from"].toInt(), 1);
  grant(player, {{redo["to"].toInt(), 1}});
  player.remove("inscription_redo");
  return Value::record();
}

ANSWER(mid::INSCRIPTION_ABANDON_REBUILD) {
  player.remove("inscription_redo");
  return Value::record();
}

ANSWER(mid::INSCRIPTION_INSERT) {
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  const int item = request["item_id"].toInt();
  const int slot = vyn::tables::inscription->getItemPos(inscriptionRow(item), item);
  const int old = hero->getInscriptItem(slot);
  if (!hero->isInscriptionOpen() || slot == 0 || old != request["replace_item_id"].toInt()) {
    throw Refusal{notPossible};
  }
  takeItem(player, item, 1);
  if (old != 0) grant(player, {{old, 1}});
  hero->setInscriptItem(item);
  heroOf(player, request["partner_id"]).set("inscript_items", hero->getInscriptItems());
  return Value::record();
}

ANSWER(mid::INSCRIPTION_REMOVE) {
  const int item = request["item_id"].toInt();
  std::vector<int> items = loadHero(player, request["partner_id"])->getInscriptItems();
  if (item == 0 || std::erase(items, item) == 0) throw Refusal{notPossible};
  grant(player, {{item, 1}});
  heroOf(player, request["partner_id"]).set("inscript_items", items);
  return Value::record();
}

ANSWER(mid::INSCRIPTION_RESOLVE) {
  const vyn::InscriptionTable& table = *vyn::tables::inscription;
  const int item = request["item_id"].toInt(), row = inscriptionRow(item);
  const int64_t count = request["resolve_num"].integer();
  if (count < 1) throw Refusal{notPossible};
  takeItem(player, item, count);
  earn(player, materialName(table.resolveMaterial(row)), table.resolveNum(row) * count);
  return Value::record();
}

ANSWER(mid::EXCHANGE_MATERIALS) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  const int64_t rate = misc.getValue("inscript_cost_rate").integer();
  Value changes = Value::list();
  int material = 19;  // the items are listed in the order of the materials
  for (int item : misc.inscriptCostItems) {
    if (const int64_t count = itemCount(player, item); count > 0) {
      takeItem(player, item, count);
      earn(player, materialName(material), count * rate);
      changes.add({{"currency", material}, {"change", count * rate}});
    }
    ++material;
  }
  return changes.empty() ? Value::record() : Value{{"currency_change", changes}};
}

}  // namespace server
