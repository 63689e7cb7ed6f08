#pragma once

#include "base/figures/hero_animation.h"
#include "base/windows/base_window.h"
#include "game/modes/dream_world/map_view.h"

namespace vyn {

// The walk over a floor of the dream world: a tap sends the hero to a cell, and what waits there
// happens. It opens when the model has a fresh map; `showOpenStory` is for a new walk.
class DreamWorldExploreWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void showState() override;
  void willClose(const Value&) override;

  // Tells the server what was revealed, and where the hero stands.
  void updateMapInfo();
  // Runs what waits on a cell beside the hero; without one, on the cell of the last event.
  void gridEvent(std::optional<GridCell> cell = {});

 private:
  void createHeroModel();
  void refreshMap();
  void tapCell(GridCell cell);
  void moveModel(GridCell start, const std::vector<GridCell>& road);
  void showDoorTip();
  void removeBubble();
  void takeAward(int grid);

  Ref<DreamMapView> map_;
  Ref<HeroAnimation> hero_;
  Weak<Node> bubble_;
  GridCell currentPoint_, eventPoint_;
  float heroScale_ = 1, faceTo_ = 1;
  bool canGetAward_ = true, isClosing_ = false;
};

}  // namespace vyn
