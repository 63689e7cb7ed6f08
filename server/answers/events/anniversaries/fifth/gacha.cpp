#include <set>

#include "base/text/text.h"
#include "game/activities/draws/prize_pool.h"
#include "game/events/anniversaries/fifth/gacha/gacha_tables.h"
#include "names/mid.h"
#include "server/answers/events/anniversaries/fifth/feast.h"
#include "server/belongings.h"
#include "server/veteran.h"

// The wishing hen of A Hundred Presents. The details keep as `gacha_info` the rows that the player
// has picked (pool_1 to pool_3) and whether they are locked.
namespace server {
namespace {

using vyn::mid, vyn::nth;

const vyn::FifthAnniGachaTable& eggs() { return *vyn::tables::fifthAnniGacha; }
const vyn::FifthAnniGachaMisc& henMisc() { return *vyn::tables::fifthAnniGachaMisc; }

std::string poolField(int pool) { return "pool_" + std::to_string(pool); }

const Registered<ServedActivity> wishingHen{
    {.id = feast, .begin = [](const Value&, World&) -> Value {
       return {{"gacha_info", {{"is_locked", 0}}}};
     }}};

// Her eggs with what was picked, and with the common things.
vyn::PrizePool poolOf(const Value& info) {
  vyn::PrizePool prizes;
  for (int pool = 1; pool <= henMisc().commonPool; ++pool) {
    const std::vector<int> rows =
        pool == henMisc().commonPool ? eggs().getPoolItems(pool) : info[poolField(pool)].integers();
    for (int row : rows) {
      const double share = 1.0 * nth(henMisc().rates, pool) / static_cast<double>(rows.size());
      prizes.prizes.push_back({row, share});
    }
  }
  return prizes;
}

int timesIn(const Value& count) {
  if (count.toInt() != 1 && count.toInt() != 10) throw Refusal{notPossible};
  return count.toInt();
}

const Value& lockedInfo(World& world) {
  const Value& info = activityDetails(world, feast)["gacha_info"];
  if (info["is_locked"].toInt() != 1) throw Refusal{notPossible};
  return info;
}

ANSWER(mid::FIFTH_ANNI_GACHA_LOCK_POOL) {
  Value& details = activityDetails(world, feast);
  if (details["gacha_info"]["is_locked"].toInt() == 1) throw Refusal{notPossible};
  Value picked = details["gacha_info"];
  for (int pool = 1; pool <= henMisc().pickedPools; ++pool) {
    const auto rows = vyn::splitToNumber<int>(request[poolField(pool)].text(), '|');
    const std::set<int> different(rows.begin(), rows.end());
    const bool fits =
        std::ranges::all_of(rows, [&](int row) { return eggs().poolId(row) == pool; });
    if (!fits || different.size() != rows.size() ||
        std::ssize(rows) != nth(henMisc().picks, pool)) {
      throw Refusal{notPossible};
    }
    picked.set(poolField(pool), rows);
  }
  details.set("gacha_info", picked.set("is_locked", 1));
  return Value::record();
}

ANSWER(mid::FIFTH_ANNI_GACHA_REFRESH_POOL) {
  lockedInfo(world);
  takeItem(player, henMisc().resetItem, 1);
  Value& info = activityDetails(world, feast).edit("gacha_info");
  for (int pool = 1; pool <= henMisc().pickedPools; ++pool) info.remove(poolField(pool));
  info.set("is_locked", 0);
  return Value::record();
}

ANSWER(mid::FIFTH_ANNI_GACHA_DRAW_POOL) {
  const int times = timesIn(request["draw_time"]);
  const vyn::PrizePool prizes = poolOf(lockedInfo(world));
  const auto [corn, crystals] = henMisc().priceOf(times, itemCount(player, henMisc().item));
  if (crystals > 0) pay(player, "crystal", crystals);
  if (corn > 0) takeItem(player, henMisc().item, corn);
  Value awards = Value::list(), kept = Value::record();
  for (int row : prizes.draw(kept, times)) {
    for (const Value& award : grantGift(player, eggs().giftId(row))) awards.add(award);
  }
  return {{"awards", awards}};
}

ANSWER(mid::FIFTH_ANNI_GACHA_BUY_DRAW_ITEM) {
  const int count = timesIn(request["num"]);
  activityDetails(world, feast);
  requireRoom(player, {{henMisc().item, count}});
  pay(player, "crystal", int64_t{count} * henMisc().price);
  grantReward(player, {henMisc().item, count});
  return Value::record();
}

// "given wishes": the player's wishes are chosen and locked.
PREPARATION(wishes) {
  Value& info = playableDetails(world, feast).edit("gacha_info").set("is_locked", 1);
  for (int pool = 1; pool <= henMisc().pickedPools; ++pool) {
    std::vector<int> rows = eggs().getPoolItems(pool);
    rows.resize(static_cast<size_t>(nth(henMisc().picks, pool)));
    info.set(poolField(pool), rows);
  }
}

}  // namespace
}  // namespace server
