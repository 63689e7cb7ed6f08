#include "base/tables/translation.h"
#include "base/windows/rule_window.h"
#include "engine/scene/label.h"
#include "game/ui/rewards/reward_row.h"

namespace vyn {
namespace {

// Rules with a numbered row of rewards for each of `giftIds`, such as the laps of an outing.
class GoHikingRuleWindow : public RuleWindow {
 protected:
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    int lap = 0;
    for (int gift : params["giftIds"].integers()) addRow(makeLap(++lap, gift));
  }

 private:
  static Ref<Node> makeLap(int lap, int gift) {
    Ref<Node> row = make<Node>();
    row->setContentSize({width, 80});
    Label& name = row->add(make<Label>(tr("OUTING_RULE_CIRCLE_ITEM", lap), 24));
    name.setTextColor({54, 52, 55, 255});
    name.setAnchor(0, 0.5f);
    name.setPosition(0, 40);
    Node& place = row->add(make<Node>());
    place.setContentSize({width - 150, 80});
    place.setPosition(150, 0);
    showRewards(place, rewardsOfGift(gift), {.icon = 60, .gap = 20, .align = 0});
    return row;
  }
};

WINDOW(GoHikingRuleWindow)

}  // namespace
}  // namespace vyn
