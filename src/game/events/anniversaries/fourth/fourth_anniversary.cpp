#include "game/events/anniversaries/fourth/fourth_anniversary.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/events/anniversaries/fourth/claw/claw_tables.h"
#include "game/events/anniversaries/fourth/gold/gold_setup.h"
#include "game/events/anniversaries/fourth/map/trip.h"
#include "game/events/anniversaries/fourth/painting/painting_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// A gift of the event's page.
constexpr int paintOfADay = 90171002;

// Each of the event's games adds its own part of the details.
const Registered<Activity> jubilee{{.id = Activities::FourthAnniversary,
                                    .steps = [](const ActivityFacts&) -> AwardSteps {
                                      return {{.id = 2,
                                               .text = tr("FOURTH_ANNI_PAINT_PARCEL"),
                                               .gifts = {paintOfADay},
                                               .isDaily = true,
                                               .counter = "is_painted"}};
                                    },
                                    .entries = {{.text = "FOURTH_ANNI_GO",
                                                 .feature = "fourth_anni_main",
                                                 .hasNews = hasNewsIn<FourthAnniversary>}}}};

const Registered<Feature> jubileeIsle{{.name = "fourth_anni_main", .load = [](Done done) {
                                         model<FourthAnniversary>().fourthAnniInfo(std::move(done));
                                       }}};

int miscItem(const char* key) { return tables::misc->getValue(key).toInt(); }

}  // namespace

MODEL(FourthAnniversary)

FourthAnniversary::FourthAnniversary()
    : EventModel(Activities::FourthAnniversary), gold(*this, goldSetup()) {}

// In the closing days gifts can still be picked up.
EventNews FourthAnniversary::news() const {
  const Value &board = details()["act_paint"], &claw = details()["act_catch"];
  constexpr int pictures = FourthAnniPaintingTable::pictures;
  bool isPictureDue = false;
  for (int picture = 1; picture <= pictures && picture < board["stage"].toInt(); ++picture) {
    isPictureDue |= hasValue(entryAt(board["is_award"], picture), 0);
  }
  const Trip trip(details()["act_campaign"]);
  const bool isPlayed = stage() == 1;
  return {{"gold_news", isPlayed && gold.unlimitedRuns() > 0},
          {"paint_news", isPictureDue},
          {"game_news", isPlayed && claw["award_times"].integer() >= tables::clawMisc->bonusAt},
          {"event_news", trip.isAwardDue(false) || trip.isAwardDue(true)}};
}

void FourthAnniversary::applyInfo(const Value& reply) {
  keeps("mine_info", "act_catch", "act_campaign")(reply);
  gold.applyStage(reply);
}

// -- The map

void FourthAnniversary::enterMap(Done done) {
  ask(mid::FOURTH_ANNI_GET_INFO)
      .onOk([this](const Value& reply) {
        applyInfo(reply);
        const std::vector<int> starts = tables::activityAnni4thCampaignTable->startPoints();
        const Value& map = reply["act_campaign"];
        const Value& start = map["campaigns"][0][starts.empty() ? "" : std::to_string(starts[0])];
        auto open = [map] { openWindow("fourth_annni_map", map); };
        if (start.isNothing() || start.integer() % 10 != 0 || mapMode == HardMap) return open();
        openWindow("fourth_annni_map_story",
                   {{"showBG", true}, {"dialogueID", 10'001}, {"callback", open}});
      })
      .then(done.onlyOk());
}

// Each row sells a gift, and shows its first item.
void FourthAnniversary::enterMapShop(Done done) {
  auto goods = [this] {
    const ActivityAnni4thMapShopTable& shop = *tables::activityAnni4thMapShopTable;
    const Value& bought = details()["act_campaign"]["shop_buy_info"];
    std::vector<Goods> all;
    for (int id : shop.ids()) {
      const std::vector<Reward> gift = rewardsOfGift(shop.giftId(id));
      all.push_back({.id = id,
                     .reward = gift.empty() ? Reward() : gift.front(),
                     .price = shop.price(id),
                     .bought = bought[std::to_string(id)].toInt(),
                     .limit = shop.limitNum(id) > 0 ? shop.limitNum(id) : Goods::noLimit});
    }
    return all;
  };
  auto open = [this, goods] {
    const int coin = miscItem("activity_anni4_campaign_shop_item");
    openShop(*this,
             {.title = "FOURTH_ANNI_MAP_SHOP", .follows = this, .window = "fourth_annni_map_shop"},
             {.goods = goods,
              .moneyItem = coin,
              .buy = [this](const Goods& offer, int count,
                            Done bought) { mapShoppingBuy(offer.id, count, std::move(bought)); },
              .steps = {ExchangeShop::Affordable, ExchangeShop::Count, ExchangeShop::Question},
              .tooExpensive = "FOURTH_ANNI_MAP_NOT_ENOUGH",
              .adjustDeal =
                  [](Deal& deal, const Goods& offer, int count) {
                    deal.words = tr("FOURTH_ANNI_MAP_SHOP_BUY", offer.price * count,
                                    offer.reward.count * count, offer.shownName());
                  },
              .soldOutButton = ExchangeShop::SoldOutButton::Hidden});
  };
  fourthAnniInfo(done.after(*this, open));
}

void FourthAnniversary::takeRestartTicket(Ask& ask) {
  ask.spend(miscItem("activity_anni4_campaign_reset_item"), 1);
}

void FourthAnniversary::payWithMapCoins(Ask& ask, int row, int count) {
  ask.spend(miscItem("activity_anni4_campaign_shop_item"),
            int64_t{tables::activityAnni4thMapShopTable->price(row)} * count);
}

// -- The claw machine

void FourthAnniversary::setClawRunning(bool isRunning) {
  change([isRunning](Value& details) {
    Value& machine = details.edit("act_catch").set("is_catching", isRunning ? 1 : 0);
    if (!isRunning) machine.set("end_time", 0);
  });
}

void FourthAnniversary::payWithClawCoin(Ask& ask) {
  const int coin = tables::clawMisc->coin;
  if (itemCount(coin) > 0) ask.spend(coin, 1);
}

void FourthAnniversary::payWithClawTickets(Ask& ask, int times, int /*choice*/) {
  ask.spend(tables::clawMisc->ticket, times);
}

Value FourthAnniversary::caughtIn(const Value& reply) {
  Value all = Value::list();
  for (const Value& doll : reply["awards"]) {
    for (const Value& award : doll) all.add(award);
  }
  return all;
}

}  // namespace vyn
