#include "game/items/backpack/item_action.h"

#include "base/data/lists.h"
#include "base/look_up.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/heroes/detail/skins/skin_use.h"
#include "game/heroes/summon/summon.h"
#include "game/heroes/summon/summon_result_window.h"
#include "game/heroes/summon/summon_tables.h"
#include "game/items/common/item_texts.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/pet.h"
#include "game/tasks/missions/task.h"
#include "game/ui/window.h"
#include "names/ColorMode.h"
#include "names/ConsumeItemType.h"
#include "names/ItemType.h"
#include "names/SummonType.h"
#include "names/mid.h"

namespace vyn {
namespace {

constexpr int expiredTicket = 50001049, sweepTicket = 50001013;
constexpr int keepsakes[] = {50001056, 50001057};
constexpr int rareChoices[] = {50001188, 50001304, 50001310, 50001335,
                               50001342, 50001495, 50001502, 50009004};

template <int subType>
bool hasSubType(int item) {
  return tables::item->subType(item) == subType;
}

Done refreshing(BackpackWindow& bag) {
  return bag.ifOk([&bag] { bag.updateItems(); });
}

// -- What is used elsewhere, and only explained here

bool isPetItem(int item) {
  const int type = tables::item->type(item), subType = tables::item->subType(item);
  return subType == ConsumeItemType::PET_ITEM || subType == ConsumeItemType::PET_DRINK_ITEM ||
         type == ItemType::PET_STONE || type == ItemType::PET_EQUIP ||
         item == tables::misc->skillBookItem;
}

bool isDetailItem(int item) {
  constexpr int explainedTypes[] = {ItemType::EQUIPMENT, ItemType::REEL, ItemType::STONE,
                                    ItemType::INSCRIPTION};
  constexpr int explainedSubTypes[] = {7, 13};
  const ItemTable& items = *tables::item;
  const MiscTable& misc = *tables::misc;
  if (items.exp(item) > 0) return true;
  if (item == misc.awakeItem) return false;
  if (items.type(item) == ItemType::CONSUMABLES &&
      (isInTable(explainedSubTypes, items.subType(item)) || items.moneng(item) > 0)) {
    return true;
  }
  return isInTable(explainedTypes, items.type(item)) || item == misc.skyCitySuperPaper ||
         item == sweepTicket || hasSubType<ConsumeItemType::MANA_ITEM>(item) ||
         isInTable(keepsakes, item) || isPetItem(item) || item == misc.speacialItemID ||
         isInTable(misc.objectBoxBooks, item);
}

// -- The wish for what awakens a hero

void getAwakeItem(BackpackWindow& bag) {
  auto show = [&bag](const Value& reply) {
    bag.updateItems();
    const Value award{{"table_id", reply["item_id"]}, {"item_num", reply["item_num"]}};
    bag.openWindow("alert_award", {{"awards", Value::list({award})}});
  };
  model<Task>().getAwakeItem(bag.ifOk(show));
}

void useAwakeItem(BackpackWindow& bag, int) {
  const int mission = model<Task>().isHasAwakeOpen(AwakeType::HERO);
  if (mission == 0) return toast(tr("NO_AWAKING_HERO"));
  const int item = tables::mission->items(mission),
            material = tables::mission->awakeMaterial(mission);
  if (item == 0) return toast(tr("AWAKEN_HERO_NOT_NEED"));
  if (!checkBagRoom({{item, 1}})) return;
  askBeforeUse(bag, tr("GET_AWAKEN_ITEM_NOW"), [&bag, item, material] {
    if (itemCount(item) <= 0 && itemCount(material) <= 0) return getAwakeItem(bag);
    askBeforeUse(bag, tr("ALREADY_GET_AWAKEN_ITEM"), [&bag] { getAwakeItem(bag); });
  });
}

// -- Summons

void summonWith(BackpackWindow& bag, int item, int index, int type) {
  auto show = [type](const Value& reply) { openSummonResult(reply, type); };
  model<Summon>().summonHero({{"summon_index", index}, {"summon_type", type}},
                             refreshing(bag).after(selfPlayer(), show), item);
}

void useCoupon(BackpackWindow& bag, int item) {
  summonWith(bag, item, SummonType::CouponTypeOne,
             item == summonCoupon ? SummonType::CouponType1 : SummonType::CouponType2);
}

void useDiscountCard(BackpackWindow& bag, int item) {
  const bool isSingle = item == discountCard;
  offer(bag,
        {.cost = {{CRYSTAL_ICON, tables::summon->crystal(isSingle ? 10 : 11)}, {item, 1}},
         .words = tr(isSingle ? "LOW_DISCOUNT" : "HIGH_DISCOUNT"),
         .checksFundsFirst = true,
         .colorMode = ColorMode::GREEN,
         .window = "alert_green"},
        [&bag, item, isSingle] {
          summonWith(bag, item, SummonType::CrystalDiscountIndex,
                     isSingle ? SummonType::CrystalDiscountOne : SummonType::CrystalDiscountTen);
        });
}

// -- Looks

void useSkinItem(BackpackWindow& bag, int item) {
  const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(tables::item->skinPartner(item));
  if (!hero) return toast(tr("SKIN_NO_PARTNER"));
  if (isInTable(hero->getSkinIds(), tables::item->skinModel(item))) {
    return toast(tr("ACTIVITY_SKIN_ALREADYHAVA"));
  }
  if (tables::item->skinLastTime(item) > 0 &&
      lookUp(hero->getTimeLimitSkins(), tables::item->skinModel(item)) > 0) {
    return toast(tr("SKIN_TRIAL_RUNS"));
  }
  useSkin(hero, item, bag.ifOk([&bag](const Value& reply) {
    if (reply["remove_item"].toInt() == 1) bag.updateItems();
  }));
}

void usePetHomeStyle(BackpackWindow& bag, int item) {
  const Ref<Pet> pet = selfPlayer().getPetIgnoreAwaken(tables::item->stylePet(item));
  if (!pet) return toast(tr("HOME_STYLE_NO_PARTNER"));
  if (pet->checkHomeStyleIsUsed(item)) return toast(tr("HOME_STYLE_ALREADYHAVA"));
  Ask(selfPlayer(), mid::GET_PET_STYLE_FORM_ITEM, {{"item_id", item}})
      .spend(item, 1)
      .onOk([pet](const Value& reply) {
        pet->setHomeSkinID(reply["active_style"].toInt());
        pet->setHomeStyles(reply["pet_styles"].integers());
      })
      .then(refreshing(bag));
}

// -- Bottles and gifts

void useEnergyBottle(BackpackWindow& bag, int item) {
  if (selfPlayer().getEnergy() > tables::misc->energyMaxLimit) return toast(tr("TILI_LIMIT_INFO"));
  bag.openWindow("giftbag_use", {{"item_id", item}, {"item_type", ConsumeItemType::ENERGY_ITEM}});
}

void useHeroChoice(BackpackWindow& bag, int item) {
  const int level = tables::item->level(item);
  if (level > selfPlayer().lev) return toast(tr("EXCHANGE_CODE_ITEM_TIP", level));
  // Heroes are offered as cards; pieces and other goods as items with their counts.
  const int first = nth(tables::gift->items(tables::item->gifts(item).front()), 1);
  bag.openWindow(tables::hero->has(first) ? "exchage_code_hero" : "select_sx", {{"itemID", item}});
}

void useMagicItem(BackpackWindow& bag, int item) {
  const Value one{{"item_num", 1}, {"item_id", item}};
  selfPlayer().useMagicItems({{"items", Value::list({one})}}, refreshing(bag));
}

using Bag = BackpackWindow;
const ItemAction usualActions[] = {
    {ItemAction::Detail, isDetailItem,
     [](Bag& bag, int item) {
       bag.openWindow("backpack_item_detail_window", {{"itemID", item}});
     },
     "BACKPACK_TEXT_1"},
    {ItemAction::AwakeWish, [](int item) { return item == tables::misc->awakeItem; }, useAwakeItem},
    {ItemAction::Energy, [](int item) { return tables::item->energy(item) > 0; }, useEnergyBottle},
    {ItemAction::Fragment, isFragmentItem,
     [](Bag& bag, int item) {
       bag.openWindow("fragment_make", {{"itemID", item}});
     },
     "BACKPACK_TEXT_2"},
    {ItemAction::SummonCoupon,
     [](int item) { return item == summonCoupon || item == tenSummonCoupon; }, useCoupon},
    {ItemAction::Exchange, [](int item) { return nth(tables::item->canExchangeItem(item), 1) > 0; },
     [](Bag& bag, int item) {
       bag.openWindow("exchange_item", {{"item", Item::of(item)}});
     },
     "BACKPACK_TEXT_3"},
    {ItemAction::DiscountCard,
     [](int item) { return item == discountCard || item == tenDiscountCard; }, useDiscountCard},
    {ItemAction::Skin, [](int item) { return tables::item->skinPartner(item) != 0; }, useSkinItem},
    {ItemAction::PetHomeStyle,
     [](int item) {
       return tables::item->stylePet(item) && hasSubType<ConsumeItemType::PET_HOME_STYLE>(item);
     },
     usePetHomeStyle},
    {ItemAction::Expired, [](int item) { return item == expiredTicket; },
     [](Bag&, int) { toast(tr("ACTIVITY_FINISHED")); }},
    {ItemAction::RareChoice, [](int item) { return isInTable(rareChoices, item); },
     [](Bag& bag, int item) {
       bag.openWindow("select_sx", {{"itemID", item}});
     }},
    {ItemAction::HeroChoice,
     [](int item) {
       return !tables::item->gifts(item).empty() && !tables::item->chooseGift(item).empty();
     },
     useHeroChoice},
    {ItemAction::GiftBag, [](int item) { return !tables::item->gifts(item).empty(); },
     [](Bag& bag, int item) {
       bag.openWindow("giftbag_use",
                      {{"item_id", item}, {"gift_id", tables::item->gifts(item).front()}});
     }},
    {ItemAction::Magic, hasSubType<ConsumeItemType::ACTIVITY_CENTER_ITEM>, useMagicItem},
    {ItemAction::SkillPoint, hasSubType<ConsumeItemType::SKILL_POINT>,
     [](Bag& bag, int item) {
       bag.openWindow("giftbag_use",
                      {{"item_id", item}, {"item_type", ConsumeItemType::SKILL_POINT}});
     }},
    {ItemAction::Favor, hasSubType<ConsumeItemType::LOVE_ITEM>,
     [](Bag&, int) {
       openFeature("tujian_hero", {{"hero_show_type", 8}});
     }},
    {ItemAction::OpenActivity, hasSubType<ConsumeItemType::OPEN_ACTIVITY>, [](Bag& bag, int item) {
       bag.openWindow("open_activity_item", {{"itemId", item}});
     }}};
const std::list<Registered<ItemAction>> registeredActions(std::begin(usualActions),
                                                          std::end(usualActions));

const ItemAction& actionOf(int item) {
  for (const ItemAction& action : Registered<ItemAction>::all()) {
    if (action.matches(item)) return action;
  }
  return usualActions[0];
}

}  // namespace

void useItem(BackpackWindow& bag, int item) { actionOf(item).run(bag, item); }

const char* itemActionLabel(int item) {
  const char* label = actionOf(item).label;
  return label ? label : "BACKPACK_TEXT_4";
}

void askBeforeUse(BackpackWindow& bag, const std::string& question, Value action) {
  bag.openWindow("alert_green", {{"rcallBefore", 0},
                                 {"title", tr("TIP")},
                                 {"txt", question},
                                 {"rcallback", std::move(action)}});
}

}  // namespace vyn
