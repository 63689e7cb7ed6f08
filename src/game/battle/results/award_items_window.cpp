#include "game/ui/rewards/gains.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "battle_award_items": shows `items` that the player already has, between its `labels`:
// the title, a line above and a line below. It sends ALERT_AWARD_CLOSE as it closes.
class BattleAwardItemsWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const Value& labels = params["labels"];
    setTexts({{"txt_tittle", labels[0].text()},
              {"txt_top", labels[1].text()},
              {"txt_bottom", labels[2].text()}});
    onTap("btn_ok", [this] { close(); });
    showGains(*node<ScrollView>("container"), countItems(params["items"]));
  }

  void willClose(const Value&) override { events().send({event::ALERT_AWARD_CLOSE, {}}); }
};
WINDOW(BattleAwardItemsWindow)

}  // namespace
}  // namespace vyn
