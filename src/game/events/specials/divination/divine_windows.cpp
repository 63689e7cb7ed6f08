#include "base/console.h"
#include "base/widgets/price_button.h"
#include "engine/widgets/check_box.h"
#include "game/ui/window.h"

// The fortune teller's tent. It has no server yet: nothing is drawn and nothing is paid, so nothing
// in the game leads here.
namespace vyn {
namespace {

// "divine_main": one question to the cards, or ten at once.
class DivineMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    node<CheckBox>("is_ten_btn")->onChange([this](bool) { showCost(); });
    onTap("begin_btn", [] { vyn::openWindow("divine_select"); });
    onTap("light", [] { vyn::openWindow("divine_buy_light"); });
    showCost();
  }

  void showCost() {
    constexpr int once = 100'000;
    setTexts({{"coin_text", node<CheckBox>("is_ten_btn")->isOn() ? 10 * once : once}});
  }
};
WINDOW(DivineMainWindow)

// "divine_select": three cards lie face down.
class DivineSelectWindow : public BaseWindow {
  void willOpen(const Value&) override {
    for (int card = 1; card <= 3; ++card) {
      onTap("select_item_" + std::to_string(card), [] { vyn::openWindow("divine_result"); });
    }
  }
};
WINDOW(DivineSelectWindow)

// "divine_result": shows its layout.
class DivineResultWindow : public BaseWindow {};
WINDOW(DivineResultWindow)

// "divine_buy_light": one light, or ten.
class DivineBuyLightWindow : public BaseWindow {
  void willOpen(const Value&) override {
    setTexts({{"buy_words", tr("TURN_ON_LIGHT_ALERT")}});
    offer("buy_1_btn", 1, 10, "buy one");
    offer("buy_10_btn", 10, 100, "buy ten");
  }

  void offer(const char* name, int lights, int price, const char* line) {
    node<PriceButton>(name)->setPrice(price);
    onTap(name, [this, lights, price, line] {
      const Deal deal{.cost = {{CRYSTAL_ICON, price}},
                      .words = tr("BUY_LIGHT_ALERT", lights, price)};
      vyn::offer(*this, deal, [this, line] {
        console(line);
        close();
      });
    });
  }
};
WINDOW(DivineBuyLightWindow)

}  // namespace
}  // namespace vyn
