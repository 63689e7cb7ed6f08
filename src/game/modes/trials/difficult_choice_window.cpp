#include "base/pictures/placing.h"
#include "engine/graphics/material.h"
#include "game/modes/trials/trial_tables.h"
#include "game/state/progress/campaign_tables.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// The levels of the day's challenge in a row, as far as the player has come.
class DifficultChoiceWindow : public BaseWindow {
 protected:
  void showLevels(int type, std::vector<int> stages, const TrialInfo& info, int energy) {
    setTexts({{"txt_energy", tr("DIFFICULT_CHOICE_ENERGY_COST") + " " + std::to_string(energy)},
              {"txt_left_times", tr("MAP_LEFT_TIMES") + " " + std::to_string(info.leftTimes)}});
    std::erase_if(stages, [&](int stage) { return stage > info.lastID; });
    const auto playable = std::ranges::count_if(
        stages, [this](int stage) { return stages_.openLv(stage) <= selfPlayer().lev; });
    leftTimes_ = info.leftTimes;
    isle_ = isleOfTrial(type);
    CellList& levels = *list("list");
    levels.show(stages, [this](LayoutHost& cell, int stage) { showLevel(cell, stage); });
    constexpr float slot = 250, view = 850;
    levels.setContentSize({std::min(levels.length(), view), levels.contentSize().height});
    // The last one that can be played stands clear of what fades at the end.
    if (!std::exchange(isScrolled_, true) && playable > 3)
      levels.scrollTo(static_cast<float>(playable) * slot - view + CellList::fadeLength(view));
  }

 private:
  void willOpen(const Value&) override { playButtonSound(); }

  void loadState(Done loaded) override {
    model<WorldMap>().loadTrialInfos(always([loaded] { loaded(); }));
  }

  void showState() override {
    const auto& infos = model<WorldMap>().challengeInfos;
    const TrialInfo info = infos.empty() ? TrialInfo() : infos.begin()->second;
    showLevels(CampaignType::CHALLENGE, tables::challenge->challenges(info.id), info,
               tables::challenge->energyCost(info.id));
  }

  void showLevel(LayoutHost& cell, int stage) {
    constexpr int badges = 12, skies = 6;
    const int badge = stages_.trialLv(stage), stars = model<WorldMap>().starOf(stage);
    const bool isOpen = selfPlayer().lev >= stages_.openLv(stage);
    cell.setTexts({{"badge", badge}, {"level", tr("TRIAL_FROM_LEVEL", stages_.openLv(stage))}});
    cell.setShown({{"badge", badge >= 1 && badge <= badges},
                   {"lock", !isOpen},
                   {"level", !isOpen},
                   {"drops", isOpen}});
    for (int i = 1; i <= 3; ++i) cell.node(format("light_star_%d", i))->setVisible(i <= stars);

    // The harder a level, the later in the day its sky.
    const int hour = std::clamp(badge, 1, skies);
    cell.node<Sprite>("sky")->setPicture(format("images/maps/level_skies/%d.png", hour));
    Sprite& isle = addPicture(*cell.node("isle"), isle_, {0.5f, 0.5f}, {});
    isle.setScale(isleWidth / std::max(isle.contentSize().width, 1.f));
    if (!isOpen) isle.setMaterial(Material::gray(1));
    std::vector<Reward> drops;
    for (int item : stages_.itemDisplay(stage)) drops.push_back({item});
    drops.push_back({MANA_ICON, stages_.gainMana(stage)});
    showRewards(*cell.node("drops"), drops, {.gap = 10});

    cell.button("enter")->setStyle(isOpen && leftTimes_ > 0 ? "green" : "plain");
    cell.onTap("enter", [this, stage] { pick(stage); });
    cell.onTap("container", [this, stage] { pick(stage); });
    cell.node("container")->touch().setPressScale(PressScale::to(0.9f));
  }

  void pick(int stage) {
    const int needed = stages_.openLv(stage);
    if (selfPlayer().lev < needed) return toast(tr("LEV_OPEN_TIPS", needed));
    if (leftTimes_ <= 0) return toast(tr("TRIAL_NO_TIMES_LEFT"));
    openWindow("preperation_battle_prepare", {{"campaignID", stage},
                                              {"campaignType", stages_.campaignType(stage)},
                                              {"star", model<WorldMap>().starOf(stage)}});
  }

  const CampaignTable& stages_ = *tables::campaign;
  static constexpr float isleWidth = 178;
  int leftTimes_ = 0;
  bool isScrolled_ = false;
  std::string isle_;  // the picture of that trial's place
};
WINDOW(DifficultChoiceWindow)

// The same for a trial {trialID}, as long as it is open.
class SelectCloudDifficultWindow : public DifficultChoiceWindow {
  void willOpen(const Value& params) override {
    type_ = params["trialID"].toInt();
    setTexts({{"txt_name", tables::trialConfig->name(type_)}});
  }

  void showState() override {
    const TrialInfo& info = lookUp(model<WorldMap>().trialInfos, type_);
    if (info.isOpen != 1) return close();
    showLevels(type_, tables::trialConfig->trials(type_), info,
               tables::trialConfig->energyCost(type_));
  }

  int type_ = 0;
};
WINDOW(SelectCloudDifficultWindow)

}  // namespace
}  // namespace vyn
