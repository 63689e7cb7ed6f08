#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/events/festivals/chocolate/slot/slot_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/belongings.h"
#include "server/crowd.h"
#include "server/mail.h"
#include "server/veteran.h"

// The slot machine. The details keep as `chocolate_slot` how many spins count for its chest.
namespace server {
using vyn::Activities, vyn::Chocolate, vyn::mid;

namespace {

constexpr int chestGift = 90'173'028;

const vyn::ActivityChocolateSlotTable& outcomes() { return *vyn::tables::activityChocolateSlot; }

int outcomeFor(double share) {
  double all = 0;
  for (int id : outcomes().ids()) all += outcomes().rate(id);
  double place = share * all;
  for (int id : outcomes().ids()) {
    place -= outcomes().rate(id);
    if (place < 0) return id;
  }
  return outcomes().ids().back();
}

const Registered<ServedActivity> lastChests{
    {.id = Activities::CHOCOLATE, .end = [](const Value& details, Value& player) {
       const int64_t spins = details["chocolate_slot"]["award_times"].integer();
       mailGift(player, "The chest of the slot machine",
                "You spun often enough to earn it, but never picked it up.", chestGift,
                spins / Chocolate::spinsForChest());
     }}};

// Top prizes are announced to the region.
const Registered<PrizeAnnouncer> winsOfOthers{
    {.activity = Activities::CHOCOLATE, .prize = [](const Crowd::Deed& win) -> Value {
       std::vector<int> rarest = outcomes().ids();
       std::erase_if(rarest, [](int id) { return !outcomes().isRarest(id); });
       if (rarest.empty()) return {};
       const int last = static_cast<int>(rarest.size()) - 1;
       return {{"table_id", rarest[static_cast<size_t>(win.number(0, last))]}};
     }}};

}  // namespace

// Coins pay when there are enough for all spins.
ANSWER(mid::CHOCOLATE_SLOT) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  Value& slot = playableDetails(world, Activities::CHOCOLATE).edit("chocolate_slot");
  const int times = request["times"].toInt();
  const bool isDoubled = request["is_raise"].toInt() == 1;
  if (times != 1 && times != 10) throw Refusal{notPossible};
  const int coin = misc.activityChocolateSlotMachineItemCoin;
  const bool usesCoins = itemCount(player, coin) >= times;
  const int each = (usesCoins ? 0 : misc.activityChocolateSlotMachineDiamondCost) +
                   (isDoubled ? misc.activityChocolateSlotMachineDoubleCost : 0);
  pay(player, "crystal", int64_t{each} * times);
  if (usesCoins) takeItem(player, coin, times);

  Value awards = Value::list(), copies = Value::list(), details = Value::list();
  for (int i = 0; i < times; ++i) {
    const int outcome = outcomeFor(engine::dice().real());
    awards.add(grantGift(player, outcomes().giftId(outcome)));
    if (isDoubled) copies.add(grantGift(player, outcomes().giftId(outcome)));
    if (outcomes().isRarest(outcome)) {
      announcePrize(world, Activities::CHOCOLATE, player, {{"table_id", outcome}});
    }
    details.add({{"idx", outcome}, {"is_raised", isDoubled ? 1 : 0}});
  }
  slot.set("award_times", slot["award_times"].integer() + times);
  return {{"awards", awards},
          {"extra_awards", copies},
          {"details", details},
          {"award_times", slot["award_times"]}};
}

ANSWER(mid::CHOCOLATE_SLOT_GET_EXTRA) {
  Value& slot = activityDetails(world, Activities::CHOCOLATE).edit("chocolate_slot");
  const int64_t left = slot["award_times"].integer() - Chocolate::spinsForChest();
  if (left < 0) throw Refusal{notPossible};
  slot.set("award_times", left);
  return {{"awards", grantGift(player, chestGift)}};
}

// The latest wins of others. There are so many that a request some seconds later gets new ones.
ANSWER(mid::CHOCOLATE_SLOT_LIST) {
  activityDetails(world, Activities::CHOCOLATE);
  const Crowd players{.seed = Activities::CHOCOLATE, .perHour = 4000};
  Value messages = Value::list();
  for (const Crowd::Deed& spin : players.latest(world.now() - 600, world.now(), 12)) {
    const Value person = spin.person();
    messages.add({{"player_id", person["player_id"]},
                  {"name", person["player_name"]},
                  {"table_id", outcomeFor(spin.number(0, 999, 1) / 1000.0)},
                  {"is_raise", spin.number(1, 4, 2) == 1 ? 1 : 0}});
  }
  return {{"messages", messages}};
}

// "given cocoa_spins 40": this many spins count for the chest.
PREPARATION(cocoa_spins) {
  activityDetails(world, Activities::CHOCOLATE)
      .edit("chocolate_slot")
      .set("award_times", words[0].integer());
}

}  // namespace server
