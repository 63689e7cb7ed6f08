#include <algorithm>
#include <numeric>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/unit.h"
#include "game/state/player/self_player.h"
#include "names/AwakeTwiceStage.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"

// What heroes and pets wear, colour by colour.
namespace vyn {
namespace {

// The server's error code for an item that is already worn.
constexpr int alreadyWorn = 30001;

bool awakens(int item) { return tables::item->isAwakenItem(item) == 1; }
bool awakensOrIsNone(int item) { return item == 0 || awakens(item); }

void setSlot(std::vector<int>& slots, int slot, int value) {
  if (static_cast<int>(slots.size()) < slot) slots.resize(slot);
  slots[slot - 1] = value;
}

}  // namespace

// -- The lists of the colours

Unit::Place Unit::firstAwakeningPlace() const {
  for (int color = 1; color <= MAX_HERO_COLOR; ++color) {
    const std::vector<int>& row = tables::hero->equipList(tableID_, color);
    auto item = std::ranges::find_if(row, awakens);
    if (item != row.end()) return {color, static_cast<int>(item - row.begin()) + 1, *item};
  }
  return {};
}

bool Unit::wearsAwakeTwiceItem() const { return awakeTwiceStage_ > AwakeTwiceStage::STAGE_ONE; }

std::vector<int> Unit::getEquipIDs(int color) const {
  std::vector<int> items = tables::hero->equipList(tableID_, equipRow(color ? color : color_));
  for (int& item : items) {
    if (!awakens(item)) continue;
    item =
        wearsAwakeTwiceItem() ? tables::hero->awakeTwiceItem(tableID_) : firstAwakeningPlace().item;
  }
  return items;
}

Ref<Item> Unit::makeEquip(int color, int slot, int itemID, int points) const {
  return Item::from({{"item_id", color * 10 + slot},
                     {"table_id", itemID},
                     {"moneng", points},
                     {"equip_level", getEquipLevel(slot)}});
}

const Ref<Item>& Unit::awakeningEquip() const {
  if (awakeItem_) return awakeItem_;
  const auto [color, slot, first] = firstAwakeningPlace();
  const int itemID = wearsAwakeTwiceItem() ? tables::hero->awakeTwiceItem(tableID_) : first;
  awakeItem_ = makeEquip(color, slot, itemID, nth(fumo_, slot));
  if (wearsAwakeTwiceItem() || (nth(equips_, slot) > 0 && color <= color_)) {
    awakeItem_->setCollected();
  }
  return awakeItem_;
}

const std::vector<Ref<Item>>& Unit::getEquipList(int color) const {
  color = equipRow(color);
  auto [list, isNew] = totalEquipList_.try_emplace(color);
  if (!isNew) return list->second;

  const bool isPresent = color == equipRow(color_);
  int slot = 0;
  for (int itemID : tables::hero->equipList(tableID_, color)) {
    ++slot;
    if (awakens(itemID)) {
      list->second.push_back(awakeningEquip());
      continue;
    }
    Ref<Item> item = makeEquip(color, slot, itemID, isPresent ? nth(fumo_, slot) : 0);
    if (isPresent && nth(equips_, slot) > 0) item->setCollected();
    list->second.push_back(std::move(item));
  }
  return list->second;
}

Ref<Item> Unit::getEquipByIndex(int slot, int color) const {
  if (color == 0) color = color_;
  const Ref<Item>& item = nth(getEquipList(color), slot);
  return item ? item : makeEquip(color, slot, 0, 0);
}

Ref<Item> Unit::getEquipByIndexShow(int slot, int color) const {
  Ref<Item> item = getEquipByIndex(slot, color);
  if (awakeTwiceStage_ <= AwakeTwiceStage::UNSTART || !awakens(item->getTableID())) return item;
  Ref<Item> second =
      makeEquip(color ? color : color_, slot, tables::hero->awakeTwiceItem(tableID_), 0);
  if (wearsTwiceItem_ != 0) second->setCollected();
  return second;
}

void Unit::dropEquipList() {
  totalEquipList_.clear();
  awakeItem_ = nullptr;
}

void Unit::setColor(int color) {
  color_ = color;
  dropEquipList();
}

void Unit::setEquips(std::vector<int> equips) {
  equips_ = std::move(equips);
  dropEquipList();
}

// -- Awakening items

bool Unit::isInAwakingPeriod() const {
  return !isAwaken() && std::ranges::any_of(getEquipIDs(), awakensOrIsNone);
}

bool Unit::isHaveAwakenItem() const { return std::ranges::any_of(getEquipIDs(), awakens); }

bool Unit::isLastColorHasAwakeItem() const {
  return std::ranges::any_of(tables::hero->equipList(tableID_, color_ - 1), awakensOrIsNone);
}

// -- What the player has for it

bool Unit::getItemHeroHasNotEquip(int itemID) const {
  return std::ranges::any_of(getEquipList(color_), [itemID](const Ref<Item>& item) {
    return item->getTableID() == itemID && !item->isCollected();
  });
}

bool Unit::isHasItem(int slot) const { return getEquipByIndexShow(slot)->isInBackpack(); }

bool Unit::canComposeItem(int slot) const { return getEquipByIndexShow(slot)->isHasMaterial(); }

bool Unit::canEquipItem(int slot) const {
  const Ref<Item> item = getEquipByIndex(slot);
  return !item->isCollected() && level_ >= item->getLevel() &&
         (item->isInBackpack() || item->isHasMaterial());
}

void Unit::requestEquip(int mid, Value whose, int slot, const Done& done) {
  if (!isHasItem(slot)) return done(error::ERROR);
  Ask(selfPlayer(), mid, whose.set("equip_index", slot))
      .accept(alreadyWorn)
      .spend(getEquipByIndexShow(slot)->getTableID(), 1)
      .grant("restore_items", Show::ByCaller)
      .onOk([self = Ref<Unit>(this), slot](const Value&) {
        self->wear(slot);
        dispatchEvent(event::HERO_EQUIP_CHANGED, {{"index", slot}});
      })
      .then(done);
}

// -- Enchanting

void Unit::setFumos(std::vector<int> points) {
  fumo_ = std::move(points);
  dropEquipList();
}

void Unit::updateFumo(int points, int slot) {
  if (slot < 1 || slot > equipSlots()) return;
  getEquipByIndex(slot)->setMoneng(points);
  setSlot(fumo_, slot, points);
}

void Unit::maxOutFumoLevels() {
  fumoLev_.clear();
  for (int slot = 1; slot <= equipSlots(); ++slot) {
    fumoLev_.push_back(getEquipByIndex(slot)->getMaxFumoStar());
  }
}

int Unit::getFumoCount() const { return std::accumulate(fumo_.begin(), fumo_.end(), 0); }

int Unit::getWithoutAwakeFumoCount() const {
  int points = 0, slot = 0;
  for (int item : getEquipIDs()) {
    ++slot;
    if (!awakensOrIsNone(item)) points += nth(fumo_, slot);
  }
  return points;
}

// -- Steps of growth

void Unit::wear(int slot) {
  if (slot < 1 || slot > equipSlots()) return;
  const bool wasEmpty = nth(equips_, slot) == 0;
  setSlot(equips_, slot, 1);
  const Ref<Item> item = getEquipByIndex(slot);
  item->setCollected();
  if (awakeTwiceStage_ > AwakeTwiceStage::UNSTART && awakens(item->getTableID()))
    wearsTwiceItem_ = 1;
  // A super hero's empty slot has the enhancement -1.
  if (wasEmpty) item->addEquipLevel(getEquipLevel(slot) - item->getEquipLevel());
}

void Unit::wearAll() {
  int slot = 0;
  for (int item : tables::hero->equipList(tableID_, color_)) {
    ++slot;
    if (!awakensOrIsNone(item)) wear(slot);
  }
}

void Unit::advanceColor() {
  const bool keepsSome = isInAwakingPeriod() || isAwaken();
  const std::vector<int> items = getEquipIDs();
  for (int slot = 1; slot <= equipSlots(); ++slot) {
    const int item = nth(items, slot);
    const bool awakensTwice = !isPet() && tables::item->isAwakeTwiceItem(item) == 1;
    if (keepsSome && (awakensOrIsNone(item) || awakensTwice)) continue;
    setSlot(equips_, slot, 0);
    setSlot(fumo_, slot, 0);
    if (!fumoLev_.empty()) setSlot(fumoLev_, slot, 0);
  }
  setColor(color_ + 1);

  const int skill = Color2Quality[color_];
  if (skill >= SKILL_INDEX::Green && skill <= SKILL_INDEX::Purple && getSkillLevel(skill) == 0) {
    setSkillLevel(skill, 1 + SKILL_EXTRA[skill]);
  }
}

}  // namespace vyn
