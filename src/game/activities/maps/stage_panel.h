#pragma once

#include "base/windows/base_window.h"
#include "game/activities/maps/stage_map.h"

namespace vyn {

// An event's settings for the panel of its map's stages.
struct StagePanel {
  const MapStageTable& stages;
  int campaignType, teamType;  // of CampaignType and SelectTeamType
  int sweepItem;
  std::string sweepText = "MAP_SWEEP_ITEM";  // takes how many the player has
  bool allowsRentedHeroes = true;            // heroes of the guild may come along
  bool tellsStories = true;                  // the fight tells its stories until it is won
};

// The panel of a stage {campaignID, star}: its enemies, what drops, its cost, the way to the fight,
// and with three stars the sweeps. An event derives its window from it, with the layout
// windows/activities/maps/stage:
//
//   class RegattaStageWindow : public StagePanelWindow {
//    public:
//     RegattaStageWindow() : StagePanelWindow({*tables::regattaStage, ...}) {}
//   };
//
// `tipMessage` is shown below the sweeps, and `callback` is called as it closes.
class StagePanelWindow : public BaseWindow {
 public:
  explicit StagePanelWindow(StagePanel panel) : panel_(std::move(panel)) {}
  void willOpen(const Value& params) override;
  void showState() override;
  void willClose(const Value&) override { callback_(); }

 private:
  void showDrops();
  bool isStory() const;
  bool checkFunds(int times);
  void start();
  void sweep(int times);

  const StagePanel panel_;
  int stage_ = 0, star_ = 0;
  std::string tip_;
  Value callback_;
};

}  // namespace vyn
