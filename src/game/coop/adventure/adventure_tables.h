#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Refusals. Their texts are in the message.tsv of the adventures "illusion" and "defense".
constexpr int adventureIsOver = 75'650, alreadyInAdventure = 35'029;

// The kinds of adventure, by AdventureEventType. The pedlar has a row too.
struct AdventureEventTable : ConfigTable {
  Column<std::string> titlePic{this, "title_pic"}, titleBg{this, "title_bg"};  // of its card
  Column<std::string> contentBg{this, "content_bg"};                           // of its window
  Column<std::string> windowName{this, "window_name"};
  Column<int> timeLimit{this, "time_limit"};  // seconds
  Column<int> level{this, "level"};           // from which a player meets it
  AdventureEventTable() { parse("adventure_event"); }
  std::vector<int> getEventTableIds() const { return {ids().begin(), ids().end()}; }
};

// The monsters that a room defends against, by their positions.
struct AdventureDefenseTable : ConfigTable {
  Column<std::vector<int>> battleId{this, "battle_ids"};
  Column<std::vector<int>> models{this, "models"};
  Column<int> gift{this, "gift"};
  Column<int> level{this, "level"};  // of the master, at least
  AdventureDefenseTable() { parse("adventure_campaign"); }
};

// One thing for crystals: an item of the pedlar's, or a hero.
struct AdventureOfferTable : ConfigTable {
  Column<int> itemId{this, "item"};
  Column<int> price{this, "price"};
};
struct AdventureShopTable : AdventureOfferTable {
  AdventureShopTable() { parse("adventure_shop"); }
};
struct AdventureSummonTable : AdventureOfferTable {
  AdventureSummonTable() { parse("adventure_cards_dropbox"); }
};

TABLE(AdventureEventTable, adventureEvent)
TABLE(AdventureDefenseTable, adventureDefense)
TABLE(AdventureShopTable, adventureShop)
TABLE(AdventureSummonTable, adventureSummon)

}  // namespace vyn
