#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat2017_rule": how the race goes, and what its places win.
class DragonBoat2017RuleWindow : public BaseWindow {
  void willOpen(const Value&) override {
    setTexts({{"title", tr("DRAGONBOAT2_RULE_TITLE")}});
    const std::string rules = tr("DRAGONBOAT2_RULE_TEXT", model<DragonBoat2017>().dailyTicketNum());
    for (const std::string& rule : splitText(rules, '\n')) addText(rule, "body");
    addText(tr("ACTIVITY_DRAGONBOAT_MAIL_TITLE"), "heading");
    for (int tier = 1; tier <= tables::activityDragonshipReward->RewardCount(); ++tier) {
      addTier(tier);
    }
  }

  float width() const { return node("list")->contentSize().width; }

  void addText(const std::string& text, std::string_view style) {
    const Ref<Node> row = make<Node>();
    Label& label = row->add(createLabel(text, style));
    label.setWrapWidth(width());
    label.setAnchor(0, 0);
    label.setPosition(0, 10);
    row->setContentSize({width(), label.contentSize().height + 20});
    node<ListView>("list")->push(row);
  }

  void addTier(int tier) {
    const auto& prizes = *tables::activityDragonshipReward;
    const auto& range = prizes.range(tier);
    const int first = range.front(), last = range.back();
    const Ref<Node> row = make<Node>();
    row->setContentSize({width(), 80});
    Label& place = row->add(createLabel(first == last ? tr("ARENA_RULE_ITEM_TITLE_1", first)
                                                      : tr("ARENA_RULE_ITEM_TITLE_2", first, last),
                                        "body"));
    place.setPosition(0, 40);
    Node& prize = row->add(make<Node>());
    prize.setContentSize({width() / 2, 60});
    prize.setPosition(width() / 2, 10);
    showRewards(prize, rewardsOf(prizes.item(tier), prizes.itemNum(tier)),
                {.gap = 14, .align = 0, .countsBeside = true});
    node<ListView>("list")->push(row);
  }
};
WINDOW(DragonBoat2017RuleWindow)

}  // namespace
}  // namespace vyn
