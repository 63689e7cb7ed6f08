#include "game/events/common/hub_window.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/ui/window.h"

namespace vyn {

void HubWindow::showState() {
  const int64_t end = event_.period().end;
  const auto days = tables::misc->getValue("activity_chocolate_pool_times").integer();
  showTime("time_txt1", "time_txt3", end - days * OneDaySec, "ACTIVITY_END_TIME");
  showTime("time_txt2", "time_txt4", end, "ACTIVITY_CHOCOLATE_AWARD_TIP14");
}

void HubWindow::showTime(const char* caption, const char* time, int64_t end, const char* text) {
  const bool isOver = serverTime().getServerTime() >= end;
  setTexts({{caption, tr(isOver ? "ACTIVITY_CLOSED" : text)}});
  node(time)->setVisible(!isOver);
  stopCountdown(time);
  if (isOver) return;
  countdown(time, end, {.style = DurationStyle::TwoUnits, .ended = [this] { showState(); }});
}

}  // namespace vyn
