#include "base/assets/asset_loader.h"
#include "base/pictures/rank_label.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat_rule": how the race goes, and what its places win.
class DragonBoatRuleWindow : public BaseWindow {
  static constexpr int sections = 5, tiers = 10;

  void willOpen(const Value&) override {
    setTexts({{"day_award_txt", tr("DRAGONBOAT_RANK_AWARD")}});
    showRewards(*node("champion_award"), rewardsOfGift(championGift));
    for (int section = 1; section <= sections; ++section) addSection(section);
    const auto& prizes = *tables::activityDragonReward;
    list("rank_award_scroll")->showCount(tiers, [&prizes](LayoutHost& row, size_t index) {
      const int tier = static_cast<int>(index) + 1;
      showPlaces(*row.node("rank"), tier == 1 ? 1 : prizes.range(tier - 1) + 1, prizes.range(tier));
      std::vector<Reward> rewards;
      for (size_t i = 0; i < prizes.item(tier).size(); ++i) {
        rewards.push_back({prizes.item(tier)[i], prizes.itemNum(tier).at(i)});
      }
      showRewards(*row.node("rewards"), rewards, {.gap = 12, .align = 0, .countsBeside = true});
    });
  }

  // A medal, or "4-5".
  static void showPlaces(Node& place, int first, int last) {
    if (first == last) return setRankLabel(place, last, "middle");
    Label& places = place.add(loadLabel(format("%d-%d", first, last), 34, "rankFonts"));
    places.setShrinkWidth(92);
    places.setAnchor(0.5f, 0.5f);
  }

  void addSection(int section) {
    const std::string number = std::to_string(section);
    const float width = node("rule_scoll")->contentSize().width;
    const Ref<Node> row = make<Node>();
    float height = 10;
    for (const auto& [key, style] : {std::pair("DRAGONBOAT_RULE_TEXT", "body"),
                                     std::pair("DRAGONBOAT_RULE_TITLE", "heading")}) {
      Label& label = row->add(createLabel(tr(key + number), style));
      label.setWrapWidth(width);
      label.setAnchor(0, 0);
      label.setPosition(0, height);
      height += label.contentSize().height + 10;
    }
    row->setContentSize({width, height});
    node<ListView>("rule_scoll")->push(row);
  }
};
WINDOW(DragonBoatRuleWindow)

}  // namespace
}  // namespace vyn
