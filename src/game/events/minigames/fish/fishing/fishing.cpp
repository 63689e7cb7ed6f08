#include "game/events/minigames/fish/fishing/fishing.h"

#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {

MODEL(Fishing)

Fishing::Fishing() : EventModel(Activities::FISH) {}

int64_t Fishing::chosen(const FishingGear& gear) const {
  return details()["fishing_info"][gear.field].integer(1);
}

int64_t Fishing::owned(const FishingGear& gear, int64_t place) const {
  const int64_t count = itemCount(gear.item(place));
  return gear.isEverybodys(place) ? std::max<int64_t>(count, 1) : count;
}

FishingLevel Fishing::level() const {
  return fishingLevel(details()["fishing_info"]["fishing_exp"].integer());
}

int64_t Fishing::bought(int row) const {
  return entryAt(details()["shop_info"]["buy_times"], row).integer();
}

void Fishing::start(Done done) {
  ask(mid::ACTIVITY_FISHING_START)
      .spend(item(FishingGear::bait), 1)
      .onOk([this](const Value&) { line.begin(1); })
      .then(done);
}

void Fishing::end(bool isLanded, Done done, Show show) {
  auto price = [](const Value& reply) {
    const int coins = tables::activityFish->price(reply["fish_id"].integer());
    if (coins == 0) return Value();
    return Value::list({{{"table_id", tables::fishMisc->fishingCoin}, {"item_num", coins}}});
  };
  ask(mid::ACTIVITY_FISHING_END, {{"is_success", int{isLanded}}})
      .grant(price, show)
      .onOk([this, isLanded](const Value& reply) {
        line.finish();
        if (!isLanded) return;
        change([&reply](Value& details) {
          countCatch(details, reply["fish_id"].toInt(), reply["fish_weight"].number());
        });
      })
      .then(done);
}

void Fishing::buy(int row, int count, Done done) {
  const ActivityFishShopTable& shop = *tables::activityFishingShop;
  Ask request = ask(mid::ACTIVITY_FISHING_BUY_ITEM, {{"id", row}, {"num", count}});
  // The reply contains the gold and crystals that are left.
  if (shop.isForCoins(row)) {
    request.spend(tables::fishMisc->fishingCoin, int64_t{shop.price(row)} * count);
  }
  request.grant("awards")
      .onOk([this, row, count](const Value&) {
        change([=](Value& details) {
          addToField(details, "shop_info.buy_times." + std::to_string(row), count);
        });
      })
      .then(std::move(done));
}

void Fishing::choose(const FishingGear& gear, int64_t place, Done done) {
  ask(gear.changeMid, {{"id", place}})
      .onOk([this, field = gear.field, place](const Value&) {
        activityList().setDetail(activity, std::string("fishing_info.") + field, place);
      })
      .then(done);
}

}  // namespace vyn
