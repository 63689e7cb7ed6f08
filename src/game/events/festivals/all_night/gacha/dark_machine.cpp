#include "base/pictures/effect.h"
#include "game/events/festivals/all_night/gacha/lantern_machine.h"
#include "game/state/backpack/item_count.h"

namespace vyn {
namespace {

// The dark machine: two pools that never run dry, for coins that cost crystals. Enough draws bring
// a box.
class AllNightDarkGachaWindow : public LanternMachineWindow {
  void willOpen(const Value&) override {
    build({.effect = "skeletons/ui_effect/activity_all_night/anniudanji",
           .coin = {.type = misc_.darkCoin(),
                    .icon = "windows/activities/1199/gacha/coin_1.png",
                    .hasAddButton = true,
                    .add =
                        [this] {
                          if (!isPlaying()) openPurchase();
                        }},
           .rule = "ACTIVITY_POLAR_NIGHT_GACHA_TEXT12",
           .ruleTitle = "ACTIVITY_POLAR_NIGHT_GACHA_TEXT11"});
    fullBox_ = createEffect("skeletons/ui_effect/activity_all_night/baoxiang");
    if (fullBox_) {
      node("gift_pos")->addChild(fullBox_);
      fullBox_->play({}, true);
    }
    setTexts({{"txt_num_one", 1}, {"txt_num_ten", 10}});
    onTap("btn_one", [this] { turn(1); }, {.scale = PressScale()});
    onTap("btn_ten", [this] { turn(10); }, {.scale = PressScale()});
    onTap("btn_switch", [this] { switchPool(); }, {.scale = PressScale()});
    onTap("box_area", [this] { openBox(); });
  }

  bool isBoxFull() const { return night_.drawsForBox() >= misc_.drawsForBox; }

  void showState() override {
    const DarkPrizeTable& table = darkPrizes(pool_);
    const std::vector<int> purple = table.getPurpleIds(), blue = table.getBlueIds();
    showPrizes(table, {tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT5"), purple, purple.size()},
               {tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT6"), blue, blue.size()},
               std::exchange(hasSwitched_, false));
    showBox();
    node("btn_switch")->setVisible(misc_.hasSecondPool);
  }

  void showBox() {
    setTexts({{"txt_gift", tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT7",
                              format("%'d/%d", night_.drawsForBox(), misc_.drawsForBox))}});
    setShown({{"gift", !isBoxFull()}, {"gift_pos", isBoxFull()}, {"box_area", isBoxFull()}});
    addGiftTips(*node("gift"), {{"gift_id", misc_.boxOf(pool_)}});
  }

  void switchPool() {
    pool_ = 3 - pool_;
    hasSwitched_ = true;
    showState();
  }

  void openPurchase() { openWindow("all_night_dark_gacha_alert"); }

  void turn(int times) {
    if (isPlaying()) return;
    if (itemCount(misc_.darkCoin()) < times) {
      if (night_.darkCoinsLeft() == 0) return toast(tr("ALL_NIGHT_MINT_EMPTY"));
      return confirm(tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT24"), [this] { openPurchase(); });
    }
    offer(*this,
          {.cost = {{misc_.darkCoin(), times}},
           .words = tr(times == 1 ? "ACTIVITY_POLAR_NIGHT_GACHA_TEXT20"
                                  : "ACTIVITY_POLAR_NIGHT_GACHA_TEXT21")},
          [this, times] {
            night_.darkGachaDraw(times, pool_, ifOk([this](const Value& reply) {
                                   node("btn_switch")->setVisible(false);
                                   showBox();
                                   const DarkPrizeTable& table = darkPrizes(pool_);
                                   play(reply["awards"], table, table.getPurpleIds());
                                 }));
          });
  }

  void openBox() {
    if (!isPlaying() && isBoxFull()) night_.darkGachaGetExtra(pool_);
  }

  const NightMisc& misc_ = *tables::nightMisc;
  Ref<SpineEffect> fullBox_;
  int pool_ = 1;
  bool hasSwitched_ = false;
};
WINDOW(AllNightDarkGachaWindow)

// Where its coins are bought.
class AllNightDarkGachaAlertWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int price = tables::nightMisc->darkCoinPrice;
    setTexts({{"txt_num_one", price}, {"txt_num_ten", 10 * price}});
    const Value callback = params["callback"];
    onTap("btn_one", [this, callback] { buy(1, callback); });
    onTap("btn_ten", [this, callback] { buy(10, callback); });
    follow(night_);
  }

  void showState() override {
    const std::optional<int> left = night_.darkCoinsLeft();
    setTexts({{"txt_tip", tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT8") +
                              (left ? " " + tr("ALL_NIGHT_MINT_LEFT", *left) : "")}});
  }

  void buy(int count, const Value& callback) {
    if (count > night_.darkCoinsLeft().value_or(count)) return toast(tr("ALL_NIGHT_MINT_EMPTY"));
    if (!checkBagRoom({{tables::nightMisc->darkCoin(), count}})) return;
    if (selfPlayer().crystal < int64_t{tables::nightMisc->darkCoinPrice} * count) {
      return offerRecharge();
    }
    night_.darkGachaBuy(count, ifOk([this, callback] {
                          callback();
                          close();
                        }));
  }

  void offerRecharge() {
    confirm(tr("ZUANSHI_ABSENCE"), [this] {
      close();
      closeWindow("all_night_dark_gacha");
      vyn::openWindow("vip_recharge");
    });
  }

  AllNight& night_ = model<AllNight>();
};
WINDOW(AllNightDarkGachaAlertWindow)

}  // namespace
}  // namespace vyn
