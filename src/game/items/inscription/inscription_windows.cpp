#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "game/items/inscription/inscription.h"
#include "game/items/inscription/material_bar.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "exchange_material": what the old cost items were turned into.
class ExchangeMaterialWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value& changes = params["currency_change"];
    for (size_t i = 1; i <= changes.size() && nodeByName(format("pos%d", i)); ++i) {
      Node& place = *node(format("pos%d", i));
      Sprite& icon = place.add(Inscription::getMaterialIcon(changes[i - 1]["currency"].toInt()));
      icon.setScale(0.7f);
      icon.setAnchor(0.5f, 0.5f);
      label(format("num_txt%d", i))->setText(countText(changes[i - 1]["change"].integer()));
      if (changes.size() <= 2) place.setPosition(place.position().x, 90);
    }
  }
};
WINDOW(ExchangeMaterialWindow)

// The window "inscription_equip": fills the slot `inscript_type` of a `hero`.
class InscriptionEquipWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = params["hero"].as<Hero>();
    if (!hero_) throw Error("inscription_equip: there is no hero");
    pos_ = params["inscript_type"].toInt(1);
    std::vector<std::string> levels;
    for (int level = 1; level <= InscriptionTable::suitLevel; ++level) {
      levels.push_back(Inscription::levelName(level));
    }
    tabs("levels")->setTabs(levels, [this](size_t) {
      showCandidates();
      list("list")->reload();
    });
    tabs("levels")->choose(static_cast<size_t>(bestLevel() - 1));
    onTap("remove_btn", [this] { remove(); });
    onTap("make_btn", [this] { openWindow("inscription_make"); });
    onTap("rebuild_btn", [this] { openWindow("inscription_rebuild"); });
    listen(event::FRESH_EQUIPED_INSCRIPTION, *this, [this](const Event&) { showState(); });
  }

  void showState() override {
    showCarried();
    showCandidates();
  }

  std::vector<Backpack::Entry> candidates(int level) const {
    return Inscription::getInscriptionItemsBaseOnTypeAndLevel(pos_, level, *hero_);
  }

  int bestLevel() const {
    int level = InscriptionTable::suitLevel;
    while (level > 1 && candidates(level).empty()) --level;
    return level;
  }

  void showCarried() {
    const int item = hero_->getInscriptItem(pos_);
    setShown({{"carried", item != 0}, {"empty_txt", item == 0}});
    if (item == 0) return;
    Inscription::setInscriptionInfo(*node("carried"), item);
    showSuit(*this, item);
  }

  static void showSuit(LayoutHost& host, int item) {
    host.setTexts(
        {{"suit_txt", tables::inscriptionSuit->nameShow(tables::item->inscriptSuitId(item))}});
  }

  void showCandidates() {
    const int level = static_cast<int>(tabs("levels")->chosen().value_or(0)) + 1;
    list("list")->show(candidates(level), [this](LayoutHost& cell, const Backpack::Entry& entry) {
      Inscription::setInscriptionInfo(cell, entry.itemID);
      showSuit(cell, entry.itemID);
      cell.setTexts(
          {{"held_txt", tr("HAS_NUM", entry.itemNum)}, {"action_btn", tr("INSCRIPTION_INSERT")}});
      cell.onTap("action_btn", [this, item = entry.itemID] { insert(item); });
    });
  }

  // Puts an item, or with 0 nothing, into the slot once the server has agreed.
  Done carrying(int item) const {
    return doneIfOk(selfPlayer(), [hero = hero_, old = hero_->getInscriptItem(pos_), item] {
      if (item) {
        hero->setInscriptItem(item);
      } else {
        std::vector<int> items = hero->getInscriptItems();
        std::erase(items, old);
        hero->setInscriptItems(std::move(items));
      }
      hero->setTotalAttrs({});
      dispatchEvent(event::FRESH_EQUIPED_INSCRIPTION);
    });
  }

  void insert(int item) {
    Value params{{"partner_id", hero_->getHeroID()}, {"item_id", item}};
    if (const int old = hero_->getInscriptItem(pos_)) params.set("replace_item_id", old);
    model<Inscription>().insert(params, carrying(item));
  }

  void remove() {
    model<Inscription>().remove(
        {{"partner_id", hero_->getHeroID()}, {"item_id", hero_->getInscriptItem(pos_)}},
        carrying(0));
  }

  Ref<Hero> hero_;
  int pos_ = 1;
};
WINDOW(InscriptionEquipWindow)

// A page with a tab for each kind of inscription. It opens on the kind that was looked at last.
class InscriptionKindsWindow : public BaseWindow {
 protected:
  void showKinds() {
    std::vector<int> kinds;
    std::vector<std::string> names;
    for (int row : tables::inscription->ids()) {
      if (isInTable(kinds, tables::inscription->itemType(row))) continue;
      kinds.push_back(tables::inscription->itemType(row));
      names.push_back(tables::inscription->name(row));
    }
    if (kinds.empty()) return;
    tabs("kinds")->setTabs(names, [this, kinds](size_t tab) {
      model<Inscription>().setCurrentInscriptionType(kinds[tab]);
      showKind(kinds[tab]);
      list("list")->reload();
    });
    const auto last = std::ranges::find(kinds, model<Inscription>().getCurrentInscriptionType());
    tabs("kinds")->choose(last == kinds.end() ? 0 : static_cast<size_t>(last - kinds.begin()));
  }
  void showState() override {
    showKind(model<Inscription>().getCurrentInscriptionType().value_or(0));
  }
  virtual void showKind(int kind) = 0;
};

// The window "inscription_make": materials become one of a row's inscriptions, by chance.
class InscriptionMakeWindow : public InscriptionKindsWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.money = inscriptionMaterials()});
    showKinds();
  }

  void showKind(int kind) override {
    list("list")->show(table_.getItemIDsBaseOnType(kind), [this](LayoutHost& cell, int row) {
      std::vector<Reward> outcomes;
      for (int item : table_.itemID(row)) outcomes.push_back({item});
      showRewards(*cell.node("outcomes"), outcomes, {.gap = 8, .align = 0});
      cell.setTexts({{"name_txt", Inscription::levelName(table_.level(row))},
                     {"material", table_.compoundNum(row)},
                     {"item", table_.compoundItemNum(row)}});
      PriceLabel& material = *cell.node<PriceLabel>("material");
      material.setMoney(Inscription::materialPicture(table_.compoundMaterial(row)));
      if (!hasMaterial(row)) material.setStyle("bad");
      PriceLabel& item = *cell.node<PriceLabel>("item");
      item.setVisible(table_.compoundItemNum(row) > 0);
      item.setMoney(tables::item->icon(table_.compoundItem(row)));
      if (!hasItems(row)) item.setStyle("bad");
      cell.onTap("make_btn", [this, row] { makeOne(row); });
    });
  }

  bool hasMaterial(int row) const {
    return Inscription::getMaterialNumByID(table_.compoundMaterial(row)) >= table_.compoundNum(row);
  }
  bool hasItems(int row) const {
    return itemCount(table_.compoundItem(row)) >= table_.compoundItemNum(row);
  }

  void makeOne(int row) {
    if (!hasMaterial(row) || !hasItems(row)) return toast(tr("ITEM_COMPOSE_NOT_ENOUGH"));
    model<Inscription>().make({{"inscript_id", row}}, ifOk([this] { showState(); }));
  }

  const InscriptionTable& table_ = *tables::inscription;
};
WINDOW(InscriptionMakeWindow)

// The window "inscription_rebuild": draws another inscription of the same row in place of one from
// the bag. For gold the same one may come again, for crystals it can't.
class InscriptionRebuildWindow : public InscriptionKindsWindow {
  void willOpen(const Value&) override { showKinds(); }

  void showKind(int kind) override {
    list("list")->show(
        Inscription::getRedoItemsBaseOnType(kind),
        [this](LayoutHost& cell, const Backpack::Entry& entry) {
          const int item = entry.itemID, row = tables::item->inscriptId(item);
          const int gold = tables::inscription->changeGold(row);
          const int crystals = tables::inscription->changeCrystal(row);
          Inscription::setInscriptionInfo(cell, item);
          cell.setTexts(
              {{"held_txt", tr("HAS_NUM", entry.itemNum)}, {"gold", gold}, {"crystals", crystals}});
          cell.onTap("gold_btn", [=, this] {
            if (checkFunds({{MANA_ICON, gold}})) rebuild(item, false);
          });
          cell.onTap("crystal_btn", [=, this] {
            offer(*this,
                  {.cost = {{CRYSTAL_ICON, crystals}},
                   .words = tr("INSCRIPTION_REBUILD_CRYSTAL", crystals)},
                  [=, this] { rebuild(item, true); });
          });
        });
  }

  void rebuild(int item, bool withCrystals) {
    model<Inscription>().rebuild(
        {{"item_id", item}, {"use_crystal", withCrystals ? 1 : 0}},
        ifOk([this, item](const Value& reply) {
          if (!tables::item->has(reply["item_id"].toInt())) return;
          openWindow("inscription_redo", {{"item_id", item}, {"new_item_id", reply["item_id"]}});
        }));
  }
};
WINDOW(InscriptionRebuildWindow)

// The window "inscription_redo": keep `item_id`, or take `new_item_id`?
class InscriptionRedoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int old = params["item_id"].toInt(), drawn = params["new_item_id"].toInt();
    Inscription::setInscriptionInfo(*node("old"), old);
    Inscription::setInscriptionInfo(*node("new"), drawn);
    onTap("abandon_btn", [this, old] {
      model<Inscription>().abandonRedo({{"item_id", old}}, always([this] { close(); }));
    });
    onTap("save_btn",
          [=, this] { model<Inscription>().saveRedo(old, drawn, ifOk([this] { close(); })); });
  }
};
WINDOW(InscriptionRedoWindow)

}  // namespace
}  // namespace vyn
