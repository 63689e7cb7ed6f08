#pragma once

#include <optional>

#include "base/requests/done.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"

namespace vyn {

// Several buttons of which one is chosen, such as the pages of a window. In a layout it says
// "tabs", and stands in a column or, with "horizontal", in a row:
//
//   tabs("pages")->setTabs({tr("NORMAL"), tr("HARD")}, [this](size_t tab) { show(tab); });
class TabBar : public ListView {
 public:
  struct Look {
    std::string normal = "images/ui/tab-normal.png", chosen = "images/ui/tab-selected.png";
    std::string disabled = "images/ui/tab-disabled.png";
    Size size{160, 54};
    float gap = 8, fontSize = 21;
    Color color{255, 244, 216, 255}, chosenColor{90, 66, 60, 255};
  };
  Look look;  // of the tabs that are set next

  // `choose` is called for every tap, with the tab counted from 0. No tab is chosen yet.
  void setTabs(const std::vector<std::string>& titles, std::function<void(size_t tab)> choose);
  // Asked before a tab is chosen. One that is still locked says why, and returns false.
  void setGuard(std::function<bool(size_t tab)> mayChoose) { mayChoose_ = std::move(mayChoose); }
  // For pages that are loaded first: a tab is chosen once its page is there. Until then, or if that
  // fails, the last one stays. If there is none, the load is repeated once the network is back.
  void setLoader(std::function<void(size_t tab, Done loaded)> load);
  // As if the player had tapped it.
  void choose(size_t tab);
  // Only shows it as the chosen one.
  void highlight(size_t tab);
  std::optional<size_t> chosen() const { return chosen_; }

  const std::vector<Ref<Button>>& tabs() const { return tabs_; }
  // Throws for one that there isn't: titles come from tables.
  Button& tab(size_t tab) const;
  // A hidden tab leaves no gap.
  void setTabVisible(size_t tab, bool visible);

 private:
  void arrange();

  std::vector<Ref<Button>> tabs_;
  std::optional<size_t> chosen_;
  Callback<size_t> choose_;
  std::function<bool(size_t)> mayChoose_;
  std::function<void(size_t, Done)> load_;
  size_t asked_ = 0;             // the tab whose page is awaited
  bool isFirstAwaited_ = false;  // no other page is shown
};

}  // namespace vyn
