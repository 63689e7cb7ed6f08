#pragma once

#include "base/widgets/chosen_tab.h"
#include "base/windows/window_manager.h"

// The tabs that the collection and its page of saved teams both have.
namespace vyn {

namespace CollectTab {
enum { All = 1, Filter, Search, Recommend, Preset };
}

// `chosen` is called for the first three, before the filter or the search opens.
inline void onCollectTabs(BaseWindow& window, std::function<void(int tab)> chosen) {
  auto add = [&](const char* button, int tab, const char* dialog, Value params) {
    window.onTap(button,
                 [=] {
                   chosen(tab);
                   if (dialog) openWindow(dialog, params);
                 },
                 {.sound = "ui_switch_page"});
  };
  add("button_all", CollectTab::All, nullptr, {});
  add("button_filter", CollectTab::Filter, "hero_filter", {{"checkAwaken", 1}});
  add("button_search", CollectTab::Search, "hero_search", {});
}

inline void highlightCollectTab(BaseWindow& window, int tab) {
  showChosen(*window.button("button_all"), tab == CollectTab::All);
  showChosen(*window.button("button_filter"), tab == CollectTab::Filter);
  showChosen(*window.button("button_search"), tab == CollectTab::Search);
  showChosen(*window.button("button_preset"), tab == CollectTab::Preset);
}

}  // namespace vyn
