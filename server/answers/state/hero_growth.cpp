#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/text.h"
#include "game/heroes/detail/skills/skill_training.h"
#include "game/heroes/enchant/enchanting.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/growth_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/deeds.h"
#include "server/growth.h"

namespace server {
using vyn::mid, vyn::EnchantChoice, vyn::SkillTraining;

// -- Calling a hero, and its stars

ANSWER(mid::STONE_SUMMON_HERO) {
  const vyn::HeroTable& table = *vyn::tables::hero;
  const int id = request["table_id"].toInt(), star = table.initialStar(id);
  if (!isInTable(table.getOriginHeroIds(), id)) throw Refusal{notPossible};
  takeItem(player, table.stoneID(id), vyn::TotalStarSuipian[star]);
  pay(player, "mana", vyn::tables::star->summonPrice(star));
  Value hero = grantHero(player, id);
  if (!hero["is_partner"]) throw Refusal{notPossible};
  countDeed(player, {.name = deed::summoned, .id = id});
  return hero;
}

// Of the heroes that a super hero is made of, those that have all their stars.
static int finishedMaterials(const Value& player, int superHero) {
  const std::vector<int>& materials = vyn::tables::hero->materialHero(superHero);
  return static_cast<int>(std::ranges::count_if(player["heros"], [&](const Value& record) {
    const int id = record["table_id"].toInt(), first = vyn::tables::hero->beforeAwaken(id);
    return record["star"].toInt() >= vyn::HERO_TOTAL_STARS &&
           isInTable(materials, first != 0 ? first : id);
  }));
}

ANSWER(mid::EVOLVE_HERO) {
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  const bool isSuper = hero->hasSuperRules();
  const int next = hero->getStar() + 1;
  if (next > (isSuper ? vyn::SUPER_HERO_TOTAL_STARS : vyn::HERO_TOTAL_STARS)) {
    throw Refusal{notPossible};
  }
  if (isSuper && next <= vyn::HERO_TOTAL_STARS &&
      next > finishedMaterials(player, hero->getTableID())) {
    throw Refusal{notPossible};
  }
  if (!isSuper || hero->getStar() > vyn::HERO_TOTAL_STARS) {
    takeItem(player, hero->getSuiPianID(), vyn::StarLevelSuipian[next]);
  }
  pay(player, "mana",
      isSuper ? vyn::tables::superPartnerStar->manaCost(next)
              : vyn::tables::star->evolvePrice(next));
  hero->setStar(next);
  saveGrowth(player, *hero);
  countDeed(player, {.name = deed::heroStarred, .id = hero->getTableID()});
  return Value::record();
}

// -- Experience

ANSWER(mid::USE_EXP_ITEM) {
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  const int64_t held = itemCount(player, request["item_id"].toInt());
  drinkExp(player, *hero, request);
  saveGrowth(player, *hero);
  Value reply{{"partner_exp", hero->getExp()}};
  // Only a client with a wrong count gets the right one.
  if (request["total_num"] == Value(held)) return reply;
  return reply.set("item_id", request["item_id"])
      .set("total_num", itemCount(player, request["item_id"].toInt()));
}

ANSWER(mid::USE_EXP_ITEMS) {
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  for (const Value& drink : request["items"]) drinkExp(player, *hero, drink);
  saveGrowth(player, *hero);
  return {{"partner_exp", hero->getExp()}};
}

// -- Equipment and colours

ANSWER(mid::SET_HERO_EQUIP) {
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  wearFromBag(player, *hero, request["equip_index"].toInt());
  saveGrowth(player, *hero);
  return {{"fumos", hero->getFumos()}};
}

ANSWER(mid::ONE_CLICK_EQUIP) {
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  autoEquip(player, *hero, false);
  saveGrowth(player, *hero);
  return {{"equips", hero->getEquips()}};
}

static Ref<Hero> loadNormalHero(Value& player, const Value& request) {
  Ref<Hero> hero = loadHero(player, request["partner_id"]);
  if (hero->hasSuperRules()) throw Refusal{notPossible};
  return hero;
}

ANSWER(mid::POWERUP_HERO) {
  const Ref<Hero> hero = loadNormalHero(player, request);
  const Value restored = promote(player, *hero, player["max_color"].toInt());
  saveGrowth(player, *hero);
  return {{"restore_items", restored}};
}

ANSWER(mid::ONE_CLICK_JINJIE) {
  const Ref<Hero> hero = loadNormalHero(player, request);
  const int lastColor = player["max_color"].toInt();
  autoEquip(player, *hero, true);
  const Value restored =
      hero->getColor() < lastColor ? promote(player, *hero, lastColor) : Value::list();
  saveGrowth(player, *hero);
  return {{"restore_items", restored}};
}

ANSWER(mid::UPGRADE_SUPER_EQUIP) {
  const Ref<Hero> hero = loadHero(player, request["partner_id"]);
  const int slot = request["equip_index"].toInt(), times = request["enhance_times"].toInt();
  const int level = hero->getEquipLevel(slot);
  const int limit = vyn::tables::superPartnerStar->equipLimit(hero->getStar());
  if (!hero->hasSuperRules() || level < 0 || times < 1 || times > limit - level) {
    throw Refusal{notPossible};
  }
  const vyn::SuperEquipEnhanceTable& table = *vyn::tables::superEquipEnhance;
  for (int next = level + 1; next <= level + times; ++next) {
    takeItem(player, vyn::nth(hero->getEquipIDs(), slot), table.needNum(table.rowForLevel(next)));
  }
  std::vector<int> equips = hero->getEquips();
  equips[slot - 1] += times;
  hero->setEquips(equips);
  saveGrowth(player, *hero);
  return Value::record();
}

// -- Enchanting

static Ref<vyn::Item> itemToEnchant(const Hero& hero, const Value& request) {
  Ref<vyn::Item> item = hero.getEquipByIndex(request["equip_index"].toInt());
  if (!item->isCollected() || item->getMoneng() >= item->getTotalFumo()) throw Refusal{notPossible};
  return item;
}

static Value enchant(Value& player, Hero& hero, const Value& request, int points) {
  hero.updateFumo(points, request["equip_index"].toInt());
  saveGrowth(player, hero);
  countDeed(player, {.name = deed::gearEnchanted, .id = hero.getTableID()});
  std::vector<int> levels;
  for (int slot = 1; slot <= vyn::MAX_ITEM_NUM; ++slot) {
    levels.push_back(hero.getEquipByIndex(slot)->getFumoLev());
  }
  return {{"fumo", points}, {"fumo_lev", levels}};
}

ANSWER(mid::FUMO) {
  const Ref<Hero> hero = loadNormalHero(player, request);
  const Ref<vyn::Item> item = itemToEnchant(*hero, request);
  EnchantChoice choice(*item);
  for (int material : request["materials"].integers()) {
    if (vyn::tables::item->moneng(material) <= 0) throw Refusal{notPossible};
    takeItem(player, material, 1);
    choice.add(material);
  }
  if (choice.materials().empty()) throw Refusal{notPossible};
  pay(player, "mana", choice.price());
  return enchant(player, *hero, request, item->getMoneng() + choice.getTotalFumo());
}

Value enchantFully(const Value& request, Value& player) {
  const Ref<Hero> hero = loadNormalHero(player, request);
  return enchant(player, *hero, request, itemToEnchant(*hero, request)->getTotalFumo());
}

// -- Skills

static const Registered<ServedActivity> halfPriceSkills{{.id = vyn::Activities::HalfPriceSkill}};

static Value trainSkills(Value& player, const Value& partnerID,
                         const std::vector<std::pair<int, int>>& steps, World& world) {
  const double discount = isActivityOpen(world, vyn::Activities::HalfPriceSkill)
                              ? vyn::SkillUpgradeDiscount::FIVE_DISCOUNT
                              : vyn::SkillUpgradeDiscount::NOT_DISCOUNT;
  const Ref<Hero> hero = loadHero(player, partnerID);
  for (const auto& [slot, count] : steps) {
    if (hero->getSkillId(slot) == 0) throw Refusal{notPossible};
    for (int i = 0; i < count; ++i) {
      if (!SkillTraining::isBelowLimit(*hero, slot)) throw Refusal{notPossible};
      pay(player, "mana", SkillTraining::priceOf(*hero, slot, discount));
      hero->setSkillLevel(slot, hero->getSkillLevel(slot) + 1);
    }
    pay(player, "skill_point", count);
    countDeed(player, {.name = deed::skillRaised, .id = hero->getTableID(), .count = count});
  }
  saveGrowth(player, *hero);
  if (player["skill_time"].integer() == 0) player.set("skill_time", world.now());  // were full
  return {{"is_success", 1},
          {"skills", vyn::joinText(hero->toParams()["skills"].integers(), "|")},
          {"skill_point", player["skill_point"]},
          {"skill_time", player["skill_time"]}};
}

ANSWER(mid::SET_SKILL_LEVEL) {
  return trainSkills(player, request["partner_id"], {{request["skill_index"].toInt(), 1}}, world);
}

ANSWER(mid::SET_ALL_SKILL_LEVEL) {
  return trainSkills(player, request["partner_id"], skillSteps(request), world);
}

}  // namespace server
