#include "game/events/festivals/chocolate/chocolate.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "game/events/festivals/chocolate/fruit/fruit_setup.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "game/events/festivals/chocolate/pools/pool_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {

MODEL(Chocolate)

Chocolate::Chocolate() : EventModel(Activities::CHOCOLATE), fruit(*this, fruitSetup()) {}

EventNews Chocolate::news() const {
  const bool isPlayed = stage() == 1;
  const Value& map = details()["map"];
  const int64_t stars = map["total_star"].integer();
  return {{"fruit_news", isPlayed && fruit.unlimitedRuns() > 0},
          {"game_news", isPlayed && chestSpins() >= spinsForChest()},
          {"map_news",
           isPlayed && tables::chocolateStarBonusTable->isOneDue(stars, map["star_award"])}};
}

int Chocolate::spinsForChest() {
  return std::max(tables::misc->getValue("activity_chocolate_slot_machine_guaranteed").toInt(), 1);
}

void Chocolate::paySpins(Ask& ask, int times, int) {
  const int coin = tables::misc->activityChocolateSlotMachineItemCoin;
  if (itemCount(coin) >= times) ask.spend(coin, times);
}

// The reply has a list of awards for each spin, and another one for what the doubling added.
void Chocolate::grantsSpins(Ask& ask) {
  ask.grant(
      [](const Value& reply) {
        Value all = Value::list();
        for (const char* field : {"awards", "extra_awards"}) {
          for (const Value& spin : reply[field]) {
            for (const Value& award : spin) all.add(award);
          }
        }
        return all;
      },
      Show::ByCaller);
}

void Chocolate::payChest() {
  change(
      [](Value& details) { addToField(details, "chocolate_slot.award_times", -spinsForChest()); });
}

void Chocolate::payDraws(Ask& ask, int times) {
  const MiscTable& misc = *tables::misc;
  ask.spend(misc.activityChocolateItem, misc.activityChocolatePoolCostNums * times);
}

// After the last pool that has its own prizes, each new pool costs a reset item.
void Chocolate::payForFreshPool(Ask& ask) {
  if (needsReset(poolNumber())) ask.spend(tables::misc->activityChocolatePoolResetItem, 1);
}

void Chocolate::loadMap(Done done) {
  ask(mid::CHOCOLATE_MAP_INFO)
      .onOk(keeps(Kept{"base_info.total_star", "map.total_star"},
                  Kept{"base_info.star_award", "map.star_award"}))
      .onOk([this](const Value& reply) {
        applyMapInfo(mapInfo, lastFight, reply, *tables::chocolateCampaignTable);
      })
      .then(std::move(done));
}

void Chocolate::enterMap(Done done) {
  loadMap({*this, [this, done](int code, const Value& reply) {
             if (code != error::OK) return;
             if (stage() != 1) {
               toast(tr("ACTIVITY_MAP_CLOSED"));
             } else if (mapInfo["base_info"]["first_enter"].toInt() != 1) {
               openWindow("chocolate_map");
             } else {
               const auto open = [] { openWindow("chocolate_map"); };
               openWindow("school_story_talk", {{"talk_id", "story11771000"}, {"callback", open}});
             }
             done(code, reply);
           }});
}

}  // namespace vyn
