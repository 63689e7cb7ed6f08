#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "game/events/anniversaries/fourth/painting/painting_board.h"
#include "game/events/common/hub_window.h"
#include "game/ui/rewards/gains.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The way to everything in the event.
class FourthAnniMainWindow : public HubWindow {
 public:
  FourthAnniMainWindow() : HubWindow(model<FourthAnniversary>()) {}

  void willOpen(const Value&) override {
    follow(event_);
    onTap("rule_btn", [this] {
      openWindow("new_text_rule",
                 {{"rule", "FOURTH_ANNI_RULE"}, {"title_name", "FOURTH_ANNI_RULE_TITLE"}});
    });
    onTap("game_btn", [this] {
      if (event_.stage() != 1) return toast(tr("SAKURA_CLOSED"));
      event_.fourthAnniInfo(ifOk([this](const Value& reply) {
        openWindow("fourth_anni_ufocatcher", reply["act_catch"]);
      }));
    });
    onTap("gold_btn", [this] { openWindow("gold_main"); });
    onTap("paint_btn",
          [this] {
            model<PaintingBoard>().loadBoard(
                ifOk([this](const Value& reply) { openWindow("fourth_anni_paint", reply); }));
          },
          {.sound = "none"});
    onTap("event_btn", [this] { event_.enterMap(); });
    onTap("graphic_btn", [this] { openWindow("gold_graphic", {{"pageNum", 5}}); });
  }

  void showState() override {
    HubWindow::showState();
    showNews(*this, event_.news());
  }

 private:
  FourthAnniversary& event_ = model<FourthAnniversary>();
};

// What a reward holds: the param `items`.
class FourthAnniAwardItemsWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    showNamedRewards(*node<ScrollView>("container"), rewardsOf(params["items"]));
  }
};

WINDOW(FourthAnniMainWindow)
WINDOW(FourthAnniAwardItemsWindow)

}  // namespace
}  // namespace vyn
