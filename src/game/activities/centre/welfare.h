#pragma once

#include <map>

#include "base/look_up.h"
#include "base/models/model.h"

namespace vyn {

// The gifts for newcomers, which have a button and a window of their own: the activities whose row
// says walfare_show.
class Welfare : public BaseModel {
 public:
  // Updates the marks, and shows them on the home screen and in the window.
  void refreshWalfareRedMark();
  bool walfareRedMark() const;
  bool isMarked(int activity) const { return lookUp(walfareRedMarkMap_, activity); }
  // Clears the mark of a gift that was looked at, unless it can be taken. The mystery gift has a
  // mark when it is announced, and again when it is due.
  void setSeen(int activity);

 private:
  void getWalfareActivityRedMark(const Value& record);

  std::map<int, bool> walfareRedMarkMap_;
};

// What the window "walfare_activities" does for the model.
class WelfareView {
 public:
  virtual ~WelfareView() = default;
  virtual void updateRedMark() = 0;
};

// Offers the gifts of the first days outside the greetings of the day: the newer kind while it
// runs, else the older one. Nothing opens during the first guide.
void onOpenSevenDayLogin();

}  // namespace vyn
