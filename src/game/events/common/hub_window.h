#pragma once

#include "base/windows/base_window.h"
#include "game/activities/centre/event_model.h"

namespace vyn {

// The page from which all games of a large event are reached. It says until when they are open
// (time_txt1 and time_txt3) and until when the rest is (time_txt2 and time_txt4).
class HubWindow : public BaseWindow {
 public:
  explicit HubWindow(EventModel& event) : event_(event) {}
  void showState() override;

 private:
  void showTime(const char* caption, const char* time, int64_t end, const char* text);

  EventModel& event_;
};

}  // namespace vyn
