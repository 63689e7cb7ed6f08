#include "base/tables/item.h"
#include "base/windows/rule_window.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_gift_table.h"
#include "game/heroes/library/library_rules.h"
#include "game/heroes/library/library_screens.h"
#include "game/items/common/item_screens.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ConsumeItemType.h"
#include "names/FavorState.h"
#include "names/ShopType.h"

namespace vyn {
namespace {

Value onePresent(int item, const Hero& hero) {
  return {{"gift_num", 1}, {"gift_id", item}, {"partner_id", hero.getHeroID()}};
}

// "favor_wnd": how fond the param `hero` is of the player, with the one present that helps now: a
// posy until its favour is full, and then the ring. `dialog` lists the talks that it has opened.
class FavorWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = params["hero"].as<Hero>();
    if (!hero_) return close();
    dialogs_ = params["dialog"];
    onTap("send_btn", [this] { offerToSend(); });
    onTap("ring_btn", [this] { offerToBuy(); });
    onTap("visit_btn", [this] {
      openWindow("hero_dialog", {{"hero", hero_}, {"dialog", dialogs_}});
    });
    follow(library_);
  }

  void showState() override { update(); }

  int state() const { return hero_->getFavorState(); }
  bool isRingsTurn() const { return state() == FavorState::FULL || state() == FavorState::MARRIED; }
  int present() const { return isRingsTurn() ? marriageRing : favorGift; }

  // What was read or has opened since the list was made is marked in the library's records.
  bool isHasNewDialog() const {
    if (library_.isDialogRedPointShow(*hero_)) return true;
    const Value& records = library_.infoOf(*hero_)["partner_dialogs"];
    return std::ranges::any_of(dialogs_, [&](const Value& dialog) {
      const auto kept = std::ranges::find_if(
          records, [&](const Value& record) { return record["dialog_id"] == dialog["dialog_id"]; });
      return (kept == records.end() ? dialog : *kept)["is_read"].toInt() == 0;
    });
  }

  std::string favorText() const {
    if (state() == FavorState::NOT_OPEN) return tr("FAVOR_FUNCTION_NOT_OPEN2");
    if (state() == FavorState::MARRIED) return tr("HAVE_MARRIED");
    return tr("FAVOR_DEGREE") + format("%d/100", hero_->getFavorDegree());
  }

  void update() {
    const bool ring = isRingsTurn();
    setTexts({{"favor_degree_txt", favorText()},
              {"own_ring_txt", tr(ring ? "RING_NAME" : "GIFT_NAME")},
              {"desc_txt2", tr(ring ? "FAVOR_DESC2" : "FAVOR_DESC3")},
              {"gift_num_txt", tr("OWN_NUMBER", itemCount(present()))}});
    setShown({{"heart_gray", state() == FavorState::NOT_OPEN},
              {"heart_married", state() == FavorState::MARRIED},
              {"heart_read", state() == FavorState::FULL || state() == FavorState::NOT_FULL},
              {"buy_ring_txt", ring},
              {"buy_gift_txt", !ring},
              {"red_point", isHasNewDialog()}});
    node("gift_container")->removeAllChildren();
    setItemAndAddTips(*node("gift_container"), present());
  }

  void offerToSend() {
    if (state() == FavorState::NOT_OPEN || state() == FavorState::MARRIED)
      return toast(favorText());
    const bool ring = isRingsTurn();
    if (itemCount(present()) <= 0) return toast(tr(ring ? "RING_ABSENCE" : "GIFT_ABSENCE"));
    confirm(tr(ring ? "SURE_SEND_RING" : "SURE_SEND_GIFT"),
            [this, item = present()] { addFavorOrMarried(onePresent(item, *hero_)); });
  }

  void offerToBuy() {
    const int item = present(), price = tables::item->priceCrystal(item);
    if (price <= 0) return;
    const Deal deal{.cost = {{CRYSTAL_ICON, price}},
                    .brings = {{item, 1}},
                    .words = tr(isRingsTurn() ? "COST_TO_BUY_RING" : "COST_TO_BUY_GIFT", price),
                    .checksFundsFirst = true};
    offer(*this, deal, [this, item] {
      library_.buyFavorItem({{"gift_num", 1}, {"gift_id", item}}, ifOk([this] { update(); }));
    });
  }

  void addFavorOrMarried(const Value& params) {
    auto given = [this](const Value& reply) {
      if (reply.has("partner_dialog")) {
        dialogs_ = reply["partner_dialog"]["open_dialog"];
        updateLogs();
      }
      update();
    };
    library_.giveFavor(hero_, params, ifOk(given, [this] { update(); }));
  }

  void updateLogs() {
    withWindow<HeroBookScreen>("tujian_herodetail", [this](HeroBookScreen& book) {
      const std::string id = std::to_string(hero_->getHeroID());
      if (book.partnerDialogs.has(id)) book.partnerDialogs.edit(id).set("open_dialog", dialogs_);
      book.updateInfoScroll();
      book.updateAbilityScroll();
      book.updateLikability();
    });
  }

  Library& library_ = model<Library>();
  Ref<Hero> hero_;
  Value dialogs_;
};
WINDOW(FavorWindow)

// "hero_gift_box": the hero in its room, and all presents that there are.
class HeroGiftBoxWindow : public HeroRoom, public GiftBoxScreen {
  void willOpen(const Value& params) override {
    enter(params);
    list("scroll")->setBounce(false);
    list("scroll")->setDragThreshold(5);
    list("scroll")->show(tables::libraryGift->getAllItems(), [this](LayoutHost& cell, int item) {
      showCount(cell, item);
      const int taste = favorOfGift(hero_->getFirstTableID(), item) - tables::item->getAmour(item);
      cell.setShown({{"liked", taste > 0}, {"disliked", taste < 0}});
      cell.setTexts({{"name_txt", tables::item->name(item)}});
      cell.onTap("container", [this, &cell, item] { choose(item, cell); });
    });
    addTopSidebar(*this, {.onRule = [this] { openWindow("hero_send_gift_rule"); }});
    onTap("gift_shop_btn", [] { openFeature("shop", {{"shop_type", ShopType::MAGIC}}); });
  }

  void showState() override { list("scroll")->refresh(); }

  void didOpen(const Value&) override { openWindow("library_hero_favor", {{"hero", hero_}}); }
  void didClose(const Value&) override { closeWindow("library_hero_favor", {.immediately = true}); }

  static void showCount(LayoutHost& cell, int item) {
    Node& icon = *cell.node("icon_container");
    icon.removeAllChildren();
    setItemBorder(icon, item, {.num = itemCount(item), .forceNum = true});
  }

  const char* refusalOf(int item) const {
    const int state = hero_->getFavorState();
    if (item != marriageRing && state == FavorState::FULL) return "HERO_FAVOR_FULL_TIPS";
    if (state == FavorState::MARRIED) return "HAS_GOT_MARRIED_TIPS";
    if (item == marriageRing && state == FavorState::NOT_FULL) return "FAVOR_NOT_FULL_TIPS";
    return itemCount(item) > 0 ? nullptr : "LIBBRAY_GIFT_NOT_ENOUGH";
  }

  void choose(int item, const Ref<Node>& cell) {
    if (const char* refusal = refusalOf(item)) return toast(tr(refusal));
    if (item == marriageRing) {
      return confirm(tr("LIBRARY_SURE_SEND_GIFT"),
                     [this, cell] { addFavorOrMarried(onePresent(marriageRing, *hero_), cell); });
    }
    openWindow("giftbag_use", {{"item_id", item},
                               {"item_type", ConsumeItemType::LOVE_ITEM},
                               {"partner_id", hero_->getHeroID()},
                               {"item_node", cell},
                               {"favor_degree", hero_->getFavorDegree()},
                               {"hero_table_id", hero_->getTableID()}});
  }

  // All cells in view are filled again: the one that was tapped may be gone by now.
  void addFavorOrMarried(const Value& params, const Ref<Node>&) override {
    library_.giveFavor(hero_, params, ifOk([this, item = params["gift_id"].toInt()] {
                         list("scroll")->refresh();
                         if (item == marriageRing) return;
                         const int answer = library_.getSendGiftDialogId(*hero_, item);
                         library_.playDialog(hero_, {{"is_read", 1}, {"dialog_id", answer}});
                       }));
  }

  Library& library_ = model<Library>();
};
WINDOW(HeroGiftBoxWindow)

class HeroSendGiftRuleWindow : public RuleWindow {
  void layout(const Value&) override {
    setTitle(tr("LIBBRAY_GIFT_RULE_TITLE"));
    addText(tr("LIBBRAY_GIFT_RULE"));
  }
};
WINDOW(HeroSendGiftRuleWindow)

}  // namespace
}  // namespace vyn
