#include "base/tables/misc.h"
#include "game/events/festivals/chocolate/pools/pool_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/veteran.h"

// The pots of prizes. The details keep the one that is drawn from as `pool`.
namespace server {
using vyn::Activities, vyn::mid;

namespace {

Value& poolOf(World& world) { return activityDetails(world, Activities::CHOCOLATE).edit("pool"); }
int numberOf(const Value& pool) { return pool["base_info"]["pool_id"].toInt(1); }

// The way to the next one opens with the grand prize, or with the last.
std::vector<int> draw(Value& pool, int times) {
  const vyn::PrizePool prizes = vyn::drawsOf(numberOf(pool));
  Value kept{{"drawn", pool["drop_info"]}};
  if (times < 1 || times > std::min(prizes.left(kept), vyn::maxDraws)) throw Refusal{notPossible};
  const std::vector<int> drawn = prizes.draw(kept, times);
  pool.set("drop_info", kept["drawn"]);
  Value& base = pool.edit("base_info");
  const int grand = vyn::hasGrandPrize(numberOf(pool)) ? prizes.prizes.front().id : 0;
  if (isInTable(drawn, grand)) base.set("get_special", 1);
  const bool isDry = prizes.left(kept) == 0;
  base.set("is_dry", isDry ? 1 : 0).set("go_next", isDry ? 1 : base["get_special"].toInt());
  return drawn;
}

Value told(const Value& pool) {
  return {{"base_info", pool["base_info"]}, {"drop_info", pool["drop_info"]}};
}

}  // namespace

ANSWER(mid::CHOCOLATE_DRAW_POOL) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  const vyn::ActivityChocolatePoolAwardTable& table = *vyn::tables::activityChocolatePoolAward;
  Value& pool = poolOf(world);
  const int times = request["times"].toInt();
  takeItem(player, misc.activityChocolateItem, int64_t{misc.activityChocolatePoolCostNums} * times);
  Value awards = Value::list();
  for (int prize : draw(pool, times)) {
    awards.add(grantReward(player, {table.itemId(prize), table.itemNum(prize)}));
  }
  return told(pool).set("awards", awards);
}

ANSWER(mid::CHOCOLATE_GO_NEXT) {
  Value& pool = poolOf(world);
  const int number = numberOf(pool);
  if (pool["base_info"]["go_next"].toInt() != 1) throw Refusal{notPossible};
  if (vyn::needsReset(number)) {
    takeItem(player, vyn::tables::misc->activityChocolatePoolResetItem, 1);
  }
  pool = vyn::fullPool(number + 1);
  return told(pool);
}

// "given cocoa_pool 10 1": in this pool, with this many prizes left.
PREPARATION(cocoa_pool) {
  Value& pool = poolOf(world);
  pool = vyn::fullPool(words[0].toInt(1));
  for (int left = 30; left > words[1].toInt(30); --left) draw(pool, 1);
}

}  // namespace server
