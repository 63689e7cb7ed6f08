#pragma once

#include "game/heroes/summon/summon_result_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// The prizes of an event's draw, presented like those of a summon. They are already in the bag.
//
//   openDrawResult(*this, {.items = reply["awards"],
//                          .text = howMany,
//                          .again = [this] { draw(10); },
//                          .price = {ticket, 10}});
struct DrawResult {
  Value items;                       // as in the reply
  Value extra = {};                  // {item_id, item_num}; shown first, with up to ten prizes
  std::string text = {};             // above them
  std::function<void()> again = {};  // draws once more, and opens the result again
  Reward price = {};                 // of that
  std::string window = "draw_result";
};
// What it costs to draw as often as the player can, but not more than `max` times.
Reward priceOfDraws(int ticket, int max);
// If the window is already open, it shows the new result instead.
Ref<BaseWindow> openDrawResult(Object& asker, DrawResult result);

class DrawResultWindow : public SummonResultWindow {
 public:
  void willOpen(const Value& params) override;
  void show(const DrawResult& result);

 protected:
  void layout() override;
  void refresh(const Value& entries, const Value&) override;
  void summonAgain() override;
  void setSkipBtnVisible(bool) override { getSkipBtn()->setVisible(false); }

 private:
  DrawResult result_;
};

}  // namespace vyn
