#include "game/home/scroll_positions.h"

#include "base/widgets/tab_bar.h"
#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "engine/scene/input.h"

namespace vyn {
namespace {

template <class Widget>
void gather(const Node& node, std::vector<Ref<Widget>>& found) {
  for (const Ref<Node>& child : node.children()) {
    const Ref<Widget> widget = child.as<Widget>();
    if (widget) {
      found.push_back(widget);
    } else {
      gather(*child, found);
    }
  }
}

template <class Widget>
std::vector<Ref<Widget>> allOf(const BaseWindow& window) {
  std::vector<Ref<Widget>> found;
  gather(window, found);
  return found;
}

// Another page has other lists.
std::vector<std::optional<size_t>> pagesOf(const BaseWindow& window) {
  std::vector<std::optional<size_t>> pages;
  for (const Ref<TabBar>& tabs : allOf<TabBar>(window)) pages.push_back(tabs->chosen());
  return pages;
}

struct ScrollPosition {
  std::string window, name;
  std::vector<std::optional<size_t>> pages;
  float place;

  // Returns whether there is nothing more to wait for.
  bool bringBack() const {
    const Ref<BaseWindow> open = WindowManager::get().getWindow(window);
    if (!open || !WindowManager::isReady(*open)) return false;
    for (const Ref<ListView>& list : allOf<ListView>(*open)) {
      if (list->name() != name || list->lastPosition() <= 0) continue;
      // Some windows know better what is to be seen now.
      if (list->scrolled() == 0 && pagesOf(*open) == pages) list->dragTo(place);
      return true;
    }
    return false;
  }
};

struct SavedScrollPositions {
  std::vector<ScrollPosition> lists;
  Timer waiting;

  void bringBack() {
    if (input().isTouched()) lists.clear();
    std::erase_if(lists, [](const ScrollPosition& list) { return list.bringBack(); });
    if (lists.empty()) waiting.cancel();
  }
};

}  // namespace

void saveScrollPositions() {
  std::vector<ScrollPosition>& kept = singleton<SavedScrollPositions>().lists;
  kept.clear();
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    for (const Ref<ListView>& list : allOf<ListView>(*window)) {
      if (!list->isWhereDragged()) continue;
      kept.push_back({window->name(), list->name(), pagesOf(*window), list->scrolled()});
    }
  }
}

void restoreScrollPositions(Object& stay) {
  SavedScrollPositions& dragged = singleton<SavedScrollPositions>();
  dragged.waiting = scheduler().eachFrame(stay, [&dragged](double) { dragged.bringBack(); });
  dragged.bringBack();
}

}  // namespace vyn
