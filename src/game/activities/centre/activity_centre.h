#pragma once

#include "base/windows/window_manager.h"

namespace vyn {

// What the window "activities" does for the models and for the windows above it:
//
//   withActivityCentre([](ActivityCentre& centre) { centre.updateRightCell(Activities::Recall); });
class ActivityCentre {
 public:
  virtual ~ActivityCentre() = default;

  // Rebuilds the list from the model's records. The chosen activity stays chosen while it is
  // listed.
  virtual void rightLayout() = 0;
  // Chooses the activity at this position of the model's list, from 1.
  virtual void leftLayout(int position) = 0;

  // Updates all red marks, and shows those of the two tabs.
  virtual void refreshRedMark() = 0;
  // Shows the mark of one cell, or with 0 of all.
  virtual void updateActivityRedMark(int activity = 0) = 0;
  // The same as refreshRedMark(), but only if the activity has a cell.
  virtual void updateRightCell(int activity) = 0;
};

template <class Deed>
bool withActivityCentre(Deed deed) {
  return withWindow<ActivityCentre>("activities", deed);
}

}  // namespace vyn
