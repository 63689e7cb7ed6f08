#include "base/assets/asset_loader.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The rules of the fruit catch: what flies, what it is worth, and the prizes of the ranking.
class ChocolateFruitsRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    setTitle(tr(params["title"].text()));
    RuleWindow::layout(params);
    addHeading(tr("ACTIVITY_ANNIVERSARY_DIGLETT_TYPE"));
    addFruits();
    addHeading(tr("PARADISE_RULE_TEXT_8"));
    addRankGifts(*tables::activityFruitRank);
  }

  // Three to a line.
  void addFruits() {
    constexpr int perLine = 3;
    constexpr float lineHeight = 110, columnWidth = width / perLine;
    const ActivityChocolateFruitTable& fruits = *tables::activityChocolateFruit;
    Ref<Node> line;
    for (int place = 0; int id : fruits.ids()) {
      if (place % perLine == 0) {
        line = make<Node>();
        line->setContentSize({width, lineHeight});
        addRow(line);
      }
      const float x = columnWidth * (static_cast<float>(place++ % perLine) + 0.5f);
      Sprite& picture = line->add(loadSprite(fruits.icon(id)));
      picture.setAnchor(0.5f, 0.5f);
      picture.setPosition(x, 68);
      Label& worth = line->add(createLabel(
          tr("ACTIVITY_ANNIVERSARY_SCORE_TEXT") + " " + std::to_string(fruits.point(id)), "body"));
      worth.setAnchor(0.5f, 0.5f);
      worth.setPosition(x, 18);
    }
  }
};
WINDOW(ChocolateFruitsRuleWindow)

}  // namespace
}  // namespace vyn
