#pragma once

#include <map>
#include <unordered_map>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// The local player's bag: the count of each item, and the single pieces of spirit equipment. The
// server sends it at the start. Afterwards, code that requests a change from the server makes the
// same change here. Every change sends BACKPACK_CHANGED.
class Backpack {
 public:
  struct Entry {
    int itemID = 0;
    int64_t itemNum = 0;
    int itemType = 0, itemQuality = 0;
    int64_t itemTime = 0;   // the server time at which it came
    int64_t startTime = 0;  // the same
  };

  // The reply to LOAD_BACKPACK; it replaces everything.
  void populate(const Value& reply);

  int64_t getItemNumByID(int itemID) const { return getItemByID(itemID).itemNum; }
  const Entry& getItemByID(int itemID) const;  // all 0 when there is none
  const std::vector<Entry>& getItems() const { return items_; }
  // The items of these kinds (ItemType), in the bag's display order.
  std::vector<Entry> getItemsByTypes(const std::vector<int>& types) const;
  int64_t getSkillBookNum() const;
  bool isHasEnergyItem() const;

  // Adds items or, if the amount is negative, removes them. The count stays between 0 and the stack
  // limit, and unknown items are ignored. The player is told when the stack limit is exceeded,
  // unless `quiet`.
  void addItemsByID(int itemID, int64_t amount, bool quiet = false);
  // The same for crafted or found items, followed by showSummonGuide().
  void addItem(int itemID, int64_t amount);
  // The first time that enough pieces of a new hero are there, a guide shows how to summon it.
  void showSummonGuide(int item) const;
  void removeItem(int itemID, int64_t amount) { addItemsByID(itemID, -amount); }
  void delItem(int itemID) { setItemNumByID(itemID, 0); }
  void setItemNumByID(int itemID, int64_t amount);  // only of an item in the bag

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
  std::unordered_map<int, size_t> places_;  // by item, as red marks look up thousands at a time
  std::map<int64_t, Value> spirits_;
};

}  // namespace vyn
