#pragma once

#include <algorithm>
#include <map>

#include "base/windows/layout_host.h"
#include "game/activities/centre/award_step.h"

namespace vyn {

// Where something is waiting for the player in an event, by the names of the marks in its main
// window. The model says it once, for both that window and the button on the event's page:
//
//   EventNews Summer::news() const { return {{"pond_news", any_of(tasks(), isTaskDone)}, ...}; }
//
//   showNews(*this, summer_.news());
//   .entries = {{.text = "SUMMER_GO", .feature = "summer_main", .hasNews = hasNewsIn<Summer>}}
using EventNews = std::map<std::string, bool>;

inline void showNews(const LayoutHost& window, const EventNews& news) {
  for (const auto& [mark, isShown] : news) window.node(mark)->setVisible(isShown);
}

template <class Event>
bool hasNewsIn(const ActivityFacts&) {
  return std::ranges::any_of(model<Event>().news(), [](const auto& one) { return one.second; });
}

}  // namespace vyn
