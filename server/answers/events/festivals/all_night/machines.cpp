#include "game/activities/draws/prize_pool.h"
#include "game/events/festivals/all_night/gacha/gacha_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/mail.h"
#include "server/veteran.h"

// The two lantern machines of the Long White Night. The details keep the light one as `pool_info`,
// and the dark one as `gacha_info`.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::LanternPrizeTable;

const vyn::NightMisc& misc() { return *vyn::tables::nightMisc; }

Value& nightOf(World& world) { return activityDetails(world, Activities::AllNight); }

Value emptyPool(int number) {
  return {{"base_info", {{"pool_id", number}}}, {"drop_info", Value::record()}};
}

const Registered<ServedActivity> machines{
    {.id = Activities::AllNight,
     .begin = [](const Value&, World&) -> Value {
       return {{"pool_info", emptyPool(1)}, {"gacha_info", {{"award_times", 0}, {"bought", 0}}}};
     },
     .newDay = [](Value& details, const Value&,
                  World&) { details.edit("gacha_info").set("bought", 0); },
     .end =
         [](const Value& details, Value& player) {
           const int64_t draws = details["gacha_info"]["award_times"].integer();
           mailGift(player, "From the dark lantern machine",
                    "You turned it often enough to earn this, but never picked it up.",
                    misc().boxOf(1), draws / std::max(misc().drawsForBox, 1));
         }}};

vyn::PrizePool lightPrizes(const Value& pool) {
  const auto& table = *vyn::tables::activityPolarNightPoolAward;
  const int number = misc().poolLike(pool["base_info"]["pool_id"].toInt(1));
  vyn::PrizePool prizes;
  for (int row : table.prizesOf(number)) {
    if (table.rareType(row) == LanternPrizeTable::Purple ||
        table.rareType(row) == LanternPrizeTable::Blue) {
      prizes.prizes.push_back({row, 1.0 * table.dropRate(row), 1});
    }
  }
  return prizes;
}

Value grantRows(Value& player, const LanternPrizeTable& table, const std::vector<int>& rows) {
  Value awards = Value::list();
  for (int row : rows) awards.add(grantReward(player, {table.itemId(row), table.itemNum(row)}));
  return awards;
}

int timesIn(const Value& request) {
  const int times = request["times"].toInt();
  if (times != 1 && times != 10) throw Refusal{notPossible};
  return times;
}

int poolIn(const Value& request) {
  const int pool = request["sub_id"].toInt();
  if (pool != 1 && (pool != 2 || !misc().hasSecondPool)) throw Refusal{notPossible};
  return pool;
}

}  // namespace

ANSWER(mid::POLAR_NIGHT_LIGHT_GACHA_DRAW) {
  const int times = timesIn(request);
  Value& pool = nightOf(world).edit("pool_info");
  const vyn::PrizePool prizes = lightPrizes(pool);
  Value kept{{"drawn", pool["drop_info"]}};
  if (prizes.left(kept) < times) throw Refusal{notPossible};
  takeItem(player, misc().lightCoin(), int64_t{misc().lightCost} * times);
  const std::vector<int> drawn = prizes.draw(kept, times);
  nightOf(world).edit("pool_info").set("drop_info", kept["drawn"]);
  return {{"awards", grantRows(player, *vyn::tables::activityPolarNightPoolAward, drawn)},
          {"drop_info", kept["drawn"]}};
}

ANSWER(mid::POLAR_NIGHT_LIGHT_GACHA_NEXT_POOL) {
  Value& details = nightOf(world);
  const Value& pool = details["pool_info"];
  if (lightPrizes(pool).left({{"drawn", pool["drop_info"]}}) > 0) throw Refusal{notPossible};
  details.set("pool_info", emptyPool(pool["base_info"]["pool_id"].toInt(1) + 1));
  return details["pool_info"];
}

ANSWER(mid::POLAR_NIGHT_DARK_GACHA_DRAW) {
  const int times = timesIn(request);
  const vyn::DarkPrizeTable& table = vyn::darkPrizes(poolIn(request));
  nightOf(world);
  takeItem(player, misc().darkCoin(), times);
  vyn::PrizePool prizes;
  for (int row : table.ids()) prizes.prizes.push_back({row, 1.0 * table.dropRate(row)});
  Value kept = Value::record();
  const Value awards = grantRows(player, table, prizes.draw(kept, times));
  Value& info = nightOf(world).edit("gacha_info");
  info.set("award_times", info["award_times"].integer() + times);
  return {{"awards", awards}, {"award_times", info["award_times"]}};
}

ANSWER(mid::POLAR_NIGHT_DARK_GACHA_BUY) {
  const int times = timesIn(request);
  const int64_t bought = nightOf(world)["gacha_info"]["bought"].integer() + times;
  if (bought > misc().darkCoinsADay) throw Refusal{notPossible};
  requireRoom(player, {{misc().darkCoin(), times}});
  pay(player, "crystal", int64_t{misc().darkCoinPrice} * times);
  nightOf(world).edit("gacha_info").set("bought", bought);
  return {{"awards", Value::list({grantReward(player, {misc().darkCoin(), times})})}};
}

// What was drawn beyond the threshold counts for the next box.
ANSWER(mid::POLAR_NIGHT_DARK_GACHA_GET_EXTRA) {
  const int pool = poolIn(request);
  Value& info = nightOf(world).edit("gacha_info");
  const int64_t count = info["award_times"].integer() - misc().drawsForBox;
  if (count < 0) throw Refusal{notPossible};
  info.set("award_times", count);
  return {{"awards", Value::list({grantGift(player, misc().boxOf(pool))})}, {"award_times", count}};
}

// "given lantern_pool 2 5": in this lantern of the light machine, with this many prizes left.
PREPARATION(lantern_pool) {
  Value& pool = nightOf(world).edit("pool_info");
  pool = emptyPool(words[0].toInt(1));
  const vyn::PrizePool prizes = lightPrizes(pool);
  Value kept{{"drawn", Value::record()}};
  prizes.draw(kept, prizes.left(kept) - words[1].toInt());
  pool.set("drop_info", kept["drawn"]);
}

// "given lantern_box 21": this many turns of the dark machine count for its chest.
PREPARATION(lantern_box) { nightOf(world).edit("gacha_info").set("award_times", words[0]); }

}  // namespace server
