#pragma once

#include "game/heroes/list/guided_roster.h"
#include "game/heroes/list/roster.h"
#include "names/HeroListDisplayType.h"

namespace vyn {

class SidebarTabButton;

// The window "hero_list": the cards of all heroes that the player owns or may still gain, and the
// saved teams. Other screens reach it by HERO_LIST_REFRESH and HERO_CELL_REFRESH.
class HeroListWindow : public GuidedRoster {
 public:
  HeroListWindow();
  ~HeroListWindow() override;

  const std::vector<Ref<Hero>>& data() const { return data_; }  // as they are shown
  void updateHeroList();

 private:
  enum Tab : size_t { All, Search, Filter, Preset, Recommend };

  void willOpen(const Value& params) override;
  void showState() override;
  void didOpen(const Value& params) override;
  void openWhoCanGrow();
  void addSidebar();
  void addSwitches();
  void markGearSwitch();
  void listenForChanges();
  void updateRight(size_t tab);

  void narrowTo(std::optional<std::string> heroName, Value filterParams);
  void updateCellStone(int item);
  void reloadList();
  Ref<Node> makeCard(size_t index) const;

  void showPanel(bool presets);
  void updatePreset();

  Ref<Node> cardForGuide(int tableID) override;

  Ref<SidebarTabButton> gearSwitch_;
  size_t curState_ = All;
  int displayType_ = HeroListDisplayType::HERO;
  RosterQuery query_;
  std::vector<Ref<Hero>> data_;
};

}  // namespace vyn
