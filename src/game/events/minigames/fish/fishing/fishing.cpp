#include "game/events/minigames/fish/fishing/fishing.h"

#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {

MODEL(Fishing)

Fishing::Fishing() : EventModel(Activities::FISH) {}

int64_t Fishing::chosen(const FishingGear& gear) const {
  return details()["fishing_info"][gear.field].integer(1);
}

int64_t Fishing::owned(const FishingGear& gear, int64_t place) const {
  const int64_t count = selfPlayer().getBackpack().getItemNumByID(gear.item(place));
  return place == 1 && !gear.isUsedUp ? std::max<int64_t>(count, 1) : count;
}

FishingLevel Fishing::level() const {
  return fishingLevel(details()["fishing_info"]["fishing_exp"].integer());
}

int64_t Fishing::bought(int row) const {
  return details()["shop_info"]["buy_times"][row - 1].integer();
}

void Fishing::start(Done done) {
  ask(mid::ACTIVITY_FISHING_START).spend(item(FishingGear::bait), 1).then(done);
}

void Fishing::end(bool isLanded, Done done, Show show) {
  auto price = [](const Value& reply) {
    const int coins = tables::activityFish->price(reply["fish_id"].integer());
    if (coins == 0) return Value();
    return Value::list({{{"table_id", tables::fishMisc->fishingCoin}, {"item_num", coins}}});
  };
  ask(mid::ACTIVITY_FISHING_END, {{"is_success", int{isLanded}}}).grant(price, show).then(done);
}

void Fishing::payWithCoins(Ask& ask, int row, int count) {
  const ActivityFishShopTable& shop = *tables::activityFishingShop;
  if (shop.isForCoins(row)) {
    ask.spend(tables::fishMisc->fishingCoin, int64_t{shop.price(row)} * count);
  }
}

void Fishing::choose(const FishingGear& gear, int64_t place, Done done) {
  ask(gear.changeMid, {{"id", place}}).then(done);
}

}  // namespace vyn
