#pragma once

#include <map>
#include <unordered_map>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// The bag of the player who plays here: how many there are of each item, and the spirit equipment,
// of which each piece is its own. It starts as the server tells it; after that, whoever asked the
// server for a change makes the same change here. Each one is told as BACKPACK_CHANGED.
class Backpack {
 public:
  struct Entry {
    int itemID = 0;
    int64_t itemNum = 0;
    int itemType = 0, itemQuality = 0;
    int64_t itemTime = 0;   // the server's second in which it came
    int64_t startTime = 0;  // the same
  };

  // The reply to LOAD_BACKPACK; it replaces everything.
  void populate(const Value& reply);

  int64_t getItemNumByID(int itemID) const { return getItemByID(itemID).itemNum; }
  const Entry& getItemByID(int itemID) const;  // all 0 when there is none
  const std::vector<Entry>& getItems() const { return items_; }
  // Those of some kinds (ItemType), in the order in which bags are shown.
  std::vector<Entry> getItemsByTypes(const std::vector<int>& types) const;
  int64_t getSkillBookNum() const;
  bool isHasEnergyItem() const;

  // Adds or, below 0, takes away. The count of an item that is there stays between 0 and its stack;
  // one that the game doesn't know isn't taken in. When something was too much the player is told,
  // unless it is to stay quiet.
  void addItemsByID(int itemID, int64_t amount, bool quiet = false);
  // The same for what was made or found, with showSummonGuide().
  void addItem(int itemID, int64_t amount);
  // The first time that enough pieces of a new hero are there, a guide shows how to summon it.
  void showSummonGuide(int item) const;
  void removeItem(int itemID, int64_t amount) { addItemsByID(itemID, -amount); }
  void delItem(int itemID) { setItemNumByID(itemID, 0); }
  void setItemNumByID(int itemID, int64_t amount);  // of an item that is there

  // Spirit equipment, by its spirit_id. The records are the server's.
  const std::map<int64_t, Value>& getSpiritItems() const { return spirits_; }
  int getSpiritNum() const { return static_cast<int>(spirits_.size()); }
  const Value& getSpiritItemBySpiritID(int64_t id) const;
  void addSpiritItem(const Value& record);
  void removeSpiritItems(const Value& ids);
  // `changes` may have a whole new `item`, or is_equip and is_lock.
  void setSpiritItem(int64_t id, const Value& changes);
  void addSpiritColloCount(int64_t id, int amount);

 private:
  void findPlaces();

  std::vector<Entry> items_;
  std::unordered_map<int, size_t> places_;  // by item: red marks ask for thousands at a time
  std::map<int64_t, Value> spirits_;
};

}  // namespace vyn
