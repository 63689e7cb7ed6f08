#include "game/ui/rewards/reward_rule_window.h"

#include "base/tables/translation.h"
#include "base/windows/widget.h"

namespace vyn {

std::string rankTitle(int first, int last) {
  return first >= last ? tr("ARENA_RULE_ITEM_TITLE_1", last)
                       : tr("ARENA_RULE_ITEM_TITLE_2", first, last);
}

void RewardRuleWindow::addOwnRank(std::string_view text, const std::vector<Reward>& rewards) {
  addParagraph(text);
  if (!rewards.empty()) addRewards({}, rewards, true);
  addDivider();
}

void RewardRuleWindow::addBands(const Bands& bands,
                                const std::function<std::vector<Reward>(int id)>& rewards,
                                const BandRows& rows) {
  const int count = rows.max > 0 ? std::min(rows.max, bands.count()) : bands.count();
  const int own = rows.ownRank > 0 ? bands.getID(rows.ownRank) : 0;
  for (int id = 1; id <= count; ++id) {
    const auto [first, last] = bands.range(id);
    addRewards(rows.title ? rows.title(id) : rankTitle(first, last), rewards(id), id == own);
  }
  if (count < bands.count()) addParagraph("……");
}

Node& RewardRuleWindow::addRewards(std::string_view title, const std::vector<Reward>& rewards,
                                   bool isOwn) {
  const Ref<BaseNode> row = make<BaseNode>();
  row->loadRes("windows/rewards/rule_row");
  row->setTexts({{"title", title}});
  row->setShown({{"ground", !isOwn}, {"own_ground", isOwn}});
  showRewards(*row->node(title.empty() ? "rewards_alone" : "rewards"), rewards,
              {.gap = 20, .align = title.empty() ? 0.5f : 0, .countsBeside = true});
  addRow(row);
  return *row;
}

}  // namespace vyn
