#include "server/growth.h"

#include <algorithm>

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/state/attributes/album.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/hero/spirit_tables.h"
#include "game/state/player/player_table.h"
#include "names/ItemType.h"
#include "server/deeds.h"

namespace server {
namespace {

// Half of the points that were lost, as the consumables that give them.
Value giveBackEnchanting(Value& player, int points) {
  const vyn::ItemTable& items = *vyn::tables::item;
  std::vector<int> materials = items.getItemsByTypes(vyn::ItemType::CONSUMABLES);
  std::ranges::stable_sort(materials, std::greater(), [&](int item) { return items.moneng(item); });
  std::vector<Gift> gifts;
  points /= 2;
  for (int material : materials) {
    const int worth = items.moneng(material);
    if (worth <= 0 || worth > points) continue;
    gifts.push_back({material, points / worth});
    points %= worth;
  }
  return grant(player, gifts);
}

std::shared_ptr<const vyn::AttrValues> albumOf(const Value& player) {
  const auto share = std::make_shared<vyn::AlbumBonus>();
  for (const Value& hero : player["heros"]) {
    share->addPage(hero["table_id"].toInt(), hero["collect_quality_stage"].toInt(),
                   hero["collect_star_stage"].toInt());
  }
  for (const auto& [set, isClaimed] : player["album_sets"].fields()) {
    if (isClaimed.toInt() == 1) share->addSet(Value(set).toInt());
  }
  return share;
}

void putOn(Value& player, Unit& unit, int slot) {
  unit.wear(slot);
  countDeed(player, {deed::gearWorn, vyn::nth(unit.getEquipIDs(), slot), unit.getTableID()});
}

// The record only numbers its spirit equipment; the pieces are kept with the player.
Ref<Hero> ownHero(const Value& player, Value record, std::shared_ptr<const vyn::AttrValues> album) {
  Value pieces = Value::list();
  const Value::List& owned = player["spirits"].items();
  for (const Value& number : record["spirit_equip"]) {
    const auto piece = std::ranges::find(owned, number.integer(),
                                         [](const Value& it) { return it["spirit_id"].integer(); });
    pieces.add(piece == owned.end() ? Value::record() : *piece);
  }
  const Ref<Hero> hero = Hero::from(record.set("spirit_item", pieces));
  hero->ownersAlbum = std::move(album);
  return hero;
}

}  // namespace

Ref<Hero> loadHero(Value& player, const Value& partnerID) {
  return ownHero(player, heroOf(player, partnerID), albumOf(player));
}

Value wholeHeroes(const Value& player) {
  const auto album = albumOf(player);
  Value records = Value::list();
  for (const Value& kept : player["heros"]) {
    records.add(wholeRecord(*ownHero(player, kept, album)));
  }
  return records;
}

Value& petOf(Value& player, const Value& petID) {
  for (size_t i = 0; i < player["pets"].size(); ++i) {
    if (player["pets"][i]["pet_id"].integer() == petID.integer())
      return player.edit("pets").edit(i);
  }
  throw Refusal{notPossible};
}

Ref<Pet> loadPet(Value& player, const Value& petID) { return Pet::from(petOf(player, petID)); }

void saveGrowth(Value& player, const Unit& unit) {
  const Value grown = unit.toParams();
  Value& record =
      unit.isPet() ? petOf(player, grown["pet_id"]) : heroOf(player, grown["partner_id"]);
  for (const char* field :
       {"star", "lev", "exp", "color", "skills", "equips", "fumos", "wears_twice_item"}) {
    if (grown.has(field)) record.set(field, grown[field]);
  }
}

Ref<Hero> generateHero(int tableID, const Value& params) {
  const Ref<Hero> hero = Hero::fromTable(tableID, params);
  hero->setExp(hero->totalExp(hero->getLevel() - 1), hero->getLevel());
  return Hero::from(hero->toParams());
}

Value& grantPet(Value& player, int tableID, int64_t now) {
  const int64_t number = player["last_pet"].integer() + 1;
  player.set("last_pet", number);
  player.edit("pets").add({{"pet_id", number},
                           {"table_id", tableID},
                           {"star", vyn::tables::hero->initialStar(tableID)},
                           {"birthday", now}});
  return petOf(player, number);
}

// Which of its row's main attributes a piece has, so that each hero finds what suits. Its kind and
// number decide: going back to an older save draws nothing better. Shares don't mix with numbers,
// since a share of nothing is nothing.
static int mainOfSpirit(int item, int64_t number) {
  const vyn::SpiritTable& table = *vyn::tables::spirit;
  const int row = vyn::tables::spiritEquip->modelId(item);
  std::vector<int> alike{1};
  for (int main = 2; table.main(row, main) > 0; ++main) {
    if (table.mainIsP(row, main) == table.mainIsP(row, 1)) alike.push_back(main);
  }
  engine::Dice lots;
  lots.setSeed(static_cast<uint64_t>(item + number));
  return lots.draw(alike, 1)[0];
}

int64_t grantSpirit(Value& player, int item, int level, int64_t wearer) {
  const vyn::SpiritTable& table = *vyn::tables::spirit;
  const int row = vyn::tables::spiritEquip->modelId(item);
  Value subs = Value::list(), values = Value::list();
  for (int sub = 1; sub <= table.subNum(row); ++sub) {
    subs.add(sub);
    values.add(vyn::nth(table.aubValue(row), sub));
  }
  const int64_t number = player["last_spirit"].integer(std::ssize(player["spirits"])) + 1;
  const int main = mainOfSpirit(item, number);
  player.set("last_spirit", number);
  player.edit("spirits").add({{"spirit_id", number},
                              {"table_id", item},
                              {"lev", level},
                              {"exp", vyn::tables::spiritStrth->maxExp(table.star(row), level)},
                              {"main", main},
                              {"main_attr_value", table.mainTotalValue(row, main, level)},
                              {"sub", subs},
                              {"sub_attr_value", values},
                              {"is_equip", wearer},
                              {"is_lock", 0}});
  return number;
}

int levelCap(const Value& player) {
  return vyn::tables::player->heroMaxLev(player["lev"].integer());
}

void gainUnitExp(Value& player, Unit& unit, int64_t exp) {
  const int before = unit.getLevel();
  unit.addExp(exp, levelCap(player));
  if (unit.getLevel() == before) return;
  countDeed(
      player,
      {.name = deed::heroLevelled, .id = unit.getTableID(), .count = unit.getLevel() - before});
}

void drinkExp(Value& player, Unit& unit, const Value& drink) {
  const int item = drink["item_id"].toInt();
  const int64_t count = drink["item_num"].integer();
  const std::vector<int>& drinks =
      unit.isPet() ? vyn::tables::item->getPetUseItems() : vyn::heroExpPotions;
  if (!isInTable(drinks, item)) throw Refusal{notPossible};
  takeItem(player, item, count);
  gainUnitExp(player, unit, count * vyn::tables::item->exp(item));
}

void wearFromBag(Value& player, Unit& unit, int slot) {
  const Ref<vyn::Item> item = unit.getEquipByIndexShow(slot);
  if (item->getTableID() == 0 || item->isCollected() || item->getLevel() > unit.getLevel()) {
    throw Refusal{notPossible};
  }
  takeItem(player, item->getTableID(), 1);
  putOn(player, unit, slot);
}

void autoEquip(Value& player, Unit& unit, bool all) {
  const vyn::Budget budget{[&](int item) { return itemCount(player, item); },
                           player["mana"].integer(), levelCap(player)};
  const std::optional<vyn::EquipPlan> plan =
      all ? vyn::planOneKeyPowerUp(unit, budget) : vyn::planOneKeyEquip(unit, budget);
  if (!plan || (!all && plan->slots.empty())) throw Refusal{notEnough};
  pay(player, "mana", plan->gold);
  for (const auto& [item, count] : plan->items) takeItem(player, item, count);
  for (const auto& [potion, count] : plan->potions) takeItem(player, potion, count);
  if (!plan->potions.empty()) gainUnitExp(player, unit, plan->exp());
  for (int slot : plan->slots) putOn(player, unit, slot);
}

Value promote(Value& player, Unit& unit, int lastColor) {
  if (unit.getColor() >= lastColor || !vyn::emptySlots(unit).empty()) throw Refusal{notPossible};
  const int points = unit.getFumoCount();
  unit.advanceColor();
  countDeed(player, {.name = deed::heroPromoted, .id = unit.getTableID()});
  return giveBackEnchanting(player, points - unit.getFumoCount());
}

std::vector<std::pair<int, int>> skillSteps(const Value& request) {
  const std::vector<int> slots = vyn::splitToNumber(request["skill_colors"].text(), '|');
  const std::vector<int> counts = vyn::splitToNumber(request["skill_counts"].text(), '|');
  if (slots.empty() || slots.size() != counts.size()) throw Refusal{notPossible};
  std::vector<std::pair<int, int>> steps;
  for (size_t i = 0; i < slots.size(); ++i) {
    if (counts[i] < 0) throw Refusal{notPossible};
    steps.emplace_back(slots[i], counts[i]);
  }
  return steps;
}

}  // namespace server
