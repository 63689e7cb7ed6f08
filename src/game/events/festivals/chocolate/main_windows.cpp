#include "game/events/common/hub_window.h"
#include "game/events/festivals/chocolate/chocolate.h"
#include "game/ui/dialogs/picture_guide.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr int cook = 10001006;  // stands beside the pots

// The isle of the feast: the way to all its games.
class ChocolateMainWindow : public HubWindow {
 public:
  ChocolateMainWindow() : HubWindow(model<Chocolate>()) {}

  void willOpen(const Value&) override {
    follow(feast_);
    onTap("rule_btn", [this] {
      openWindow("new_text_rule", {{"rule", "ACTIVITY_CHOCOLATE_RULE_CONTENT"},
                                   {"title_name", "ACTIVITY_CHOCOLATE_RULE_TITLE"}});
    });
    onTap("game_btn", [this] {
      if (feast_.stage() != 1) return toast(tr("SAKURA_CLOSED"));
      enter("chocolate_slot_machine");
    });
    onTap("fruit_btn", [this] { enter("chocolate_fruits_main"); });
    onTap("collect_btn", [this] { enter("chocolate_award_pools", {{"heroID", cook}}); });
    onTap("battle_btn", [this] { feast_.enterMap(); });
    onTap("rank_btn", [this] { feast_.fruit.openRanks(*this); });
    onTap("graphic_btn", [this] { openWindow("chocolate_award_graphic_tip"); });
  }

  void showState() override {
    HubWindow::showState();
    showNews(*this, feast_.news());
  }

 private:
  void enter(const char* window, const Value& params = {}) {
    feast_.chocolateInfo(ifOk([this, window, params] { openWindow(window, params); }));
  }

  Chocolate& feast_ = model<Chocolate>();
};
WINDOW(ChocolateMainWindow)

// What is where on the isle.
class ChocolateAwardGraphicTipWindow : public PictureGuideWindow {
 public:
  void willOpen(const Value&) override {
    PictureGuide guide{.title = "ACTIVITY_THIRD_TITLE"};
    for (const char* page : {"1", "2", "3", "4", "5"}) {
      guide.pictures.push_back(std::string("windows/chocolate/rule/img") + page + ".png");
      guide.captions.push_back(std::string("CHOCOLATE_GUIDE_") + page);
    }
    showGuide(std::move(guide));
  }
};
WINDOW(ChocolateAwardGraphicTipWindow)

}  // namespace
}  // namespace vyn
