#include "base/names/constants.h"
#include "base/tables/attr.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "game/heroes/detail/hero_screen.h"
#include "game/items/spirit/spirits.h"
#include "game/state/hero/spirit_tables.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/icons/spirit_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "Health +1,200" or "Health +1.5%"
std::string bonusText(int type, double value, bool isShare) {
  const double shown = std::round((isShare ? value * 100 / DECIMAL_BASE : value) * 10) / 10;
  return tables::attr->name(type) + " +" + amountText(shown) + (isShare ? "%" : "");
}

// Fills the nodes of windows/hunqi/piece.layout.
void describePiece(LayoutHost& host, const Value& piece) {
  const SpiritTable& table = *tables::spirit;
  const int item = piece["table_id"].toInt(), row = spirit::rowOf(piece);
  const int main = piece["main"].toInt(), suit = tables::spiritEquip->from(item);
  std::string subs;
  for (size_t i = 0; i < std::min<size_t>(piece["sub"].size(), 6); ++i) {
    const int sub = piece["sub"][i].toInt();
    subs +=
        (i == 0       ? ""
         : i % 2 == 0 ? "\n"
                      : ",  ") +
        bonusText(table.sub(row, sub), piece["sub_attr_value"][i].number(), table.subIsP(row, sub));
  }
  const RateOrNumber twoPiece = tables::spiritSuit->attr2Value(suit);
  setHunqiBorder(*host.node("piece_icon"), {.item = piece});
  host.setTexts({{"piece_name", tables::item->name(item)},
                 {"piece_main", bonusText(table.main(row, main), piece["main_attr_value"].number(),
                                          table.mainIsP(row, main))},
                 {"piece_subs", subs},
                 {"suit_name", tr("HUNQI_SUIT", tables::spiritSuit->name(suit))},
                 {"suit_bonuses",
                  tr("HUNQI_SUIT_BONUSES",
                     bonusText(tables::spiritSuit->attr2(suit), twoPiece.value, twoPiece.isRate),
                     tables::spiritSuit->attr4Desc(suit))}});
}

// "hunqi_detail": what the piece `item1` can do. Any tap closes it.
class HunqiDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    if (!tables::spiritEquip->has(params["item1"]["table_id"].toInt())) return close();
    describePiece(*this, params["item1"]);
    addBlockLayer({.color = {0, 0, 0, 0}, .z = 2});
  }
};
WINDOW(HunqiDetailWindow)

// "hunqi": the spirit equipment of one of the `heros`, at first the `current` one (from 1). A slot
// lists the pieces that fit it, and the chosen piece can be worn, strengthened or dissolved.
class HunqiWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    for (int place = 1; const Value& entry : params["heros"]) {
      const Ref<Hero> hero = entry.as<Hero>();
      if (place++ == params["current"].toInt()) current_ = heroes_.size();
      if (hero && hero->isCollected()) heroes_.push_back(hero);
    }
    if (heroes_.empty()) return close();
    addTopSidebar(
        *this,
        {.rule = "HUNQI_RULE", .ruleTitle = "HUNQI_TITLE", .money = {{.money = "spirit_stone"}}});
    setShown({{"previous", heroes_.size() > 1}, {"next", heroes_.size() > 1}});
    onTap("previous", [this] { turnTo(current_ + heroes_.size() - 1); });
    onTap("next", [this] { turnTo(current_ + 1); });
    for (int slot = 1; slot <= spirit::slots; ++slot) {
      onTap(format("slot_%d", slot), [this, slot] { chooseSlot(slot); });
    }
    onTap("wear", [this] {
      spirits_.wear(hero(), slot_, chosen_ == worn() ? 0 : chosen_, changed("hero_equip"));
    });
    onTap("strengthen", [this] { strengthen(); });
    onTap("lock", [this] { spirits_.lock(chosen_, !isLocked(), changed("ui_tips")); });
    onTap("dissolve", [this] {
      confirm(tr("HUNQI_DISSOLVE_QUESTION", spirit::stonesOfDissolving(piece())),
              [this] { spirits_.dissolve(chosen_, changed("coin")); });
    });
    showFigure();
    chosen_ = worn();
  }

  void showState() override { showAll(); }

  void willClose(const Value&) override {
    withHeroScreen([](HeroScreen& screen) { screen.refresh(HeroPart::Growth); });
  }

  Hero& hero() const { return *heroes_[current_]; }
  int64_t worn() const { return nth(hero().getSpiritEquips(), slot_); }
  const Value& piece() const { return selfPlayer().getBackpack().getSpiritItemBySpiritID(chosen_); }
  bool isLocked() const { return piece()["is_lock"].integer() != 0; }

  void turnTo(size_t place) {
    current_ = place % heroes_.size();
    showFigure();
    chooseSlot(slot_);
  }

  void showFigure() {
    node("figure")->removeAllChildren();
    node("figure")->addChild(getHeroModel(hero()));
  }

  void chooseSlot(int slot) {
    slot_ = slot;
    chosen_ = worn();
    showAll();
  }

  Done changed(const char* sound) {
    return ifOk([this, sound] {
      playSound(sound);
      showAll();
    });
  }

  void strengthen() {
    if (selfPlayer().spiritStone < spirit::stonesToStrengthen(piece())) {
      return toast(tr("HUNQI_STONES_MISSING"));
    }
    spirits_.strengthen(chosen_, changed("hero_upgrade"));
  }

  void showAll() {
    showHero();
    showPieces();
    showChosen();
  }

  void showHero() {
    for (int slot = 1; slot <= spirit::slots; ++slot) {
      Node& square = *node(format("slot_%d", slot));
      square.removeAllChildren();
      if (const Value& item = hero().getSpiritItem(slot)) setHunqiBorder(square, {.item = item});
    }
    node("frame")->setPosition(node(format("slot_%d", slot_))->position());
    const SpiritSuits suits = hero().getSpiritSuitID();
    std::vector<std::string> names;
    for (int suit : suits.twoPiece) {
      names.push_back(
          tr("HUNQI_SUIT_COUNT", tables::spiritSuit->name(suit), suit == suits.fourPiece ? 4 : 2));
    }
    setTexts({{"name", hero().getName()},
              {"suits", names.empty() ? tr("HUNQI_NO_SUIT") : joinText(names, "   ")}});
  }

  // The best for this hero first.
  void showPieces() {
    std::vector<Value> fitting;
    for (const auto& [id, item] : selfPlayer().getBackpack().getSpiritItems()) {
      if (spirit::slotOf(item) == slot_) fitting.push_back(item);
    }
    std::ranges::stable_sort(fitting, std::greater(), [this](const Value& item) {
      return std::tuple(spirit::isUsefulTo(item, hero()), tables::spirit->star(spirit::rowOf(item)),
                        item["lev"].toInt());
    });
    if (!piece() && !fitting.empty()) chosen_ = fitting[0]["spirit_id"].integer();
    list("pieces")->show(fitting, [this](LayoutHost& cell, const Value& item) {
      const int64_t id = item["spirit_id"].integer();
      const Ref<Hero> wearer = selfPlayer().getHero(item["is_equip"].integer());
      setHunqiBorder(*cell.node("icon"), {.item = item});
      cell.setTexts({{"wearer", wearer ? wearer->getName() : ""}});
      cell.setShown({{"chosen", id == chosen_}});
      cell.onTap("icon", [this, id] {
        chosen_ = id;
        showAll();
      });
    });
  }

  void showChosen() {
    setShown({{"detail", static_cast<bool>(piece())}});
    if (!piece()) return;
    describePiece(*this, piece());
    const int64_t stones = spirit::stonesToStrengthen(piece());
    setTexts({{"price", stones},
              {"wear", tr(chosen_ == worn() ? "HUNQI_TAKE_OFF" : "HUNQI_WEAR")},
              {"lock", tr(isLocked() ? "HUNQI_UNLOCK" : "HUNQI_LOCK")}});
    setShown({{"strengthen", stones > 0}});
    button("dissolve")->setEnabled(!isLocked() && piece()["is_equip"].integer() == 0);
  }

  Spirits& spirits_ = model<Spirits>();
  std::vector<Ref<Hero>> heroes_;
  size_t current_ = 0;
  int slot_ = 1;
  int64_t chosen_ = 0;
};
WINDOW(HunqiWindow)

}  // namespace
}  // namespace vyn
