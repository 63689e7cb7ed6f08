#include "game/events/specials/ferrow/small_house.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/battle/rules/battle_table.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/heroes/detail/skills/skill_notes.h"
#include "names/Activities.h"

namespace vyn::ferrow {

PrizePool prizesOf(int chest) {
  constexpr double weights[] = {0, 70, 25, 5};  // by rarity
  PrizePool pool;
  for (int row : tables::ferrowBox->ids(chest)) {
    const int rarity = std::clamp(tables::ferrowBox->rarity(chest, row), 0, 3);
    pool.prizes.push_back({.id = row, .weight = weights[rarity], .isRare = rarity == 3});
  }
  return pool;
}

int keyOf(int chest) {
  return chest == FerrowBoxType::BLACK ? tables::misc->ferrowBox2Item
                                       : tables::misc->ferrowBox1Item;
}

Enemies initEnemyInfo(int battleID) {
  Enemies enemies;
  for (int id : tables::battle->fight1(battleID)) {
    const Ref<Hero> enemy = Hero::fromTable(id, {{"star", tables::hero->star(id)}});
    if (enemies.leader) enemies.others.push_back(enemies.leader);
    enemies.leader = enemy;
  }
  return enemies;
}

namespace {

// The house's own shop: some of its goods are only for those who have been there often. If the
// visits aren't known, the server decides.
AwardSteps goodsOfHouse(const ActivityFacts& facts) {
  const FerrowShopItemTable& goods = *tables::ferrowShopItem;
  const Value &base = facts["base_info"], &passes = base["passes"];
  const bool isPassed = base["is_passed"].toInt() == 1;
  AwardSteps steps;
  for (int row : goods.ids()) {
    steps.push_back(
        {.id = row,
         .shop = "ferrow_house_shop",
         .text = goods.conditionDesc(row),
         .gifts = {goods.giftID(row)},
         .isOpen = isPassed && (passes.isNothing() || passes.toInt() >= goods.condition(row)),
         .cost = {{lampOil, goods.price(row)}},
         .limit = std::max(goods.buyLimit(row), 0),
         .counter = "shop." + std::to_string(row)});
  }
  return steps;
}
// What others have shown to the keeper: notes of their skills, each once.
AwardSteps notesOfSkills(const ActivityFacts& facts) {
  AwardSteps steps;
  for (int notes : tables::skillNotes->ids()) {
    const bool hasIt = facts.owned && facts.owned(notes) > 0;
    steps.push_back({.id = notes,
                     .shop = "ferrow_skill_notes",
                     .text = tables::item->name(notes),
                     .items = {{notes, 1}},
                     .cost = {{lampOil, priceOfSkillNotes}},
                     .taken = hasIt ? 1 : 0});
  }
  return steps;
}

const Registered<Activity> shelf{{.id = Activities::FerrowFestival, .steps = notesOfSkills}};
const Registered<Activity> houseShop{{.id = Activities::FerrowFestival, .steps = goodsOfHouse}};

}  // namespace
}  // namespace vyn::ferrow
