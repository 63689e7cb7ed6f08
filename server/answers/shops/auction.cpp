#include "game/shops/auction/auction.h"

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "names/FunctionID.h"
#include "names/NoticeType.h"
#include "names/currencyType.h"
#include "names/mid.h"
#include "server/answers/shops/shop.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/people.h"
#include "server/veteran.h"

// Each type of auction is kept as its day and its lots. Besides what a client sees, a lot has its
// `log`, the `limit` up to which the others go, and the time of their `next_bid`.
namespace server {
using vyn::mid;

namespace {

constexpr int auctionIsClosed = 74'101, offerIsTooLow = 74'102;

int64_t auctionOpens(int64_t day) {
  return startOfDay(day) + static_cast<int64_t>(vyn::tables::misc->auctionStartTime);
}
int64_t auctionCloses(int64_t day) {
  return startOfDay(day) + static_cast<int64_t>(vyn::tables::misc->auctionEndTime);
}
int64_t rivalsPause() { return engine::dice().whole(5 * 60, 70 * 60); }

const char* moneyOfLot(const Value& lot) {
  return lot["currency_type"].toInt() == vyn::currencyType::MANA ? "mana" : "crystal";
}

// The player gets back an offer that is no longer the highest.
void raiseLot(Value& player, Value& lot, const Value& bidder, int64_t price, int64_t time) {
  if (lot["now_buyer"] == player["player_id"]) {
    earn(player, moneyOfLot(lot), lot["now_price"].integer());
  }
  lot.set("now_price", price).set("now_buyer", bidder["player_id"]).set("buyer_info", bidder);
  lot.edit("log").add({{"time", time},
                       {"region", bidder["region"]},
                       {"player_name", bidder["player_name"]},
                       {"price", price}});
}

void letRivalsBid(Value& player, Value& lot, int64_t until) {
  int64_t time = lot["next_bid"].integer();
  for (; time <= until; time += rivalsPause()) {
    const int64_t price =
        vyn::AuctionLot::from(lot).minBid() * engine::dice().whole(100, 115) / 100;
    if (price <= lot["limit"].integer()) {
      raiseLot(player, lot, neighbour(engine::dice().whole(1, 200)), price, time);
    }
  }
  lot.set("next_bid", time);
}

void runAuction(Value& player, const std::string& type, int64_t now) {
  Value auction = player["auctions"][type];
  const int64_t end = auctionCloses(auction["day"].integer());
  for (size_t place = 0; place < auction["lots"].size(); ++place) {
    Value& lot = auction.edit("lots").edit(place);
    if (lot["is_done"].integer() == 1) continue;
    letRivalsBid(player, lot, std::min(now, end));
    if (now <= end) continue;
    lot.set("is_done", 1);
    if (lot["now_buyer"] == player["player_id"]) {
      countDeed(player, {.name = std::string(deed::spent) + moneyOfLot(lot),
                         .count = lot["now_price"].integer()});
      sendMail(player, {.title = "Your lot from the auction",
                        .content = "Yours was the highest offer. Here is what you have won.",
                        .items = {{lot["item_id"].toInt(), 1}}});
    }
  }
  player.edit("auctions").set(type, auction);
}

const AsTimePasses auctions{[](Value& player, int64_t now) {
  const Value running = player["auctions"];
  for (const auto& [type, auction] : running.fields()) runAuction(player, type, now);
}};

Value drawLots(int64_t day) {
  const vyn::AuctionLotTable& table = *vyn::tables::auctionLot;
  Value lots = Value::list();
  for (int id : table.ids()) {
    lots.add({{"item_id", vyn::nth(engine::dice().draw(table.items(id), 1), 1)},
              {"now_price", table.startPrice(id)},
              {"now_buyer", 0},
              {"currency_type", table.currency(id)},
              {"is_done", 0},
              {"limit", int64_t{table.startPrice(id)} * engine::dice().whole(130, 240) / 100},
              {"next_bid", auctionOpens(day) + rivalsPause()}});
  }
  return lots;
}

// Today's lots of the auction that the request names.
Value& lotsOf(const Value& request, Value& player, int64_t now) {
  requireOpen(player, vyn::FunctionID::ID_SHOP);
  const int number = request["auction_type"].toInt();
  if (number != vyn::Auction::OwnRegion && number != vyn::Auction::AllRegions) {
    throw Refusal{notPossible};
  }
  const std::string type = std::to_string(number);
  if (player["auctions"][type]["day"] != Value(dayOf(now))) {
    player.edit("auctions").set(type, {{"day", dayOf(now)}, {"lots", drawLots(dayOf(now))}});
    runAuction(player, type, now);
  }
  return player.edit("auctions").edit(type).edit("lots");
}

Value& lotOf(const Value& request, Value& player, int64_t now) {
  Value& lots = lotsOf(request, player, now);
  const auto place = static_cast<size_t>(request["auction_pos"].toInt() - 1);
  if (place >= lots.size()) throw Refusal{notPossible};
  return lots.edit(place);
}

// Announces to everybody who got what.
const Registered<EachSecond> hammer{{[](Value& player, World& world) {
  const int64_t day = dayOf(world.now()), since = world.now() - auctionCloses(day);
  const std::string type = std::to_string(vyn::Auction::AllRegions);
  const Value auction = player["auctions"][type];
  if (since <= 0 || since > 60 || auction["day"] != Value(day) || auction["is_told"]) return;
  runAuction(player, type, world.now());
  const Value closed = player.edit("auctions").edit(type).set("is_told", true);
  for (const Value& lot : closed["lots"]) {
    if (lot["now_buyer"].integer() == 0) continue;
    const Value notice{{"player_name", lot["buyer_info"]["player_name"]},
                       {"region", lot["buyer_info"]["region"]},
                       {"item_id", lot["item_id"]}};
    world.push(player["region"].toInt(), mid::WORLD_NOTICE,
               {{"notice_type", vyn::NoticeType::AUCTION_OVER}, {"params", notice}});
  }
}}};

}  // namespace

ANSWER(mid::GET_AUCTION_INFO_BY_TYPE) {
  Value reply{{"auction_list", Value::list()}};
  for (const Value& lot : lotsOf(request, player, world.now())) {
    reply.edit("auction_list").add(vyn::AuctionLot::from(lot).toParams());
  }
  return reply;
}

// The latest offer first.
ANSWER(mid::GET_AUCTION_LOG) {
  const Value::List& log = lotOf(request, player, world.now())["log"].items();
  return {{"log_list", Value::List(log.rbegin(), log.rend())}};
}

ANSWER(mid::AUCTION_BIDDING) {
  const int64_t now = world.now(), price = request["price"].integer();
  Value lot = lotOf(request, player, now);
  if (now <= auctionOpens(dayOf(now)) || lot["is_done"].integer() == 1) {
    throw Refusal{auctionIsClosed};
  }
  if (price < vyn::AuctionLot::from(lot).minBid()) throw Refusal{offerIsTooLow};
  raiseLot(player, lot, asOthersSee(player), price, now);
  deposit(player, moneyOfLot(lot), price);
  lotOf(request, player, now) = lot;
  return {{"auction_info", vyn::AuctionLot::from(lot).toParams()}};
}

// Two hours after the next opening.
PREPARATION(auction_running) {
  const int64_t today = auctionOpens(dayOf(world.now())) + 2 * 3600;
  world.moveClock((today < world.now() ? today + OneDaySec : today) - world.now());
}

}  // namespace server
