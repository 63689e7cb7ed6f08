#include "base/tables/misc.h"
#include "server/answers/events/festivals/snow/winter.h"
#include "server/belongings.h"

// The globe machine. The details keep it as `gacha`: turns, and what the pool has given.
namespace server {
namespace {

using vyn::Activities, vyn::mid;
namespace snowman = vyn::snowman;

const Registered<ServedActivity> machine{
    {.id = Activities::SnowActivity, .begin = [](const Value&, World&) -> Value {
       return {{"gacha", {{"turns", 0}}}};
     }}};

Value drawGlobes(World& world, const vyn::PrizePool& pool, int times) {
  const vyn::SnowGachaCollectionTable& table = *vyn::tables::snowGachaCollection;
  Value& machine = activityDetails(world, Activities::SnowActivity).edit("gacha");
  std::vector<Gift> prizes;
  for (int row : pool.draw(machine, times))
    prizes.push_back({table.itemID(row), table.itemNum(row)});
  return grant(world.player, prizes);
}

}  // namespace

ANSWER(mid::SNOW_GACHA) {
  const int times = request["times"].toInt();
  if (times < 1 || times > 10) throw Refusal{notPossible};
  takeItem(player, snowman::coin(), times);
  const Value awards = drawGlobes(world, snowman::globes(), times);
  Value& machine = activityDetails(world, Activities::SnowActivity).edit("gacha");
  machine.set("turns", machine["turns"].integer() + times);
  unlockEffects(world);
  return detailsNow(world, Activities::SnowActivity, {"gacha"}).set("awards", awards);
}

ANSWER(mid::SNOW_GACHA_EXTRA) {
  activityDetails(world, Activities::SnowActivity);
  const std::vector<int> globes = request["item_ids"].integers();
  if (std::ssize(globes) != vyn::tables::misc->snowGachaExtraNum) throw Refusal{notPossible};
  for (int globe : globes) {
    if (!snowman::isGlobe(globe)) throw Refusal{notPossible};
    takeItem(player, globe, 1);
  }
  const Value awards = drawGlobes(world, snowman::globes(true), 1);
  return detailsNow(world, Activities::SnowActivity, {"gacha"}).set("awards", awards);
}

ANSWER(mid::SNOW_GACHA_BUY) {
  activityDetails(world, Activities::SnowActivity);
  const vyn::SnowGachaBuyTable& gears = *vyn::tables::snowGachaBuy;
  const int gear = request["gear_id"].toInt();
  if (!gears.has(gear)) throw Refusal{notPossible};
  const std::vector<Gift> coins{{snowman::coin(), gears.coin(gear)}};
  requireRoom(player, coins);
  pay(player, "crystal", gears.cost(gear));
  grant(player, coins);
  return Value::record();
}

}  // namespace server
