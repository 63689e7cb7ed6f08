// What lies over the dream world's map: its menu, and the panels of what was found.
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/modes/campaign/stage_view.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/modes/dream_world/explore_window.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ui_align.h"

namespace vyn {
namespace {

// Items of a list, of which those in the bag are unlocked. It is open as long as the map is, and
// hidden until the menu shows it.
class DreamFindsWindow : public BaseWindow {
 public:
  void show() {
    contentView()->setVisible(true);
    refresh();
  }
  void hide() { contentView()->setVisible(false); }

 protected:
  explicit DreamFindsWindow(const char* key) : items_(tables::misc->getValue(key).integers()) {}
  virtual void fill(LayoutHost&, int) {}
  virtual void choose(int item) = 0;
  virtual void refresh() {
    const double found = static_cast<double>(std::ranges::count_if(items_, isFound));
    const double percent = items_.empty() ? 0 : found * 100 / static_cast<double>(items_.size());
    label("percent")->setText(format("%d%%", static_cast<int>(percent)));
    fillBar(*node("progress"), percent / 100);
    list("list")->show(items_, [this](LayoutHost& cell, int item) {
      cell.setTexts({{"name", tables::item->name(item)}});
      cell.setShown({{"shadow", !isFound(item)}, {"text_lock", !isFound(item)}});
      fill(cell, item);
      if (!isFound(item)) return;
      cell.onTap("container", [this, item] { choose(item); },
                 {.swallow = false, .limit = {20, 20}});
    });
  }
  static bool isFound(int item) { return itemCount(item) > 0; }

  const std::vector<int> items_;

 private:
  void willOpen(const Value&) override {
    background()->touch().setSwallow(true);  // only while it is seen
    hide();
  }
};

class DreamWorldCollectWindow : public DreamFindsWindow {
 public:
  DreamWorldCollectWindow() : DreamFindsWindow("dreamworld_collection_item_id") {}

 private:
  void refresh() override {
    node("info_container")->setVisible(false);
    const auto first = std::ranges::find_if(items_, isFound);
    if (first != items_.end()) choose(*first);
    DreamFindsWindow::refresh();
  }
  void fill(LayoutHost& cell, int item) override {
    cell.picture("node")->setPicture(format("windows/dream_world/explore/%d.png", item));
  }
  void choose(int item) override {
    node("info_container")->setVisible(true);
    node("pic")->removeAllChildren();
    setItemBorder(*node("pic"), item);
    setTexts({{"text_name", tables::item->name(item)}, {"text_item", tables::item->desc1(item)}});
  }
};
WINDOW(DreamWorldCollectWindow)

class DreamWorldDiaryWindow : public DreamFindsWindow {
 public:
  DreamWorldDiaryWindow() : DreamFindsWindow("dreamworld_diary_item_id") {}

 private:
  void fill(LayoutHost& cell, int item) override {
    cell.picture("page")->setPicture(tables::item->icon(item));
  }
  void choose(int item) override {
    openWindow("dream_world_story",
               {{"notSendMid", true},
                {"showBG", true},
                {"dialogueID", tables::dreamWorldDiaryTable->dialogueID(item)}});
  }
};
WINDOW(DreamWorldDiaryWindow)

class DreamWorldExploreMenuWindow : public BaseWindow {
  void willOpen(const Value&) override {
    changeMenuState(false);
    onTap("btn_menu_open", [this] { changeMenuState(true); });
    onTap("btn_menu_close", [this] { changeMenuState(false); });
    onTap("btn_collect_open", [this] { changeCollectState(true); });
    onTap("btn_collect_close", [this] { changeCollectState(false); });
    onTap("btn_diary_open", [this] { changeDiaryState(true); });
    onTap("btn_diary_close", [this] { changeDiaryState(false); });
    onTap("btn_return", [] {
      withWindow<DreamWorldExploreWindow>("dream_world_explore", [](auto& map) {
        map.updateMapInfo();
        map.close();
      });
    });
    onTap("btn_give_up", [this] {
      confirm(tr("DREAM_WORLD_TEXT_12"), [] { model<DreamWorld>().giveUpExplore(); },
              {{"align", ui_align::CENTER}});
    });
  }

  void changeMenuState(bool open) {
    setShown({{"node_btn", open}, {"btn_menu_open", !open}, {"btn_menu_close", open}});
    changeCollectState(false);
    changeDiaryState(false);
  }
  void changeCollectState(bool open) {
    showPanel("collect", open);
    if (open) changeDiaryState(false);
  }
  void changeDiaryState(bool open) {
    showPanel("diary", open);
    if (open) changeCollectState(false);
  }
  void showPanel(const std::string& panel, bool open) {
    setShown({{"btn_" + panel + "_open", !open}, {"btn_" + panel + "_close", open}});
    withWindow<DreamFindsWindow>("dream_world_" + panel, [open](auto& finds) {
      if (open) return finds.show();
      finds.hide();
    });
  }
};
WINDOW(DreamWorldExploreMenuWindow)

}  // namespace
}  // namespace vyn
