#include "game/modes/treasure/treasure_item.h"

#include <cmath>

#include "base/tables/misc.h"
#include "game/ui/rewards/item_rows.h"
#include "names/TreasureProductType.h"

namespace vyn {

Reward getTreasureItem(int product, int64_t amount) {
  const MiscTable& misc = *tables::misc;
  auto reward = [amount](double id, double factor) {
    const double count = std::floor(static_cast<double>(amount) * factor);
    return treasureReward(static_cast<int>(id), static_cast<int64_t>(count));
  };
  switch (product) {
    case TreasureProductType::MANA:
      return reward(TreasureMoney::GOLD, 1);
    case TreasureProductType::DRINK:
      return reward(TreasureMoney::DRINK, misc.treasureExpParam);
    case TreasureProductType::STONE:
      return reward(TreasureMoney::STONES, misc.treasureScrollParam);
    case TreasureProductType::DUST:
      return reward(TreasureMoney::MAGIC_DUST, misc.treasureMagicDustParam);
    case TreasureProductType::LIQUID:
      return reward(TreasureMoney::MAGIC_LIQUID, misc.treasureMagicLiquidParam);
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
