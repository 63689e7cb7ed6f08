#include <algorithm>

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/function_open.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/text.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/spirit_tables.h"
#include "game/state/player/self_player.h"
#include "names/ElementEquipType.h"
#include "names/FunctionID.h"

// What a hero wears besides its six slots: inscriptions, element and spirit equipment.
namespace vyn {

// -- Inscriptions

bool Hero::isInscriptionOpen() const {
  return isAwakeTwice() && level_ >= tables::functionOpen->level(FunctionID::ID_INSCRIPTION);
}

static int slotOfInscription(int item) {
  return tables::inscription->getItemPos(tables::item->inscriptId(item), item);
}

int Hero::getInscriptItem(int position) const {
  const auto found = std::ranges::find(inscriptItems_, position, slotOfInscription);
  return found == inscriptItems_.end() ? 0 : *found;
}

// A plain kind has one slot, but the pieces of suits are all of one kind and go to different ones.
void Hero::setInscriptItem(int itemID) {
  auto same = std::ranges::find(inscriptItems_, slotOfInscription(itemID), slotOfInscription);
  if (same == inscriptItems_.end()) {
    inscriptItems_.push_back(itemID);
  } else {
    *same = itemID;
  }
}

std::map<int, bool> Hero::getSuitInfo() const {
  std::map<int, bool> suits;
  if (inscriptItems_.empty()) return suits;
  auto isCarried = [this](int item) { return isInTable(inscriptItems_, item); };
  for (int suit : tables::inscriptionSuit->ids()) {
    const std::vector<int>& items = tables::inscriptionSuit->itemID(suit);
    if (std::ranges::any_of(items, isCarried)) suits[suit] = std::ranges::all_of(items, isCarried);
  }
  return suits;
}

int Hero::getInscriptionKuangLevel() const {
  if (inscriptItems_.size() < 3) return 0;
  for (const auto& [suit, isWhole] : getSuitInfo()) {
    if (isWhole) return std::min(static_cast<int>(tables::inscriptionSuit->itemID(suit).size()), 3);
  }
  return 1;
}

// -- Element equipment

ElementEquips Hero::getElementEquips() const {
  if (heroID_ != nobody || !elements_.ids.empty() || !elements_.levels.empty()) return elements_;
  return {tables::hero->elementEquips(tableID_), tables::hero->elementEquipsLevel(tableID_)};
}

void Hero::applyElementEquips(const Value& reply) {
  auto applyList = [&](std::vector<int>& list, const char* field) {
    if (reply.has(field)) list = splitToNumber(reply[field].text(), '|');
  };
  applyList(elements_.ids, "element_equips");
  applyList(elements_.levels, "element_levels");
  applyList(boundElements_.ids, "element_bak_equips");
  applyList(boundElements_.levels, "element_bak_levels");
  setTotalAttrs({});
}

// Nothing without a core slot, 0 while it is empty.
std::optional<int> Hero::coreItem() const {
  const std::vector<int>& worn = heroID_ == nobody && elements_.ids.empty()
                                     ? tables::hero->elementEquips(tableID_)
                                     : elements_.ids;
  if (worn.size() < ElementCoreIndex) return {};
  return tables::elementEquip->itemID(nth(worn, ElementCoreIndex));
}

int Hero::getElementType() const {
  const std::optional<int> core = coreItem();
  return core ? tables::elementEquip->element(*core) : tables::hero->elementType(tableID_);
}

bool Hero::isActiveSP() const {
  const int core = coreItem().value_or(0);
  return core != 0 && tables::elementEquip->partnerID(core) == getFirstTableID();
}

double Hero::getElementEquipActiveRate(int itemID) const {
  const ElementEquipTable& table = *tables::elementEquip;
  if (table.equipType(itemID) != ElementEquipType::NORMAL) return 1;
  if (table.element(itemID) != getElementType()) return 1;
  const bool isMadeForIt = table.partnerID(itemID) == getFirstTableID();
  return 1 + (isMadeForIt ? table.activeSP(itemID) : table.active(itemID));
}

// -- Spirit equipment

void Hero::setSpiritEquips(std::vector<int64_t> spiritIDs) {
  spiritEquip_ = std::move(spiritIDs);
  if (spiritItems_.empty()) return;
  spiritItems_ = Value::list();
  for (int64_t spirit : spiritEquip_) {
    const Value& item = selfPlayer().getBackpack().getSpiritItemBySpiritID(spirit);
    spiritItems_.add(item ? item : Value::record());
  }
}

const Value& Hero::getSpiritItem(int slot) const {
  static const Value none;
  const int64_t spirit = nth(spiritEquip_, slot);
  if (spirit == 0) return none;
  if (!spiritItems_.empty()) return spiritItems_[slot - 1];
  // The ids of another player's pieces mean nothing in this bag.
  SelfPlayer& player = selfPlayer();
  return playerID_ == player.playerID ? player.getBackpack().getSpiritItemBySpiritID(spirit) : none;
}

SpiritSuits Hero::getSpiritSuitID() const {
  std::vector<int> worn;
  for (int slot = 1; slot <= static_cast<int>(spiritEquip_.size()); ++slot) {
    const int suit = tables::spiritEquip->from(getSpiritItem(slot)["table_id"].integer());
    if (suit != 0) worn.push_back(suit);
  }
  SpiritSuits suits;
  for (auto piece = worn.begin(); piece != worn.end(); ++piece) {
    const auto soFar = std::count(worn.begin(), piece + 1, *piece);
    if (soFar == 2) suits.twoPiece.push_back(*piece);
    if (soFar == 4) suits.fourPiece = *piece;
  }
  return suits;
}

}  // namespace vyn
