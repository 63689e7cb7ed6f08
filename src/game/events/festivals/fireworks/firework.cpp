#include "game/events/festivals/fireworks/firework.h"

#include "base/requests/push.h"
#include "base/tables/translation.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/fireworks/firework_tables.h"
#include "game/state/player/self_player.h"
#include "names/NoticeType.h"
#include "names/mid.h"

namespace vyn {
namespace {

constexpr const char* shopWindow = "firework_shop";
constexpr int soldForTickets = 1;
constexpr int firstCharge = 101;

// Fireworks for crystals that were bought, and what the tickets buy.
AwardSteps fireworkSteps(const ActivityFacts& facts) {
  const auto& types = *tables::activityFireworkType;
  const auto& shop = *tables::activityFireworkShop;
  AwardSteps steps;
  for (int row : shop.ids()) {
    steps.push_back({.id = row,
                     .sub = soldForTickets,
                     .shop = shopWindow,
                     .gifts = {shop.gift(row)},
                     .points = {"exchange_ticket", shop.ticket(row)},
                     .limit = std::max(0, shop.buyLimit(row)),
                     .counter = "exchange_times." + std::to_string(row)});
  }
  for (int type : types.ids()) {
    steps.push_back({.id = firstCharge + type - 1,
                     .text = tr("FIREWORK_FOR_CHARGE", types.recharge(type)),
                     .items = {{types.itemID(type), types.num(type)}},
                     .progress = facts["charge_count"],
                     .target = types.recharge(type),
                     .counter = "is_awards." + std::to_string(type)});
  }
  return steps;
}

const Registered<Activity> nightOfSparks{
    {.id = Activities::FIREWORK,
     .counts = {{"charge_count", deed::charged}},
     .steps = fireworkSteps,
     .entries = {{.text = "FIREWORK_ENTER", .feature = "firework_main"}},
     .status =
         [](const Value& details) {
           return statusText("FIREWORK_TEXT_PHOTOGRAPHY",
                             leftOf(Firework::photos, details["photo_times"]));
         },
     .broadcast =
         [](const std::string& sentence, const Value& msg) {
           const int type = msg["fire_type"].toInt();
           return format(sentence, msg["player_name"], tables::activityFireworkType->name(type));
         }}};

// What a new level has brought.
const OnPush handedOver{Push::Notice, NoticeType::FIREWORK, [](const Value& notice) {
                          if (notice["items"].empty()) return;
                          selfPlayer().handleRewardsWithoutShow(notice["items"]);
                          openWindow("halloween_award_items", notice);
                        }};

}  // namespace

AwardStep Firework::forCharge(int type) const {
  return activityList().stepOf(activity, firstCharge + type - 1);
}

std::vector<Goods> Firework::goods() const {
  const auto& shop = *tables::activityFireworkShop;
  std::vector<Goods> goods;
  for (int row : shop.ids()) {
    const std::vector<Reward> gift = rewardsOfGift(shop.gift(row));
    if (gift.empty()) continue;
    goods.push_back({.id = row,
                     .reward = gift.front(),
                     .price = shop.ticket(row),
                     .bought = fieldAt(details(), "exchange_times." + std::to_string(row)).toInt(),
                     .limit = shop.buyLimit(row)});
  }
  return goods;
}

void Firework::exchange(int offer, Done done) {
  activityList().claim(activity, {{"award_id", offer}, {"sub_award_id", soldForTickets}},
                       std::move(done));
}

std::optional<Firework::Fire> Firework::nextFirework() {
  for (const Value& fire : details()["fires"]) {
    const int type = fire["fire_type"].toInt();
    if (!tables::activityFireworkType->has(type)) continue;
    if (!seen_.insert(fire["fire_id"].integer()).second) continue;
    return Fire{fire["fire_id"].integer(), type, fire["player_name"].text()};
  }
  return std::nullopt;
}

void Firework::fetchFireworks() { activityList().reloadQuietly(activity); }

void Firework::takePhoto(const Fire& fire, const std::vector<double>& times, Done done) {
  ask(mid::FIREWORK_TAKE_PHOTO, {{"fire_id", fire.id}, {"fire_times", times}})
      .onOk(keeps(Kept{"details", ""}))
      .then(std::move(done));
}

void Firework::sendFirework(int type, int count, Done done) {
  ask(mid::FIREWORK_SEND, {{"fire_type", type}, {"fire_num", count}})
      .spend(tables::activityFireworkType->itemID(type), count)
      .onOk(keeps(Kept{"details", ""}))
      .then(std::move(done));
}

MODEL(Firework)

}  // namespace vyn
