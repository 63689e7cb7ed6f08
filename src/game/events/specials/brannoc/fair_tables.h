#pragma once

#include "game/guide/guide_data_table.h"

// The Wandering Fair: the road on which it comes, and the fairground.
namespace vyn {

// -- The road

// The milestones between the stops, where the road bends.
struct ActivityBrannocTable : ConfigTable {
  Column<int> x{this, "x"}, y{this, "y"};
  ActivityBrannocTable() { parse("activity_brannoc"); }
};
TABLE(ActivityBrannocTable, activityBrannoc)

// The stops. At each waits one of the events of its group.
struct ActivityBrannocCampaignTable : ConfigTable {
  enum Type { Chance = 1, Fight, Boss };
  Column<int> type{this, "type"};
  Column<int> eventId{this, "event_id"};  // the group
  Column<int> x{this, "x"}, y{this, "y"};
  Column<std::string> icon{this, "icon"};
  ActivityBrannocCampaignTable() { parse("activity_brannoc_campaign"); }
};
TABLE(ActivityBrannocCampaignTable, activityBrannocCampaign)

struct ActivityBrannocEventTable : ConfigTable {
  Column<std::string> name{this, "name"}, tip{this, "tip"};
  Column<int> eventId{this, "event_id"};  // its group
  Column<int> rate{this, "rate"};         // its weight in there
  Column<int> story{this, "story"};
  Column<int> dollars{this, "dollars"}, walk{this, "walk"};  // what it brings
  ActivityBrannocEventTable() { parse("activity_brannoc_event"); }

  bool isStory(int id) const { return story(id) > 0; }
};
TABLE(ActivityBrannocEventTable, activityBrannocEvent)

// The lines of story<number>.tsv. It begins at row 1.
struct ActivityBrannocStoryTable : ConfigTable {
  Column<std::string> name{this, "name"}, img{this, "img"}, choose{this, "choose"}, bg{this, "bg"};
  Column<std::string> dialog{this, "dialog", GuideDataTable::decodeString};
  Column<int> position{this, "position"};  // who speaks: 1 left, 2 right
  Column<int> time{this, "time"};          // seconds after which it goes on without a tap
  Column<int> trends{this, "trends"};      // 1: the speaker hops
  Column<int> expression{this, "expression"};
  Column<int> nextId{this, "next_id"};      // 0 ends the story
  Column<int> battleId{this, "battle_id"};  // is fought after the line
  Column<int> isFalse{this, "is_false"};    // 1: reaching this line fails the event

  explicit ActivityBrannocStoryTable(int story) { parse("story" + std::to_string(story)); }

  size_t getDialogNum() const { return ids().size(); }
  std::vector<int> chooseIds(int id) const {
    std::vector<int> rows = choices_(id);
    std::erase(rows, 0);
    return rows;
  }
  // The story's fights. The player's choices lead to one of them, which has to be won.
  std::vector<int> battles() const {
    std::vector<int> all;
    for (int id : ids()) {
      if (battleId(id) > 0) all.push_back(battleId(id));
    }
    return all;
  }

 private:
  Column<std::vector<int>> choices_{this, "choose_id"};
};

// -- The matches

// What a match brings, by how it went: a clear win first, a defeat last.
struct ActivityBrannocMatchTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> dollars{this, "dollars"}, point{this, "point"};
  ActivityBrannocMatchTable() { parse("activity_brannoc_match"); }

  static int rowOfStar(int star) { return 4 - star; }
};
TABLE(ActivityBrannocMatchTable, activityBrannocMatch)

struct ActivityBrannocAwardTable : ConfigTable {
  Column<std::vector<int>> range{this, "range"};  // from this rank to that
  Column<int> diamond{this, "diamond"}, mana{this, "mana"};
  Column<std::vector<int>> item{this, "item"}, itemNum{this, "item_num"};
  ActivityBrannocAwardTable() { parse("activity_brannoc_award"); }

  int rowOfRank(int rank) const {
    for (int id : ids()) {
      if (nth(range(id), 1) <= rank && rank <= nth(range(id), 2)) return id;
    }
    return 0;
  }
};
TABLE(ActivityBrannocAwardTable, activityBrannocAward)

// -- The raffles

// What lies on a board, and where. Each prize is there once.
struct BrannocBoardTable : ConfigTable {
  Column<int> itemID{this, "item_id"}, itemNum{this, "item_numb", 1};
  Column<int> isValua{this, "is_valua"};
  Column<int> x{this, "x"}, y{this, "y"};

 protected:
  explicit BrannocBoardTable(const std::string& file) { parse(file); }
};
struct ActivityBrannocRaffleTable : BrannocBoardTable {
  ActivityBrannocRaffleTable() : BrannocBoardTable("activity_brannoc_raffle") {}
};
TABLE(ActivityBrannocRaffleTable, activityBrannocRaffle)
struct ActivityBrannocVipRaffleTable : BrannocBoardTable {
  ActivityBrannocVipRaffleTable() : BrannocBoardTable("activity_brannoc_vip_raffle") {}
};
TABLE(ActivityBrannocVipRaffleTable, activityBrannocVipRaffle)

// The bonus for a number of draws: an item, or a gift.
struct ActivityBrannocRaffleGiftTable : ConfigTable {
  Column<int> raffleTime{this, "raffle_times"};
  Column<int> itemID{this, "item_id"}, itemNum{this, "item_numb", 1};
  Column<int> giftID{this, "gift_id"};
  ActivityBrannocRaffleGiftTable() { parse("activity_brannoc_raffle_gift"); }
};
TABLE(ActivityBrannocRaffleGiftTable, activityBrannocRaffleGift)

// What the raffles' lucky stars buy.
struct BrannocRaffleShopTable : ConfigTable {
  Column<int> gift{this, "gift"}, num{this, "num"}, vip{this, "vip"}, cost{this, "cost"},
      limit{this, "limit"};
  BrannocRaffleShopTable() { parse("activity_brannoc_exchange"); }
};
TABLE(BrannocRaffleShopTable, brannocRaffleShop)

// -- The stalls

// Portraits of a hero, each of which holds some pieces.
struct BrannocCardTable : ConfigTable {
  Column<int> buyLimit{this, "buy_limit"};
  Column<int> star{this, "star"};                 // lucky stars that it takes besides the price
  Column<int> awakenTimes{this, "awaken_times"};  // how many must have been bought before
  Column<int> price{this, "price"};
  Column<std::string> tips{this, "tips"};

 protected:
  explicit BrannocCardTable(const std::string& file) { parse(file); }
};
struct ActivityBrannocShopOstrelTable : BrannocCardTable {
  ActivityBrannocShopOstrelTable() : BrannocCardTable("activity_brannoc_shop_ostrel") {}
};
TABLE(ActivityBrannocShopOstrelTable, activityBrannocShopOstrel)
struct ActivityBrannocShopBrannocspTable : BrannocCardTable {
  ActivityBrannocShopBrannocspTable() : BrannocCardTable("activity_brannoc_shop_brannocsp") {}
};
TABLE(ActivityBrannocShopBrannocspTable, activityBrannocShopBrannocsp)

struct ActivityBrannocShopItemTable : ConfigTable {
  Column<int> gift{this, "gift_id"};
  Column<int> sellType{this, "sell_type"};  // the money: a row of the asset table
  Column<int> price{this, "sell_price"};
  Column<int> showItem{this, "show_item"};
  Column<int> isSpecial{this, "is_special"};   // the points in the ring that open it,
  Column<std::string> unlock{this, "unlock"};  // and the text that says so
  ActivityBrannocShopItemTable() { parse("activity_brannoc_shop_item"); }
};
TABLE(ActivityBrannocShopItemTable, activityBrannocShopItem)

}  // namespace vyn
