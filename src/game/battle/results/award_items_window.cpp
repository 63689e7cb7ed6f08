#include "game/battle/results/win_rewards.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "battle_award_items": shows `items` that the player has got already, between its
// `labels`: the title, a line above and a line below. It sends ALERT_AWARD_CLOSE as it closes.
class BattleAwardItemsWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const Value& labels = params["labels"];
    setTexts({{"txt_tittle", labels[0].text()},
              {"txt_top", labels[1].text()},
              {"txt_bottom", labels[2].text()}});
    onTap("btn_ok", [this] { close(); });
    showItems(countItems(params["items"]));
  }

  void willClose(const Value&) override { events().send({event::ALERT_AWARD_CLOSE, {}}); }

 private:
  // Up to four are spread evenly; more are spaced as four would be.
  void showItems(const std::vector<Reward>& items) {
    const Ref<ScrollView> row = node<ScrollView>("container");
    const auto [width, side] = row->contentSize();
    const auto seen = static_cast<float>(std::min<size_t>(items.size(), 4));
    const float gap = (width - side * seen) / (seen + 1);
    float x = gap;
    for (int number = 0; const Reward& item : items) {
      Node& icon = row->add(make<Node>());
      icon.setName("reward_" + std::to_string(++number));
      icon.setContentSize({side, side});
      icon.setPosition(std::exchange(x, x + side + gap), 0);
      setItemAndAddTips(icon, item.id, item.count);
    }
    row->setLength(x);
  }
};
WINDOW(BattleAwardItemsWindow)

}  // namespace
}  // namespace vyn
