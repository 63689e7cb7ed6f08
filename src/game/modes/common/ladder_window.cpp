#include "game/modes/common/ladder_window.h"

#include "base/widgets/price_button.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/window.h"

namespace vyn {

std::vector<Reward> possibleRewards(const std::vector<int>& items) {
  std::vector<Reward> rewards;
  for (int item : items) rewards.push_back({item, 1});
  return rewards;
}

void LadderWindow::showLadder(int chosen) {
  const std::vector<Rung> all = rungs();
  if (all.empty()) return close();
  auto found = std::ranges::find(all, chosen, &Rung::id);
  if (found == all.end()) found = all.begin();
  chosen_ = found->id;
  refreshLadder();
  list("rungs")->scrollToEntry(
      static_cast<size_t>(std::max<ptrdiff_t>(found - all.begin() - 2, 0)));
}

void LadderWindow::refreshLadder() {
  list("rungs")->show(rungs(), [this](LayoutHost& cell, const Rung& rung) {
    cell.setTexts({{"name", rung.name}, {"note", rung.note}});
    cell.setShown({{"chosen", rung.id == chosen_}, {"lock", !rung.isOpen}});
    auto choose = [this, id = rung.id] {
      chosen_ = id;
      refreshLadder();
    };
    onTap(cell, choose, {.swallow = false, .limit = {10, 10}});
  });
  refreshPanel();
}

LadderWindow::Rung LadderWindow::rungOfClimb(int id, std::string name, int place, int next) {
  const char* note = place < next    ? "LADDER_CLEARED"
                     : place == next ? "LADDER_NEXT"
                                     : "LADDER_LOCKED";
  return {id, std::move(name), tr(note), place <= next};
}

void LadderWindow::refreshPanel() {
  const Panel panel = panelOf(chosen_);
  setTexts({{"stage_name", panel.name}, {"stage_text", panel.text}, {"status", panel.status}});
  if (std::exchange(shownMonster_, panel.monster) != panel.monster) {
    showStageModel(*node("figure"), {}, panel.monster, 1.7f);
  }
  showRewards(*node("rewards"), panel.rewards, {.align = 0});
  setShown({{"fight", false}, {"sweep", false}, {"buy", false}, {"more", false}});
  for (const Choice& choice : panel.choices) {
    PriceButton& button = *node<PriceButton>(choice.button);
    button.setVisible(true);
    button.setEnabled(choice.isEnabled);
    button.setTitle(choice.caption);
    button.setMoney("crystal");
    choice.price > 0 ? button.setPrice(choice.price) : button.hidePrice();
    onTap(choice.button, choice.act);
  }
}

}  // namespace vyn
