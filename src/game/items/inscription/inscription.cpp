#include "game/items/inscription/inscription.h"

#include <cmath>

#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/attr.h"
#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/items/backpack/backpack_window.h"
#include "game/items/common/item_texts.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {
MODEL(Inscription)

namespace {

std::vector<Backpack::Entry> heldEntries(const std::vector<int>& items) {
  std::vector<Backpack::Entry> entries;
  for (int item : items) {
    if (itemCount(item) > 0) entries.push_back(selfPlayer().getBackpack().getItemByID(item));
  }
  return entries;
}

std::vector<int> itemsOfRows(const std::vector<int>& rows) {
  std::vector<int> items;
  for (int row : rows)
    std::ranges::copy(tables::inscription->itemID(row), std::back_inserter(items));
  return items;
}

int inscriptionLevel(int item) {
  return tables::inscription->level(tables::item->inscriptId(item));
}

Inscription::AttrText firstAttrText(const std::map<int, double>& attrs) {
  if (attrs.empty()) return {};
  auto [attr, value] = *attrs.begin();
  // 0.29 times 100 lies just below 29.
  if (tables::attr->isPercent(attr)) value = std::floor(value * 100 + 1e-7);
  return {tables::attr->name(attr), std::abs(value), tables::attr->suffix(attr) == "%" ? "%" : ""};
}

}  // namespace

// -- Requests

void Inscription::make(const Value& params, Done done) {
  const InscriptionTable& table = *tables::inscription;
  const int row = params["inscript_id"].toInt();
  const auto made = [](const Value& reply) {
    Value awards = reply["awards"];
    if (awards.size() == 1) awards.edit(size_t{0}).set("workType", 1);  // announced as made
    return awards;
  };
  ask(mid::INSCRIPTION_MAKE, params)
      .spend(table.compoundItem(row), table.compoundItemNum(row))
      .grant(made)
      .then(done);
}

void Inscription::rebuild(const Value& params, Done done) {
  ask(mid::INSCRIPTION_REBUILD, params).then(done);
}

void Inscription::saveRedo(int old, int drawn, Done done) {
  ask(mid::INSCRIPTION_SAVE_REBUILD, {{"item_id", old}}).spend(old, 1).grant(drawn, 1).then(done);
}

void Inscription::abandonRedo(const Value& params, Done done) {
  ask(mid::INSCRIPTION_ABANDON_REBUILD, params).then(done);
}

void Inscription::insert(const Value& params, Done done) {
  ask(mid::INSCRIPTION_INSERT, params)
      .spend(params["item_id"].toInt(), 1)
      .grant(params["replace_item_id"].toInt(), 1)
      .then(done);
}

void Inscription::remove(const Value& params, Done done) {
  ask(mid::INSCRIPTION_REMOVE, params).grant(params["item_id"].toInt(), 1).then(done);
}

void Inscription::resolve(const Value& params, Done done) {
  ask(mid::INSCRIPTION_RESOLVE, params)
      .spend(params["item_id"].toInt(), params["resolve_num"].integer())
      .then(done);
}

void Inscription::exchangeMaterials(const Value& params, Done done) {
  const auto exchanged = [](const Value& reply) {
    return reply.has("currency_change") ? ownedAmounts(tables::misc->inscriptCostItems) : Value();
  };
  ask(mid::EXCHANGE_MATERIALS, params).spend(exchanged).then(done);
}

void Inscription::handleExchangeMaterials() {
  if (heldEntries(tables::misc->inscriptCostItems).empty()) return;
  exchangeMaterials(
      Value::record(), doneIfOk(*this, [](const Value& reply) {
        if (!reply.has("currency_change")) return;
        withBackpack([](BackpackWindow& bag) { bag.refreshDisplayOptionAfterSell(); });
        openWindow("exchange_material", {{"currency_change", reply["currency_change"]}});
      }));
}

// -- What the bag has

std::vector<Backpack::Entry> Inscription::getRedoItemsBaseOnType(int kind) {
  auto entries = heldEntries(itemsOfRows(tables::inscription->getItemIDsBaseOnType(kind)));
  std::ranges::stable_sort(entries, std::greater(), [](const Backpack::Entry& entry) {
    return std::pair(inscriptionLevel(entry.itemID), entry.itemTime);
  });
  return entries;
}

std::vector<int> Inscription::getRedoItemsBaseOnLev(int level) {
  std::vector<int> items = itemsOfRows(tables::inscription->getItemIDsBaseOnLevel(level));
  std::erase_if(items, [](int item) { return itemCount(item) <= 0; });
  return items;
}

std::vector<Backpack::Entry> Inscription::getInscriptionItemsBaseOnTypeAndLevel(int pos, int level,
                                                                                const Hero& hero) {
  std::vector<int> items = tables::inscription->getItemsByPosAndLevel(pos, level);
  std::erase(items, hero.getInscriptItem(pos));
  std::vector<Backpack::Entry> entries = heldEntries(items);
  const std::map<int, bool> suits = getSuitInfo(hero);
  std::ranges::stable_sort(entries, std::greater(), [&](const Backpack::Entry& entry) {
    const int suit = tables::item->inscriptSuitId(entry.itemID);
    return std::tuple(suits.contains(suit) && !suits.at(suit), suit > 0, entry.itemTime);
  });
  return entries;
}

// -- What screens show

Inscription::AttrText Inscription::getInscriptionAttrLabelText(int itemID) {
  return firstAttrText(tables::item->attrs(itemID));
}

Inscription::AttrText Inscription::getInscriptionSuitAttrLabelText(int suitID) {
  return firstAttrText(tables::inscriptionSuit->attrs(suitID));
}

void Inscription::setInscriptionInfo(Node& node, int itemID) {
  auto write = [&](const char* name, const std::string& text) -> Label& {
    const Ref<Label> label = node.find(name).as<Label>();
    if (!label) throw Error(std::string("an inscription's row has no text '") + name + "'");
    label->setText(text);
    return *label;
  };
  if (const Ref<Node> icon = node.find("icon_container")) showItemIcon(*icon, itemID);
  write("txt_lv", std::to_string(inscriptionLevel(itemID)));
  write("name_txt", tables::item->name(itemID));
  const AttrText attr = getInscriptionAttrLabelText(itemID);
  const float end = write("desc_txt1", attr.name).bounds().right();
  Label& value = write("desc_txt2", "+" + engine::numberText(attr.value) + attr.suffix);
  value.setPosition(end + 10, value.position().y);
}

void Inscription::setTransparentBorder(Node& node, int itemID) {
  Sprite& icon = node.add(engine::make<SpriteLoader>(tables::item->transparentIcon(itemID),
                                                     DefaultImageType::INSCRIPTION));
  icon.setScale(0.5f);
  icon.setAnchor(0.5f, 0.5f);
  icon.setPosition(middleOf(node));
}

std::string Inscription::levelName(int level) {
  return nth(split(tr("INSCRIPTION_BUTTON_LEVEL_NAME"), ','), level);
}

const std::string& Inscription::materialPicture(int id) {
  const std::string& money = inscriptionMoney(id);
  return money.empty() ? tables::item->transparentIcon(id) : tables::ecoType->getEcoPath(money);
}

Ref<Sprite> Inscription::getMaterialIcon(int id) {
  constexpr int firstItem = 100'001;
  constexpr float widest = 54;
  Ref<Sprite> icon = engine::make<Sprite>(materialPicture(id));
  const float width = icon->contentSize().width;
  icon->setScale(id >= firstItem && width > widest ? widest / width : 0.85f);
  return icon;
}

int64_t Inscription::getMaterialNumByID(int id) {
  return selfPlayer().changingFields()[inscriptionMoney(id)].integer();
}

}  // namespace vyn
