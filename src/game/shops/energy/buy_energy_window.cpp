#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/text/localizer.h"
#include "game/guide/guide_window.h"
#include "game/shops/energy/energy.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/ConsumeItemType.h"
#include "names/GuideStoryType.h"

namespace vyn {
namespace {

// All bottles of one kind. Those used in one press are sent to the server together.
class Bottles : public BaseNode {
 public:
  Bottles() { loadRes("windows/energy/bottle"); }

  void show(const Backpack::Entry& entry) {
    if (item != entry.itemID) {
      node("icon")->removeAllChildren();
      sparks_ = {};
      setItemBorder(*node("icon"), entry.itemID);
      isEnough = false;
    }
    item = entry.itemID;
    held = entry.itemNum;
    taken = 0;
    showCount();
  }
  void showCount() { label("count")->setText(countText(held - taken)); }
  // Starts over with each bottle, so that a held finger's sparks don't hide the icon.
  void sparkle() {
    Node& icon = *node("icon");
    if (!sparks_) {
      sparks_ = createEffect("skeletons/ui_effect/common_effect_exp_click/common_effect_exp_click",
                             0.85f);
      if (!sparks_) return;
      icon.add(sparks_, 20).setPosition(middleOf(icon));
    }
    sparks_->play();
  }

  int item = 0;
  int64_t held = 0, taken = 0;
  bool isEnough = false;  // until the finger lifts

 private:
  Ref<SpineEffect> sparks_;
};

// The window "buy_tili": the player can buy energy, or drink it from the bag. Its params:
//
//   callback   buys, and closes the window
//   buytype    1 and 2 are about skill points; with 1 the player's VIP level can't buy any
class BuyTiLiWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const int64_t type = params["buytype"].integer();
    isEnergy_ = type == 0;
    if (!isEnergy_) {
      node("energy")->setVisible(false);
      setTexts(
          {{"text_title", tr("BUY_SKILL_POINT_TEXT")}, {"text_tips", tr("BUY_SKILL_POINTS_TIP2")}});
    }
    onTap("btn_cancel", [this] { close(); });
    onTap("btn_buy", [buy = params["callback"]] { buy(); });

    node<ListView>("list")->setRows(
        {.count = [this] { return bottles_.size(); },
         .length = [](size_t) { return cellWidth; },
         .fill = [this](size_t index, Ref<Node> used) { return cell(index, used); }});
    offerType_ = type;
    follow(selfPlayer());
    every(1, [this] { showOffer(); });  // energy and skill points come back with time
    if (selfPlayer().buyEnergyTimes == AddEnergy::allowed()) {
      model<GiftPush>().setSceneCondition(GiftCondition::LIMIT_REACHED);
    }
  }

  void didOpen(const Value&) override {
    const Ref<Node> first = node<ListView>("list")->shown(0);
    if (!first || guideStep() != GuideStoryType::GUIDE_SKILL_END) return;
    showGuideWnd(*first,
                 {.hand = Side::Left, .tip = {600, 300}, .mirrored = true, .size = {100, 50}});
  }

 private:
  void showState() override {
    showOffer();
    showBag();
  }

  void showOffer() {
    // The VIP level may have risen since.
    if (offerType_ == onlyVip && tables::vip->skillBuy(selfPlayer().vip)) offerType_ = forCrystals;
    setTexts({{"text_tips1", offer(offerType_)},
              {"text_buy", tr(offerType_ == onlyVip ? "CHECK_PRIVILEGE" : "BUY_TILI_BUY")}});
    showHeld();
  }

  static constexpr int onlyVip = 1, forCrystals = 2;
  static constexpr float cellWidth = 160;

  static std::string offer(int64_t type) {
    SelfPlayer& player = selfPlayer();
    if (type == 0) {
      const int bought = player.buyEnergyTimes;
      const int price = tables::refreshCost->buyEnergyCost(bought + 1);
      return tr("BUY_TILI_TIP_TEXTS", price, energyPerPurchase, bought);
    }
    const int bought = player.buySkillTimes;
    const int price = tables::refreshCost->buySkillCost(bought + 1);
    if (type != onlyVip) return tr("SKILL_POINT_BUY", price, bought);
    return tr("BUY_SKILL_POINTS_TIP1", price, std::max<int64_t>(player.getSkillPoint(), 0), bought);
  }

  void showBag() {
    bottles_ = selfPlayer().getBackpack().getItems();
    std::erase_if(bottles_, [this](const Backpack::Entry& entry) {
      const int kind = isEnergy_ ? ConsumeItemType::ENERGY_ITEM : ConsumeItemType::SKILL_POINT;
      return tables::item->subType(entry.itemID) != kind;
    });
    ListView& list = *node<ListView>("list");
    const float length = cellWidth * static_cast<float>(bottles_.size());
    const float room = node("well")->contentSize().width - 20;
    list.setContentSize({std::min(length, room), list.contentSize().height});
    list.refresh();
    node("no_bottles")->setVisible(bottles_.empty());
  }

  void showHeld() {
    SelfPlayer& player = selfPlayer();
    const int64_t held = isEnergy_ ? player.getEnergy() : player.getSkillPoint();
    const int64_t limit = isEnergy_ ? player.getEnergyLimit() : player.getSkillPointLimit();
    label("held")->setText(format("%'d/%'d", held, limit));
  }

  Ref<Node> cell(size_t index, const Ref<Node>& used) {
    Ref<Bottles> cell = used ? used.as<Bottles>() : make<Bottles>();
    cell->show(bottles_[index]);
    onHold(*cell, [this, bottles = cell.get()] { take(*bottles); },
           {.drift = 5, .release = [this, bottles = cell.get()] {
              drink(*bottles);
              bottles->isEnough = false;
            }});
    return cell;
  }

  void take(Bottles& bottles) {
    if (bottles.isEnough) return;
    const int64_t energy = selfPlayer().getEnergy();
    const int max = tables::misc->energyMaxLimit;
    const bool isFull = isEnergy_ && energy >= max;
    if (isFull) toast(tr("TILI_LIMIT_INFO"));
    const int64_t coming = bottles.taken * tables::item->energy(bottles.item);
    bottles.isEnough =
        isFull || bottles.taken == bottles.held || (isEnergy_ && energy + coming > max);
    if (bottles.isEnough) return drink(bottles);
    ++bottles.taken;
    bottles.showCount();
    bottles.sparkle();
  }

  void drink(Bottles& bottles) {
    const int64_t count = std::exchange(bottles.taken, 0);
    if (count == 0) return;
    const Done done = always([this] { showBag(); });
    const Value amount{{"item_id", bottles.item}, {"item_num", count}};
    // After a refusal the bottles are back.
    if (isEnergy_) return selfPlayer().useEnergyItem(amount, done);
    selfPlayer().useSkillPointItem(amount, done);
  }

  bool isEnergy_ = true;
  int64_t offerType_ = 0;
  std::vector<Backpack::Entry> bottles_;
};

WINDOW(BuyTiLiWindow)

}  // namespace
}  // namespace vyn
