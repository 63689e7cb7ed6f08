#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/player/self_player.h"
#include "names/ConsumeItemType.h"

// Whether the player meets the conditions of an offer.
namespace vyn {
namespace {

bool hasAny(const std::vector<int>& items) {
  const Backpack& bag = selfPlayer().getBackpack();
  return std::ranges::any_of(items, [&](int item) { return bag.getItemNumByID(item) > 0; });
}

bool hasSkillPointItem() {
  return std::ranges::any_of(selfPlayer().getBackpack().getItems(), [](const auto& entry) {
    return tables::item->subType(entry.itemID) == ConsumeItemType::SKILL_POINT;
  });
}

// How many heroes or pets could wear the item now.
template <class Units>
int64_t lacking(const Units& units, double item) {
  return std::ranges::count_if(units, [item](const auto& unit) {
    return unit->getItemHeroHasNotEquip(static_cast<int>(item));
  });
}

}  // namespace

bool GiftPush::holds(const std::string& condition) {
  constexpr int countedByScreens[] = {17,
                                      24,
                                      GiftCondition::SKILL_POINTS_BOUGHT,
                                      GiftCondition::SKILL_LEVELS,
                                      GiftCondition::STONE_PROGRESS,
                                      GiftCondition::STONES_ADDED,
                                      GiftCondition::LIMIT_REACHED,
                                      GiftCondition::COURSE_PROGRESS,
                                      GiftCondition::COURSE_ITEMS_FED,
                                      GiftCondition::COURSE_ROUNDS};
  const std::vector<double> values = splitToNumber<double>(condition, ':');
  const int kind = static_cast<int>(nth(values, 1));
  if (isInTable(countedByScreens, kind)) return getSceneCondition(kind) >= nth(values, 2);
  if (kind == GiftCondition::SERVER_COUNT) return getBackendCountCondition(kind) >= nth(values, 2);
  return judgeCondition(condition);
}

bool GiftPush::judgeCondition(const std::string& text) {
  std::vector<double> values = splitToNumber<double>(text, ':');
  if (values.empty()) return false;
  const int kind = static_cast<int>(values.front());
  values.erase(values.begin());
  const double value = nth(values, 1);

  SelfPlayer& player = selfPlayer();
  const auto& misc = *tables::misc;
  switch (kind) {
    case GiftCondition::LEVEL:
      return player.lev >= value;
    case GiftCondition::ENERGY_BOUGHT:
      return player.buyEnergyTimes >= value;
    case GiftCondition::HEROES_LACK_ITEM:
      return lacking(player.getHeros(), value) > 4;
    case GiftCondition::HEROES_LACK_ITEMS:
      return std::ranges::count_if(values, [&](double item) {
               const int64_t heroes = lacking(player.getHeros(), item);
               return heroes > 4 && heroes < 10;
             }) > 2;
    case GiftCondition::PETS_LACK_ITEMS:
      return std::ranges::count_if(
                 values, [&](double item) { return lacking(player.getPets(), item) > 2; }) > 2;
    case GiftCondition::NTH_TIME:
      return ++moneyCount_ >= value;
    case GiftCondition::NO_PRACTICE_TICKET:
      return !hasAny({misc.practiceTicketId});
    case GiftCondition::FEW_SKILL_POINTS:
      return !hasSkillPointItem() && player.getSkillPoint() <= value;
    case GiftCondition::NO_STONE_TICKET:
      return !hasAny({misc.stoneTicketLow, misc.stoneTicketHigh});
    case GiftCondition::NO_BOX_BOOK:
      return !hasAny(misc.objectBoxBooks);
    default:
      return false;
  }
}

}  // namespace vyn
