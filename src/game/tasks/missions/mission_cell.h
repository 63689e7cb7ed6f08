#pragma once

#include "base/windows/layout_host.h"
#include "game/tasks/missions/task.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// One row of a list of missions, on the layout windows/task/task_item_small. A tap takes the reward
// of a finished mission, and leads to where any other is done.
class DailyMissionItemCell {
 public:
  DailyMissionItemCell(const MissionRecord& mission, int taskType);
  void layout(LayoutHost& cell) const;
  int getTableID() const { return mission_.table_id; }

  std::string description() const;
  std::string progress() const;
  std::vector<Reward> rewards() const;

 private:
  void showIcon(LayoutHost& cell) const;
  void showAwakening(LayoutHost& cell) const;
  void tap() const;
  void claim() const;

  MissionRecord mission_;
  int taskType_;
  int effectiveID_;  // the day's random mission is described by the row that it stands for
};

// Shows the state of a mission, as all rows of such lists do. `action` is the key of the button's
// caption; without one there is no button.
void showMissionState(LayoutHost& cell, bool isComplete, const std::string& progress,
                      const std::string& action, std::function<void()> tap);

}  // namespace vyn
