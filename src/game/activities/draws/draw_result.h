#pragma once

#include "game/heroes/summon/summon_result_window.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// What a draw of an event has brought, in the show of the summons. The player has all of it
// already.
//
//   openDrawResult(*this, {.items = reply["awards"],
//                          .text = howMany,
//                          .again = [this] { draw(10); },
//                          .price = {ticket, 10}});
struct DrawResult {
  Value items;                       // as the reply names them
  Value extra = {};                  // {item_id, item_num} that came along; told first, but only
                                     // beside ten things at most
  std::string text = {};             // above them
  std::function<void()> again = {};  // draws once more, and opens the result again
  Reward price = {};                 // of that
  std::string window = "draw_result";
};
// What it costs to draw as often as the player can, but not more than `max` times.
Reward priceOfDraws(int ticket, int max);
// An open one shows this result in place of the one before.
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
