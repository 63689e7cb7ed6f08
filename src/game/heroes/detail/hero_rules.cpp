#include "game/heroes/detail/hero_rules.h"

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/heroes/detail/hero_page.h"
#include "game/items/element/element_equip.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/attributes/book_tables.h"
#include "game/state/attributes/breach_tables.h"
#include "game/state/backpack/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/hero/growth_tables.h"
#include "names/AttributeType.h"
#include "names/FunctionID.h"

namespace vyn {

ActionButtonState actionButtonFor(const Hero& hero) {
  if (isElementEquipOpen(hero)) return ActionButtonState::ACTION_ELEMENT;
  if (hero.hasSuperRules()) return ActionButtonState::None;
  const std::vector<int> slots = planOneKeyEquip(hero, playerBudget()).slots;
  if (slots.empty()) return ActionButtonState::ACTION_JINJIE;
  return slots == emptySlots(hero) && hero.getColor() < MAX_HERO_COLOR
             ? ActionButtonState::ACTION_YIJIAN
             : ActionButtonState::ACTION_ONEKEYEQUIPS;
}

bool isElementEquipOpen(const Hero& hero) {
  constexpr int minEnhancement = 20;
  if (!selfPlayer().isMaxLev()) return false;
  if (!hero.hasSuperRules()) {
    return hero.getColor() == MAX_HERO_COLOR &&
           std::ranges::all_of(emptySlots(hero), [&](int slot) {
             return tables::item->isAwakeTwiceItem(hero.getEquipByIndex(slot)->getTableID()) == 1;
           });
  }
  const std::vector<int> items = hero.getEquipIDs();
  for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) {
    if (nth(items, slot) == 0 || hero.getEquipLevel(slot) < minEnhancement) return false;
  }
  return true;
}

bool hasSeenElements(const Hero& hero) {
  return db::record<ElementEquipRedMark>()
             .getElementEquipRedMark(selfPlayer().playerID, hero.getHeroID())
             .value_or(0) != 0;
}

bool canRankUp(const Hero& hero) {
  return !hero.hasSuperRules() && hero.getColor() < selfPlayer().maxHeroColor &&
         emptySlots(hero).empty();
}

int enhancementsAtHand(const Hero& hero, int slot) {
  const int from = hero.getEquipLevel(slot);
  if (!hero.hasSuperRules() || from < 0) return 0;
  const SuperEquipEnhanceTable& table = *tables::superEquipEnhance;
  int64_t copies = itemCount(nth(hero.getEquipIDs(), slot));
  int level = from;
  for (; level < tables::superPartnerStar->equipLimit(hero.getStar()); ++level) {
    copies -= table.needNum(table.rowForLevel(level + 1));
    if (copies < 0) break;
  }
  return level - from;
}

bool checkBookShow(const Hero& hero) {
  return isFuncOpen(FunctionID::ID_ACT_CENTRE) &&
         !tables::cabinetSkillTable->partnerSkills(hero.getFirstTableID()).empty();
}

double noteEvoProgress(const Hero& hero, int unsentStones) {
  const StoneEvolutionTable& table = *tables::stoneEvolution;
  const int stage = hero.getEvoStage();
  double points = unsentStones;
  for (const auto& [attr, count] : hero.getEvoAttrPoints().fields()) points += count.number();
  const double all = table.limitNum(stage) * static_cast<double>(table.attrs(stage).size());
  const double progress = all > 0 ? points / all : 0;
  model<GiftPush>().cleanSceneCondition(GiftCondition::STONE_PROGRESS);
  model<GiftPush>().setSceneCondition(GiftCondition::STONE_PROGRESS, progress);
  return progress;
}

std::vector<Ref<Hero>> materialHeroesOf(int superTableID) {
  std::vector<Ref<Hero>> heroes;
  for (int id : tables::hero->materialHero(superTableID)) {
    heroes.push_back(selfPlayer().getHeroIgnoreAwaken(id));
  }
  return heroes;
}

int countFinished(const std::vector<Ref<Hero>>& materials) {
  return static_cast<int>(std::ranges::count_if(
      materials, [](const Ref<Hero>& hero) { return hero && hero->getStar() >= MAX_STAR_LEVEL; }));
}

bool isMaterialorSuper(const Hero& hero) {
  return hero.hasSuperRules() || std::ranges::any_of(tables::hero->getSuperHeros(), [&](int id) {
           const std::vector<int>& materials = tables::hero->materialHero(id);
           return isInTable(materials, hero.getTableID()) ||
                  isInTable(materials, hero.getFirstTableID());
         });
}

std::vector<int> getFilteredSkinItemIds(const Hero& hero) {
  std::vector<int> items = tables::hero->skinItem(hero.getTableID());
  std::erase_if(items, [&](int item) {
    const bool isOwned = isInTable(hero.getSkinIds(), tables::item->skinModel(item));
    return tables::item->skinLastTime(item) != 0 ||
           (!isOwned && isInTable(tables::hero->skinHide(hero.getTableID()), item));
  });
  return items;
}

std::map<int, double> withDerivedGains(std::map<int, double> gains, int heroType) {
  using Attr = AttributeType;
  const struct {
    int from, to;
    double rate;
  } rules[] = {{Attr::STRENGTH, Attr::HP, STRENGTH_HP_RATE},
               {Attr::STRENGTH, Attr::HUJIA, STRENGTH_HUJIA_RATE},
               {Attr::WISE, Attr::AP, WISE_AP_RATE},
               {Attr::WISE, Attr::MOKANG, WISE_MOKANG_RATE},
               {Attr::AGILE, Attr::AD, AGILE_AD_RATE},
               {Attr::AGILE, Attr::HUJIA, AGILE_HUJIA_RATE},
               {Attr::AGILE, Attr::AD_BAOJI, AGILE_AD_BAOJI_RATE}};
  for (const auto& [from, to, rate] : rules) {
    const double gain = lookUp(gains, from);
    if (gain > 0) gains[to] = std::ceil(gains[to] + gain * rate);
  }
  if (gains.contains(heroType)) gains[Attr::AD] += gains[heroType];
  return gains;
}

}  // namespace vyn
