#pragma once

#include <set>

#include "base/data/config_table.h"

// The pools, wheels and raffle shops of the activities in which something is drawn. Rows count
// from 1.
namespace vyn {

// -- Capsules: the stars of a prize are its rarity

struct ActivityGachaCollectionTable : ConfigTable {
  Column<int> itemID{this, "item_id"};
  Column<int> itemNum{this, "item_num"};
  Column<int> rarity{this, "rarity"};
  explicit ActivityGachaCollectionTable(const std::string& file = "activity_anniversary_gacha") {
    parse(file);
  }
  // 0 for an item that isn't in the pool. If two rows have the same item, the later one counts.
  int rarityById(int item) const {
    const std::vector<int>& rows = ofItem_(item);
    return rows.empty() ? 0 : rarity(rows.back());
  }

 private:
  Index<int> ofItem_{&itemID};
};
TABLE(ActivityGachaCollectionTable, activityGachaCollection)
struct ActivityGacha2CollectionTable : ActivityGachaCollectionTable {
  ActivityGacha2CollectionTable() : ActivityGachaCollectionTable("activity_anniversary_gacha2") {}
};
TABLE(ActivityGacha2CollectionTable, activityGacha2Collection)

// -- Wheels, with the place of each prize on them

struct ActivitySqRaffleTable : ConfigTable {
  Column<int> itemID{this, "item_id"};
  Column<int> itemNum{this, "item_numb", 1};
  Column<int> isValua{this, "is_valua"};
  Column<double> x{this, "x"}, y{this, "y"};
  explicit ActivitySqRaffleTable(const std::string& file = "activity_square_turntable") {
    parse(file);
  }
};
TABLE(ActivitySqRaffleTable, activitySqRaffle)
struct ActivitySqVipRaffleTable : ActivitySqRaffleTable {
  ActivitySqVipRaffleTable() : ActivitySqRaffleTable("activity_square_turntable_vip") {}
};
TABLE(ActivitySqVipRaffleTable, activitySqVipRaffle)
struct ActivitySqRaffleCTable : ActivitySqRaffleTable {
  ActivitySqRaffleCTable() : ActivitySqRaffleTable("activity_square_turntable2") {}
};
TABLE(ActivitySqRaffleCTable, activitySqRaffleC)

// The rewards for a number of turns.
struct ActivitySqRaffleGiftTable : ConfigTable {
  Column<int> raffleTime{this, "raffle_times"};
  Column<std::optional<int>> itemID{this, "item_id"};
  Column<int> giftID{this, "gift_id"};
  Column<int> itemNum{this, "item_numb", 1};
  ActivitySqRaffleGiftTable() { parse("activity_square_turntable_gift"); }
};
TABLE(ActivitySqRaffleGiftTable, activitySqRaffleGift)

// -- Shops for what the wheels also bring: points and lucky stars. One file serves two of them.

struct ActivitySqRaffleCGiftTable : ConfigTable {
  Column<int> gift{this, "gift"};
  Column<std::string> icon{this, "icon"};
  Column<int> cost{this, "cost"};  // points
  Column<int> vip{this, "vip"};
  ActivitySqRaffleCGiftTable() { parse("activity_square_turntable2_shop"); }
};
TABLE(ActivitySqRaffleCGiftTable, activitySqRaffleCGift)

struct ActivityMoonRaffleShopTable : ConfigTable {
  Column<int> itemID{this, "item_id"};
  Column<int> itemNum{this, "item_num", 1};
  Column<int> vip{this, "vip"};
  Column<int> cost{this, "cost"};    // lucky stars
  Column<int> times{this, "times"};  // -1: without end
  explicit ActivityMoonRaffleShopTable(const std::string& file = "activity_square_turntable_shop") {
    parse(file);
  }
};
TABLE(ActivityMoonRaffleShopTable, activityMoonRaffleShop)
struct ActivitySunRaffleShopTable : ActivityMoonRaffleShopTable {
  ActivitySunRaffleShopTable() : ActivityMoonRaffleShopTable("activity_square_turntable2_shop") {}
};
TABLE(ActivitySunRaffleShopTable, activitySunRaffleShop)

struct ActivityTurntableExchangeTable : ConfigTable {
  Column<std::string> gift{this, "gift"};
  Column<std::string> icon{this, "icon"};
  Column<int> cost{this, "cost"};
  Column<int> times{this, "times", -1};
  ActivityTurntableExchangeTable() { parse("activity_turntable_exchange"); }
};
TABLE(ActivityTurntableExchangeTable, activityTurntableExchange)

// What the hands of the flower clock stop on.
struct ActivityTurntableGiftTable : ConfigTable {
  Column<int> gift{this, "gift"};
  Column<std::string> desc{this, "desc", lines};
  Column<std::string> giftIcon{this, "gift_icon"};
  ActivityTurntableGiftTable() { parse("activity_turntable_gift"); }
};
TABLE(ActivityTurntableGiftTable, activityTurntableGift)

// -- One ticket a day, with a lucky number

struct ActivityLotteryTable : ConfigTable {
  Column<int> giftID{this, "gift_id"};
  Column<int> ticketNum{this, "ticket_num"};
  Column<int> luckyNum{this, "lucky_num"};
  Column<std::string> photo{this, "photo"};
  explicit ActivityLotteryTable(const std::string& file = "activity_lottery") { parse(file); }
};
TABLE(ActivityLotteryTable, activityLottery)
struct ActivityLotteryConsumeTable : ActivityLotteryTable {
  ActivityLotteryConsumeTable() : ActivityLotteryTable("activity_lottery_consume") {}
};
TABLE(ActivityLotteryConsumeTable, activityLotteryConsume)
struct ActivityLotteryConsumeShopTable : ConfigTable {
  Column<int> item{this, "item"};
  Column<int> itemNum{this, "num"};
  Column<int> pt{this, "pt"};  // what it costs
  Column<int> buyLimit{this, "buy_limit"};
  Column<int> vipLimit{this, "vip_limit"};
  ActivityLotteryConsumeShopTable() { parse("activity_lottery_consume_shop"); }
};
TABLE(ActivityLotteryConsumeShopTable, activityLotteryConsumeShop)

// -- Pools

// The prizes of the contract summon.
struct ActivityContractTable : ConfigTable {
  Column<int> rarity{this, "rarity"};
  Column<int> itemID{this, "item"};
  Column<int> itemNum{this, "num"};
  Column<double> rate{this, "rate"};
  Column<int> vipLimit{this, "vip_limit"};
  ActivityContractTable() { parse("activity_contract"); }

  std::set<int> raritys() const {
    std::set<int> all;
    for (int id : ids()) all.insert(rarity(id));
    return all;
  }
};
TABLE(ActivityContractTable, activityContract)

struct ActivityLoveLetterTable : ConfigTable {
  Column<int> rarity{this, "rarity"};
  Column<int> itemID{this, "item_id"};
  Column<int> itemNum{this, "item_num"};
  Column<double> rate{this, "rate"};
  Column<int> VIPLimit{this, "vip_limit"};
  ActivityLoveLetterTable() { parse("activity_love_letter"); }
};
TABLE(ActivityLoveLetterTable, activityLoveLetter)

// Chests that a key opens. The first two hold heroes.
struct ActivityGirslTreasureTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> dropboxID{this, "dropbox_id"};
  Column<int> guaranteed{this, "guaranteed"};
  Column<double> rate{this, "rate"};
  Column<int> time{this, "time"};
  ActivityGirslTreasureTable() { parse("activity_girls_treasure"); }
};
TABLE(ActivityGirslTreasureTable, activityGirlsTreasure)

// What spent crystals draw, and what the points of the draws buy.
struct ActivityConsumePoolTable : ConfigTable {
  Column<int> rarity{this, "rarity"};
  Column<int> gift{this, "gift"};
  Column<double> rate{this, "rate"};
  Column<int> isRarest{this, "is_rarest"};
  ActivityConsumePoolTable() { parse("activity_consume_pool"); }
};
TABLE(ActivityConsumePoolTable, activityConsumePool)
struct ActivityConsumePoolExchangeTable : ConfigTable {
  Column<int> gift{this, "gift"};
  Column<int> pt{this, "pt"};
  Column<int> buyLimit{this, "buy_limit"};  // 0: none
  Column<int> rare{this, "rare"};
  ActivityConsumePoolExchangeTable() { parse("activity_consume_pool_exchange"); }
};
TABLE(ActivityConsumePoolExchangeTable, activityConsumePoolExchange)

}  // namespace vyn
