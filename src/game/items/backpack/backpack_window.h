#pragma once

#include <optional>

#include "base/windows/window_manager.h"
#include "game/state/backpack/backpack.h"

namespace vyn {

// The window "backpack": what the player owns, on tabs by kind. A tap selects an item; the panel
// beside the list describes it, and offers to sell it and to use it (item_action.h).
//
// Windows that show only a part of the bag derive from it, with the layout
// windows/backpack_window/main.
class BackpackWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void willClose(const Value& params) override;
  void showState() override;

  // -- To be called after changing the bag

  // Updates the panel and the list. After an item is used up, nothing is selected.
  void updateItems();
  virtual void updateItemDetail(int item);
  void refreshDisplayOption();  // the list stays where it was dragged to
  // The same, but the first item takes the place of a selected one that is gone.
  void refreshDisplayOptionAfterSell();
  // Takes {filterType, filterOrder}, and begins again with the first item.
  void getSortOrder(const Value& params);

  int itemID = 0;  // the selected one
  const std::vector<Backpack::Entry>& shownEntries() const { return entries_; }

 protected:
  struct Tab {
    const char* text;
    std::vector<int> types;
  };
  virtual std::vector<Tab> leftTabs() const;
  virtual std::vector<Backpack::Entry> getItemsByTypes(const Tab& tab) const;
  virtual void addTopBar();
  // While an inscription is selected, the bar shows its materials instead of the money.
  virtual void addInscriptionAssetsContainer();
  virtual void updateAssetsShowState(int item);

 private:
  void addLeftList();
  void showTab(size_t tab);
  void select(int item);
  void selectFirst();
  void readEntries();
  void showEntries();
  void addClickEffects(LayoutHost& cell);

  std::vector<Tab> tabs_;
  size_t displayOption_ = 0;
  std::vector<Backpack::Entry> entries_;  // of the shown tab
  struct Sort {
    int filterType;    // of BackPackFilterType
    bool filterOrder;  // descending
  };
  std::optional<Sort> sort_;  // nothing until the bag is there
  Ref<Node> highlight_;
};

// Does something with the window "backpack" if it is open.
template <class Deed>
void withBackpack(Deed deed) {
  withWindow<BackpackWindow>("backpack", deed);
}

}  // namespace vyn
