#include "game/modes/common/ladder_window.h"

#include "base/widgets/frames.h"
#include "base/widgets/price_button.h"
#include "game/battle/view/ground.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/icons/hero_icon.h"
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
    if (rung.monster > 0) {
      setAvatarBorder(rung.monster, *cell.node("face"), {.gray = !rung.isOpen});
    } else {
      cell.setShown({{"lit", rung.isOpen}, {"dark", !rung.isOpen}});
    }
    auto choose = [this, id = rung.id] {
      chosen_ = id;
      refreshLadder();
    };
    onTap(cell, choose, {.swallow = false, .limit = {10, 10}});
  });
  refreshPanel();
}

LadderWindow::Rung LadderWindow::sequentialRung(int id, std::string name, int place, int next) {
  const char* note = place < next    ? "LADDER_CLEARED"
                     : place == next ? "LADDER_NEXT"
                                     : "LADDER_LOCKED";
  return {id, std::move(name), tr(note), place <= next};
}

LadderWindow::Fact LadderWindow::levelFact(int level) {
  return {"images/ui/lock.png", tr("LADDER_FROM_LEVEL"), level};
}

void LadderWindow::refreshPanel() {
  const Panel panel = panelOf(chosen_);
  setTexts({{"stage_name", panel.name}, {"stage_text", panel.text}});
  fitSheet();
  showPlace(panel.ground);
  if (std::exchange(shownMonster_, panel.monster) != panel.monster) {
    showStageModel(*node("figure"), {}, panel.monster, 2.2f);
  }
  showRewards(*node("rewards"), panel.rewards, {.gap = 8});
  node("fact")->setVisible(!panel.fact.picture.empty());
  if (!panel.fact.picture.empty()) node<Sprite>("fact_icon")->setPicture(panel.fact.picture);
  setTexts({{"fact_caption", panel.fact.caption}, {"fact_value", panel.fact.value}});
  showChoices(panel.choices);
}

// It is as high as its text needs.
void LadderWindow::fitSheet() {
  constexpr float below = 356, above = 80;  // of the text
  Label& text = *label("stage_text");
  const float top = below + text.contentSize().height;
  Node& sheet = *node("sheet");
  sheet.setContentSize({sheet.contentSize().width, top + above});
  text.setPosition(text.position().x, top);
  label("stage_name")->setPosition(text.position().x, top + 32);
}

void LadderWindow::showPlace(const std::string& ground) {
  if (std::exchange(shownGround_, ground) == ground) return;
  const std::string picture = groundPicture(ground);
  background().as<PageFrame>()->setBackdrop(picture);
  node("drift")->removeAllChildren();
  addAmbientEffects(*node("drift"), picture);
}

void LadderWindow::showChoices(const std::vector<Choice>& choices) {
  setShown({{"fight", false}, {"sweep", false}, {"buy", false}, {"more", false}});
  for (const Choice& choice : choices) {
    PriceButton& button = *node<PriceButton>(choice.button);
    button.setVisible(true);
    button.setEnabled(choice.isEnabled);
    button.setTitle(choice.caption);
    button.setMoney(choice.money);
    if (choice.price > 0) {
      button.setPrice(choice.price, choice.owned);
    } else {
      button.hidePrice();
    }
    onTap(choice.button, choice.act);
  }

  // Those below the figure stand close together in its middle.
  constexpr float step = 170;
  std::vector<Ref<Node>> row;
  for (const Ref<Node>& deed : node("deeds")->children()) {
    if (deed->visible()) row.push_back(deed);
  }
  float x = (node("deeds")->contentSize().width - step * static_cast<float>(row.size() - 1)) / 2;
  for (const Ref<Node>& deed : row) {
    deed->setPosition(x, deed->position().y);
    x += step;
  }
}

}  // namespace vyn
