#include "game/state/backpack/backpack.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/requests/prompts.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "game/state/backpack/local_guides.h"
#include "game/state/player/bottom_marks.h"
#include "game/state/player/self_player.h"
#include "names/ConsumeItemType.h"
#include "names/ItemType.h"
#include "names/event.h"

namespace vyn {
namespace {

void dispatchChange() {
  model<BottomMarks>().checkEquipableAndSummon();
  dispatchEvent(event::BACKPACK_CHANGED);
}

void toastOverflow(int itemID) {
  if (tables::item->stackMail(itemID) == 1 && !WindowManager::get().isWindowOpen("toast")) {
    prompts().toast(tr("ITEM_EXCEED_TIP", tables::item->name(itemID)));
  }
}

Backpack::Entry newEntry(int itemID, int64_t amount, int64_t time) {
  return {.itemID = itemID,
          .itemNum = amount,
          .itemType = tables::item->type(itemID),
          .itemQuality = tables::item->quality(itemID),
          .itemTime = time,
          .startTime = time};
}

// Kinds that aren't named here follow in the order of their numbers.
int rank(int itemType) {
  constexpr int first[] = {ItemType::CONSUMABLES,   ItemType::EQUIPMENT,          ItemType::REEL,
                           ItemType::REEL_FRAGMENT, ItemType::EQUIPMENT_FRAGMENT, ItemType::STONE,
                           ItemType::INSCRIPTION};
  auto place = std::ranges::find(first, itemType);
  return place == std::end(first) ? itemType : static_cast<int>(place - first) + 1;
}

}  // namespace

void Backpack::populate(const Value& reply) {
  items_.clear();
  for (const Value& row : reply["list"]) {
    items_.push_back(
        newEntry(row["table_id"].toInt(), row["item_num"].integer(), row["time"].integer()));
  }
  findPlaces();
  spirits_.clear();
  for (const Value& record : reply["spirit_list"]) {
    spirits_[record["spirit_id"].integer()] = record;
  }
  dispatchChange();
}

// -- Looking

const Backpack::Entry& Backpack::getItemByID(int itemID) const {
  static const Entry none;
  const auto place = places_.find(itemID);
  return place == places_.end() ? none : items_[place->second];
}

std::vector<Backpack::Entry> Backpack::getItemsByTypes(const std::vector<int>& types) const {
  std::vector<Entry> found;
  for (const Entry& entry : items_) {
    if (isInTable(types, entry.itemType) && entry.itemQuality > 0) {
      found.push_back(entry);
    }
  }
  std::ranges::stable_sort(found, {}, [](const Entry& entry) {
    return std::pair(rank(entry.itemType), entry.itemQuality);
  });
  return found;
}

int64_t Backpack::getSkillBookNum() const { return getItemNumByID(tables::misc->skillBookItem); }

bool Backpack::isHasEnergyItem() const {
  return std::ranges::any_of(items_, [](const Entry& entry) {
    return tables::item->subType(entry.itemID) == ConsumeItemType::ENERGY_ITEM;
  });
}

// -- Changing

void Backpack::findPlaces() {
  places_.clear();
  for (size_t i = 0; i < items_.size(); ++i) places_.emplace(items_[i].itemID, i);
}

void Backpack::addItemsByID(int itemID, int64_t amount, bool quiet) {
  if (amount == 0) return;
  if (places_.contains(itemID)) {
    const int64_t sum = getItemNumByID(itemID) + amount, stack = tables::item->stack(itemID);
    const bool isTooMuch = amount > 0 && stack > 0 && sum > stack;
    if (isTooMuch && !quiet) toastOverflow(itemID);
    setItemNumByID(itemID, isTooMuch ? stack : sum);
  } else if (amount > 0 && tables::item->type(itemID) != 0) {
    places_[itemID] = items_.size();
    items_.push_back(newEntry(itemID, amount, serverTime().getServerTime()));
    dispatchChange();
  }
}

void Backpack::setItemNumByID(int itemID, int64_t amount) {
  const auto place = places_.find(itemID);
  if (place == places_.end()) return;
  items_[place->second].itemNum = amount;
  if (std::erase_if(items_, [](const Entry& entry) { return entry.itemNum <= 0; })) findPlaces();
  dispatchChange();
}

void Backpack::addItem(int itemID, int64_t amount) {
  addItemsByID(itemID, amount);
  showSummonGuide(itemID);
}

void Backpack::showSummonGuide(int item) const {
  if (tables::item->type(item) != ItemType::STONE) return;
  const int hero = tables::item->heroID(item);
  const int64_t player = selfPlayer().playerID;
  auto& guides = db::record<LocalGuides>();
  if (selfPlayer().getHeroIgnoreAwaken(hero) || guides.getLocalGuideID(player, hero) > 0) return;
  auto called = make<Hero>();
  called->initUnCollected(hero);
  if (!called->canSummon()) return;
  guides.setLocalGuideID(player, hero);
  dispatchEvent(event::PLAY_FUNC_GUIDE, {{"params", {{"guide_id", hero}}}});
}

// -- Spirit equipment

const Value& Backpack::getSpiritItemBySpiritID(int64_t id) const { return lookUp(spirits_, id); }

void Backpack::addSpiritItem(const Value& record) {
  spirits_[record["spirit_id"].integer()] = record;
  dispatchChange();
}

void Backpack::removeSpiritItems(const Value& ids) {
  for (const Value& id : ids) spirits_.erase(id.integer());
  dispatchChange();
}

void Backpack::setSpiritItem(int64_t id, const Value& changes) {
  auto held = spirits_.find(id);
  if (held == spirits_.end()) return;
  if (changes.has("item")) {
    held->second = changes["item"];
  } else {
    for (const char* mark : {"is_equip", "is_lock"}) {
      if (changes.has(mark)) held->second.set(mark, changes[mark]);
    }
  }
}

void Backpack::addSpiritColloCount(int64_t id, int amount) {
  auto held = spirits_.find(id);
  if (held == spirits_.end()) return;
  held->second.set("collo_count", held->second["collo_count"].integer() + amount);
}

}  // namespace vyn
