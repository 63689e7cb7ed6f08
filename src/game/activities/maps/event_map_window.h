#pragma once

#include "base/windows/base_window.h"
#include "base/windows/widget.h"
#include "game/activities/maps/stage_map.h"

namespace vyn {

// The map of an event whose story stages turn into item stages (stage_map.h): points joined by
// roads, a bag of the event's items, and perhaps a counter of stars with its bonus. An event
// derives its window from it and calls open() in willOpen().
//
// The folder has the layouts "story_point", "item_point", "hard_point" and "guide". The window's
// layout has a "map" with the "container" above it, a "bag", and where there are bonuses the
// "bonus" and its "bonus_detail".
struct EventMap {
  const MapStageTable& stages;
  std::string folder;
  Value& info;  // the model's record: base_info, campaign_list, act_item_change_
  int activity;
  std::vector<int> bagItems = {};
  const StarBonusTable* bonuses = nullptr;  // what the stars bring

  std::function<void(int stage, int star)> openStage;
  std::function<void(int stage, Done done)> unlock = {};  // of a hard one
  std::function<void(int bonus, Done done)> claimBonus = {};
};

class EventMapWindow : public BaseWindow {
 protected:
  void open(EventMap map);
  // Plays what a fight has changed on the map.
  void playResult(int stage, int star);
  // The start points pop in.
  void playFirstEntry();
  void showBag();
  void showState() override;  // the hard points, what the stars bring, and the bag

 private:
  const MapStageTable& stages() const { return map_->stages; }
  const Value& record(int stage) const;
  int countOfItems(int stage) const;  // that unlock it

  BaseNode& addPoint(int stage);
  void showHardPoints();
  void showHardPoint(BaseNode& point, int stage);
  void tapPoint(int stage);
  void finishStory(int stage, const std::vector<int>& next);
  void showGuide(int stage, std::function<void()> done);
  void reveal(int from, const std::vector<int>& next);

  int64_t stars() const;
  int currentBonus() const;
  bool isBonusReady() const;
  void showBonus();
  void tapBonus();
  void applyItemChange(const Value& changes);

  std::optional<EventMap> map_;
};

}  // namespace vyn
