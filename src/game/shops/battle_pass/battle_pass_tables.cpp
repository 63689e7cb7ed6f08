#include "game/shops/battle_pass/battle_pass_tables.h"

#include "base/tables/gift.h"
#include "base/tables/misc.h"
#include "game/ui/icons/item_icon.h"

namespace vyn {
namespace {

Value seasonValue(const std::string& key) { return tables::misc->getValue("battle_pass_" + key); }

}  // namespace

PassSeason::PassSeason()
    : pointsPerLevel(seasonValue("point_per_level").toInt()),
      missionsPerWeek(seasonValue("mission_weekly_open_num").toInt()),
      coin(seasonValue("shop_coin_id").toInt()),
      topLevel(seasonValue("award_max_level").toInt()),
      loopRange(seasonValue("award_loop_range").toInt()),
      levelPrice(seasonValue("1_level_price").toInt()),
      tenLevelPrice(seasonValue("10_level_price").toInt()),
      limitedLevels(seasonValue("limit_purchase_level").toInt()),
      limitedPrice(seasonValue("limit_purchase_price").toInt()),
      limitedTimes(seasonValue("limit_purchase_num").toInt()),
      seniorCharge(seasonValue("charge_id").toInt()),
      deluxeCharge(seasonValue("deluxe_charge_id").toInt()),
      deluxeLevel(seasonValue("deluxe_edition_level").toInt()),
      bonusGift(seasonValue("extra_bonus_id").toInt()),
      deluxeDiscount(seasonValue("deluxe_discount").number()),
      first_{seasonValue("season_start_time").integer(), seasonValue("season_end_time").integer()} {
}

int PassSeason::levelOf(int64_t points) const {
  constexpr int64_t highest = 100'000;  // levels are walked through one by one
  if (pointsPerLevel <= 0) return 0;
  return static_cast<int>(std::clamp<int64_t>(points / pointsPerLevel, 0, highest));
}

Period PassSeason::at(int64_t time) const {
  const int64_t length = first_.end - first_.start;
  if (length <= 0 || time < first_.end) return first_;
  const int64_t later = (time - first_.start) / length * length;
  return {first_.start + later, first_.end + later};
}

bool PassSeason::isRunning(int64_t now) const {
  return pointsPerLevel > 0 && missionsPerWeek > 0 && loopRange > 0 &&
         at(now).stateAt(now) == Period::State::Running;
}

int BattlePassRewardTable::rowOfLevel(int level) {
  const PassSeason& season = *tables::passSeason;
  const int beyond = level - season.topLevel;
  const bool recurs = beyond > 0 && season.loopRange > 0 && beyond % season.loopRange == 0;
  return recurs ? season.topLevel : level;
}

Reward BattlePassRewardTable::getItem(int level, bool senior) const {
  const int id = giftOfTrack(level, senior);
  const GiftTable& gifts = *tables::gift;
  if (const int item = nth(gifts.items(id), 1); item > 0) return {item, nth(gifts.itemNum(id), 1)};
  if (gifts.crystal(id) > 0) return {CRYSTAL_ICON, gifts.crystal(id)};
  if (gifts.mana(id) > 0) return {MANA_ICON, gifts.mana(id)};
  if (gifts.skinCoin(id) > 0) return {SKIN_TICKET_ICON, gifts.skinCoin(id)};
  return {};
}

void BattlePassRewardTable::addItems(std::vector<Reward>& sums, int from, int to,
                                     bool senior) const {
  for (int level = from + 1; level <= to; ++level) {
    const Reward reward = getItem(level, senior);
    if (reward.id == 0) continue;
    const auto known = std::ranges::find(sums, reward.id, &Reward::id);
    if (known == sums.end()) {
      sums.push_back(reward);
    } else {
      known->count += reward.count;
    }
  }
}

}  // namespace vyn
