#pragma once

#include <deque>

#include "base/windows/base_window.h"

namespace vyn {

// Opens "summon_result" for the reply of a summon. With its summon_index, it offers the same again.
Ref<BaseWindow> openSummonResult(const Value& reply, int type, int index = 0);

// "summon_result": what a summon has brought flies out of the light, one after the other, and each
// hero has its own show. More than ten things are shown as a list, summed up. Its params:
//
//   items                 the results, which the player has already
//   reward, extraReward   {item_id, item_num} that came along, and lists of the same:
//   sakuraItems, stick_items
//   extraAward            such a list, which is shown first
//   lastType, lastIndex   the SummonOrder
//
// The draws of events derive from it: they change its nodes in layout(), and say what "again" is.
class SummonResultWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;

 protected:
  // Sets the texts and buttons, before the first result.
  virtual void layout();
  // Shows a result in place of the one before. `extra` may have `items`, as extraAward is.
  virtual void refresh(const Value& entries, const Value& extra);
  // The show alone. `onTop`, the extra items, is shown first, and is in the bag already.
  void reveal(const Value& entries, const Value& onTop);
  virtual void summonAgain();
  virtual void setSkipBtnVisible(bool visible) { getSkipBtn()->setVisible(visible); }
  // Shows the extra items, and goes on.
  virtual void showExtraItems(const Value& items, std::function<void()> goOn);

  Ref<Label> getDesText() const { return label("description"); }
  Ref<Label> getPriceText() const { return label("price"); }
  Ref<Node> getBottomContainer() const { return node("bottom"); }
  Ref<Button> getAgainBtn() const { return button("button_again"); }
  Ref<Button> getCloseBtn() const { return button("return"); }
  Ref<Button> getSkipBtn() const { return button("skip"); }

  Value params_;
  bool isAnimated = false;

 private:
  void setItems(const Value& entries);
  void setListItems(const Value& entries);
  void showAnimation();
  void revealNext();
  void summonHeroEvent(const Value& entry);
  void finish();

  struct Unseen {
    Value entry;
    Ref<Node> cell;  // empty in the list
    Point place;
  };
  std::deque<Unseen> unseen_;
  bool isSkipAnimation = false;
};

}  // namespace vyn
