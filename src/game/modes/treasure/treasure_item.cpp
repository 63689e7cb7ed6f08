#include "game/modes/treasure/treasure_item.h"

#include <cmath>

#include "base/look_up.h"
#include "base/tables/misc.h"
#include "names/TreasureProductType.h"

namespace vyn {
namespace {

enum Money {
  CRYSTALS = -1,
  GOLD = -2,
  SEARCH_POINTS = -3,
  STONES = -4,
  DRINK = -5,
  MAGIC_DUST = -11,
  MAGIC_LIQUID = -12,
  ERUDITION_STARS = -21,
  MODEL_STARS = -22,
  GREEN_STARS = -23,
};

const std::map<int, std::string>& moneyPictures() {
  static const std::map<int, std::string> pictures{
      {CRYSTALS, "images/icon/eco/yuanbao.png"},
      {GOLD, "images/icon/eco/jinbi.png"},
      {SEARCH_POINTS, "windows/treasure/sp_icon.png"},
      {STONES, "images/icon/eco/stone.png"},
      {DRINK, "windows/treasure/drink_mini.png"},
      {MAGIC_DUST, "images/icon/eco/magic_dust_small.png"},
      {MAGIC_LIQUID, "images/icon/eco/magic_liquid_small.png"},
      {ERUDITION_STARS, "images/icon/eco/erudition_star.png"},
      {MODEL_STARS, "images/icon/eco/model_star.png"},
      {GREEN_STARS, "images/icon/eco/green_star.png"}};
  return pictures;
}

}  // namespace

Reward treasureReward(int id, int64_t count) {
  if (id > 0) return {.id = id, .count = count};
  return {.count = count, .picture = lookUp(moneyPictures(), id)};
}

Reward getTreasureItem(int product, int64_t amount) {
  const MiscTable& misc = *tables::misc;
  auto reward = [amount](double id, double factor) {
    const double count = std::floor(static_cast<double>(amount) * factor);
    return treasureReward(static_cast<int>(id), static_cast<int64_t>(count));
  };
  switch (product) {
    case TreasureProductType::MANA:
      return reward(GOLD, 1);
    case TreasureProductType::DRINK:
      return reward(DRINK, misc.treasureExpParam);
    case TreasureProductType::STONE:
      return reward(STONES, misc.treasureScrollParam);
    case TreasureProductType::DUST:
      return reward(MAGIC_DUST, misc.treasureMagicDustParam);
    case TreasureProductType::LIQUID:
      return reward(MAGIC_LIQUID, misc.treasureMagicLiquidParam);
    case TreasureProductType::GLUE:
      return reward(misc.eventCentreAccelerateItem, misc.treasureGlueParam);
    case TreasureProductType::RED_STAR:
      return reward(misc.treasureInscriptItem1, misc.treasureInscriptParam);
    case TreasureProductType::BLUE_STAR:
      return reward(misc.treasureInscriptItem2, misc.treasureInscriptParam);
    case TreasureProductType::GREEN_STAR:
      return reward(misc.treasureInscriptItem3, misc.treasureInscriptParam);
    default:
      return {};
  }
}

}  // namespace vyn
