#include <cmath>

#include "base/names/window_names.h"
#include "base/node_limits.h"
#include "base/tables/daily_consume.h"
#include "base/text/localizer.h"
#include "base/widgets/price_button.h"
#include "game/shops/golden_hand/golden_hand.h"
#include "game/ui/window.h"
#include "names/DailyConsumeType.h"
#include "names/event.h"

namespace vyn {
namespace {

std::string luckText(int crit) { return crit > 1 ? tr("CRIT_X") + std::to_string(crit) : ""; }

class GoldenHandWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    setSpriteBorder(*node("container"), "images/icon/mana_icon.png", {.quality = 1});
    onTapWhenIdle("use_btn", [this] { use(1); });
    onTapWhenIdle("ctn_use_btn", [this] {
      const GoldenHand::Row row = hand_.nextRow();
      openWindow("ctn_use_window",
                 {{"useTimes", row.uses}, {"costTotal", row.cost}, {"gainTotal", row.minGold}});
    });
    listen(event::CTN_USE_GOLDEN_HAND, *this, [this](const Event&) { use(hand_.nextRow().uses); });
    for (const char* button : {"Button_bao", "check_bao_btn"}) {
      onTapWhenIdle(button, [this] { offerTenfold(); });
    }
    onTap("check_vip_btn", [this] {
      openFeature(WindowName::vipRecharge, {{"windowState", false}});
      close();
    });

    showUses();
    showGold(static_cast<double>(selfPlayer().mana));
    listen(event::ECONOMY_AFTER, *this, [this](const Event&) { fillPurse(); });
    follow(selfPlayer());
  }

  // Only a tap on the tenfold use needs to know how many are left, so nothing waits for that.
  void loadState(Done loaded) override {
    hand_.checkTenfoldUseTimes();
    loaded();
  }

  void showState() override {
    const int left = hand_.usesLeft();
    const std::string times = format("%'d/%'d", left, hand_.usesPerDay());
    setTexts({{"crystal", selfPlayer().crystal},
              {"diamond_num_txt", hand_.price()},
              {"least_coins_txt", hand_.minGold()},
              {"can_use_times_txt",
               tr("GOLDEN_HAND_TIME_TEXT1") + " " + times + " " + tr("GOLDEN_HAND_TIME_TEXT2")}});
    node<PriceButton>("use_btn")->setPrice(hand_.price());
    const GoldenHand::Row row = hand_.nextRow();
    setTexts({{"ctn_use_btn", tr("GOLDEN_HAND_CONTINUE_USE_TEXT", row.uses)}});
    node<PriceButton>("ctn_use_btn")->setPrice(row.cost);
    for (const char* tenfold : {"Button_bao", "check_bao_btn"}) {
      node<PriceButton>(tenfold)->setPrice(hand_.tenfoldPrice());
    }
    setShown({{"next_use", left > 0}, {"used_up", left == 0}});
    setTexts({{"tips_txt", withVipHint(tr("CRYSTAL_TO_COIN_ADD_VIP"))}});
  }

  void didOpen(const Value&) override { dispatchEvent(event::MAIN_SCENE_RIGHT_PULL); }

 private:
  // Ignores taps while a series of uses is running.
  void onTapWhenIdle(const char* name, std::function<void()> action) {
    onTap(name, [this, action = std::move(action)] {
      if (!isUsing_) action();
    });
  }

  // Uses the hand `times` times in a row, as long as there are crystals.
  void use(int times) {
    isUsing_ = checkFunds({{CRYSTAL_ICON, hand_.price()}}, colorMode());
    if (!isUsing_) return;
    auto goOn = [this, times] {
      showResult();
      isUsing_ = times > 1;
      if (isUsing_) after(0.3, [this, times] { use(times - 1); });
    };
    hand_.useGoldenHand(ifOk(goOn, [this] { isUsing_ = false; }));
  }

  void offerTenfold() {
    if (hand_.tenfoldTimes >= tables::dailyConsume->getNum(DailyConsumeType::Gold)) {
      return toast(tr("DAILY_TIMES_OVER"));
    }
    const int price = hand_.tenfoldPrice();
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}}, .words = tr("DAILY_GOLDEN_INFO", price, hand_.price())},
          [this] { hand_.useTenfoldGoldenHand(ifOk([this] { showResult(); })); });
  }

  // -- What it gave

  struct Use {
    int64_t crystals, gold;
    int crit;
  };

  void showUses() {
    list("list")->show(uses_, [](LayoutHost& cell, const Use& use) {
      cell.setTexts({{"text_diamond_use", use.crystals},
                     {"text_coin_gain_num", use.gold},
                     {"text_crit", luckText(use.crit)}});
    });
  }

  void showResult() {
    uses_.push_back({hand_.diamond, hand_.coinNum, hand_.crit});
    showUses();
    list("list")->scrollToEntry(uses_.size() - 1, 0.2);

    playSound("coin");
    throwCoins(decorationCount(6 + int64_t{2} * hand_.crit));
    flash("gain", 1);
    label("gain")->run(count(0.4, 0, static_cast<double>(hand_.coinNum), [this](double gold) {
      label("gain")->setText(countText(std::llround(gold), "+"));
    }));
    label("luck")->setText(luckText(hand_.crit));
    if (hand_.crit == 1) return;
    flash("luck", 3);
    node("hand")->run(shake(0.4, 0.6f));
  }

  // A text that comes in `from` times as large, stays a moment and fades.
  void flash(const char* name, float from) {
    Node& text = *node(name);
    text.stopActions();
    text.setScale(from);
    text.setOpacity(255);
    text.run(
        sequence(show(), ease(Ease::BackOut, scaleTo(0.25, 1)), delay(1), fadeOut(0.4), hide()));
  }

  // They leap out of the hand to all sides and fall into the purse.
  void throwCoins(int number) {
    const Point palm = middleOf("hand"), purse = middleOf("purse") - Point{80, 0};
    for (int i = 0; i < number; ++i) {
      const float angle = 2.4f * static_cast<float>(i);  // never the same twice
      const Point leap{std::cos(angle) * 130, 60 + std::sin(angle) * 90};
      Ref<Sprite> coin = make<Sprite>("images/icon/eco/icon_coin.png");
      coin->setPosition(palm);
      coin->setVisible(false);
      coin->run(
          sequence(delay(0.03 * i), show(),
                   ease(Ease::QuadIn, bezierTo(0.6, palm + leap, purse + Point{0, -90}, purse)),
                   removeSelf()));
      background()->addChild(coin, 1);
    }
  }

  Point middleOf(const char* name) const {
    return background()->fromWorld(node(name)->worldBounds().middle());
  }

  // Its number runs up while the coins arrive.
  void fillPurse() {
    const Ref<Label> gold = label("gold");
    gold->stopActions();
    gold->run(ease(Ease::QuadIn, count(0.8, shownGold_, static_cast<double>(selfPlayer().mana),
                                       [this](double amount) { showGold(amount); })));
  }

  void showGold(double amount) {
    shownGold_ = amount;
    label("gold")->setText(num2ThousandsStr(std::llround(amount)));
  }

  GoldenHand& hand_ = model<GoldenHand>();
  std::vector<Use> uses_;
  bool isUsing_ = false;
  double shownGold_ = 0;
};

// Several uses in a row: what they will cost and bring.
class CtnUseWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    setTexts({{"ctn_use_num_txt", tr("GOLDEN_HAND_DES_1") + " " + params["useTimes"].text() + " " +
                                      tr("GOLDEN_HAND_DES_2")},
              {"cost_total_txt", countText(params["costTotal"].integer(), "×")},
              {"gain_total_txt", countText(params["gainTotal"].integer(), "×")}});
    onTap("ok_btn", [this] { close([] { dispatchEvent(event::CTN_USE_GOLDEN_HAND); }); });
  }
};

WINDOW(GoldenHandWindow)
WINDOW(CtnUseWindow)

}  // namespace
}  // namespace vyn
