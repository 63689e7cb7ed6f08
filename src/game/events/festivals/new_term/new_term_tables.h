#pragma once

#include <algorithm>

#include "base/data/config_table.h"

// First Bell of Term: presents, what they are made of, and what comes of giving them.
namespace vyn {

struct NewTermCharmTable : ConfigTable {
  Column<int> charm{this, "charm"}, charmGift{this, "charm_gift"};
  Column<std::string> giftName{this, "gift_name"}, giftText{this, "gift_text"};
  NewTermCharmTable() { parse("activity_lianyi_charm"); }
};
TABLE(NewTermCharmTable, newTermCharm)

struct NewTermConnectionTable : ConfigTable {
  Column<int> connection{this, "connection"}, connectionGift{this, "connection_gift"};
  Column<std::string> giftName{this, "gift_name"}, giftText{this, "gift_text"};
  NewTermConnectionTable() { parse("activity_lianyi_connection"); }
};
TABLE(NewTermConnectionTable, newTermConnection)

// By the present that has to be held once.
struct NewTermCollectionTable : ConfigTable {
  Column<std::string> name{this, "name"}, text{this, "text"};
  Column<int> collectionGift{this, "collection_gift"};
  NewTermCollectionTable() { parse("activity_lianyi_collection", "item_id"); }
};
TABLE(NewTermCollectionTable, newTermCollection)

// What a present adds to the giver's connection, and to the receiver's charm.
struct NewTermGiftTable : ConfigTable {
  Column<int> connection{this, "connection"}, charm{this, "charm"};
  NewTermGiftTable() { parse("activity_lianyi_gift", "item_id"); }
  const std::vector<int>& giftIDs() const { return ids(); }
};
TABLE(NewTermGiftTable, newTermGift)

// Recipes by the present that they make.
struct NewTermMakeTable : ConfigTable {
  Column<std::vector<int>> combination{this, "combination", {0, 0, 0}};
  NewTermMakeTable() { parse("activity_lianyi_make"); }

  // The recipe whose materials are all among the items, each as often as it takes them; 0 for none.
  int getIDByItems(const std::vector<int>& items) const {
    const auto found = std::ranges::find_if(ids(), [&](int id) {
      const std::vector<int>& needed = combination(id);
      return std::ranges::all_of(needed, [&](int item) {
        return std::ranges::count(items, item) >= std::ranges::count(needed, item);
      });
    });
    return found == ids().end() ? 0 : *found;
  }
};
TABLE(NewTermMakeTable, newTermMake)

}  // namespace vyn
