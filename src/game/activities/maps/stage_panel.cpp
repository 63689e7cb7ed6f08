#include "game/activities/maps/stage_panel.h"

#include "base/names/window_names.h"
#include "base/pictures/star_row.h"
#include "base/tables/item.h"
#include "base/widgets/price_button.h"
#include "game/battle/team/rent_heroes.h"
#include "game/modes/campaign/stage_view.h"
#include "game/shops/energy/energy.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/EconomicType.h"
#include "names/SweepType.h"

namespace vyn {
namespace {

constexpr int manySweeps = 10;

}  // namespace

void StagePanelWindow::willOpen(const Value& params) {
  stage_ = params["campaignID"].toInt();
  star_ = params["star"].toInt();
  tip_ = params["tipMessage"].text();
  callback_ = params["callback"];
  const MapStageTable& stages = panel_.stages;
  const std::vector<int>& monsters = stages.monsterDisplay(stage_);

  showStageModel(*node("model_container"), stages.smallBg(stage_),
                 monsters.empty() ? 0 : monsters.back(), 1.2f);
  showDrops();
  showEnemies(*node("panel_enemy"),
              {monsters, stages.monsterLevel(stage_), stages.monsterQuality(stage_),
               stages.monsterStar(stage_), 98, stages.element(stage_)});
  showStars(*this, star_);
  setTexts({{"title", stages.campaignName(stage_)},
            {"txt_desc", stages.campaignDes(stage_)},
            {"tip", stages.campaignTips(stage_)},
            {"bonus", tip_},
            {"multi_button", tr("MAP_SWEEP_TIMES", manySweeps)}});
  setShown({{"stars", !isStory()},
            {"bonus", !isStory()},  // a first win brings what is shown, and no more
            {"panel_sweep", !isStory() && star_ >= 3},
            {"three_stars_tip", !isStory() && star_ < 3}});
  Reward{panel_.sweepItem}.showPlainIcon(*node("sweep_item"));
  for (const char* button : {"start", "once_button", "multi_button"}) {
    node<PriceButton>(button)->setMoney(stages.money(stage_));
  }

  onTap("start", [this] { start(); });
  onTap("once_button", [this] { sweep(1); });
  onTap("multi_button", [this] { sweep(manySweeps); });
}

void StagePanelWindow::showDrops() {
  const MapStageTable& stages = panel_.stages;
  const bool isFirst = star_ == 0 && !stages.firstDisplay(stage_).empty();
  std::vector<Reward> drops;
  if (isFirst) {
    drops = rewardsOf(stages.firstDisplay(stage_), stages.firstNumber(stage_));
  } else {
    for (int item : stages.itemDisplay(stage_)) drops.push_back({item});
  }
  Node& row = *node("panel_equip");
  showRewards(row, drops, {.gap = 12, .align = 0});
  // Crystals drop only with three stars.
  for (int i = 0; const Reward& drop : drops) {
    const std::string icon = "reward_" + std::to_string(++i);
    if (drop.id == CRYSTAL_ICON) setItemStarOnTop(*row.find(icon), 3);
  }
  node("no_drops")->setVisible(drops.empty());
  setTexts(
      {{"txt_equip", tr(isFirst ? "ACTIVITY_MAP_FIRST_DROP_TXT" : "ACTIVITY_MAP_MAY_GET_TXT")}});
}

bool StagePanelWindow::isStory() const {
  return panel_.stages.campaignType(stage_) == ActivityCampaignType::STORY;
}

void StagePanelWindow::showState() {
  const int64_t tickets = itemCount(panel_.sweepItem);
  const int cost = panel_.stages.winCost(stage_);
  setTexts({{"sweep_item_num", tr(panel_.sweepText, num2ThousandsStr(tickets))}});
  if (isStory()) return;
  for (const auto& [button, wins] :
       {std::pair{"start", 1}, {"once_button", 1}, {"multi_button", manySweeps}}) {
    node<PriceButton>(button)->setPrice(cost * wins);
  }
}

// Energy is the only currency of which more is offered.
bool StagePanelWindow::checkFunds(int times) {
  const int type = panel_.stages.costType(stage_);
  const int64_t cost = int64_t{panel_.stages.winCost(stage_)} * times;
  if (selfPlayer().getEconomicItemNumByType(type) >= cost) return true;
  if (type == EconomicType::ENERGY) offerEnergy(*this, colorMode(), EnergyCap::Skip);
  return false;
}

void StagePanelWindow::start() {
  if (!checkFunds(1)) return;
  const MapStageTable& stages = panel_.stages;
  Value params{{"type", panel_.teamType},
               {"campaignID", stage_},
               {"campaignType", panel_.campaignType},
               {"battleID", stages.fightId(stage_)},
               {"star", star_}};
  if (panel_.tellsStories && star_ == 0) {
    params.set("stories",
               Value::list({stages.preWarStory(stage_), 0, stages.victoryStory(stage_)}));
  }
  if (panel_.allowsRentedHeroes) return selectTeamWithRent(*this, params, [this] { close(); });
  params.set("isMercenary", false).set("allTeamHeros", Value::list());
  vyn::openWindow(WindowName::SelectTeamWnd, params);
  close();
}

void StagePanelWindow::sweep(int times) {
  if (itemCount(panel_.sweepItem) < times) {
    return toast(tr("NO_ACTIVITY_MAP_SWEEP_ITEM", tables::item->name(panel_.sweepItem)));
  }
  if (!checkFunds(times)) return;
  openWindow("sweep_window", {{"sweep_num", times},
                              {"campaign_id", stage_},
                              {"campaign_type", panel_.campaignType},
                              {"sweep_type", SweepType::ITEM_SWEEP},
                              {"tipMessage", tip_}});
}

}  // namespace vyn
