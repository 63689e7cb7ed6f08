#include "base/pictures/effect.h"
#include "game/events/festivals/zongzi/zongzi.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "zongzi": today's pots. One that is done steams.
class ZongziWindow : public BaseWindow {
  void willOpen(const Value&) override { follow(zongzi_); }

  void showState() override {
    const int64_t now = serverTime().getServerTime();
    list("pots")->show(zongzi_.pots(), [this, now](LayoutHost& cell, const Zongzi::Pot& pot) {
      const bool isReady = pot.isReady(now), isWaiting = pot.time > now;
      cell.setTexts({{"time", date("%H:%M", pot.time)}});
      cell.setShown({{"steaming", isReady},
                     {"closed", isWaiting},
                     {"empty", pot.isEaten},
                     {"eat", isReady},
                     {"eaten", pot.isEaten},
                     {"wait", isWaiting}});
      if (isWaiting)
        cell.countdown("wait", pot.time,
                       {.style = DurationStyle::TwoUnits, .ended = [this] { showStateSoon(); }});
      cell.onTap("eat", [this, pot] { zongzi_.eat(pot.number); });
    });
  }

  Zongzi& zongzi_ = model<Zongzi>();
};
WINDOW(ZongziWindow)

// "eat_zongzi_result": the cake `zongzi_id`, and the first of the `awards` that were in it.
class EatZongZiResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int kind = tables::zongZiTable->type(params["zongzi_id"].integer());
    const std::vector<Reward> awards = rewardsOf(params["awards"]);
    picture("zongzi")->setPicture(format("windows/zongzi/kind_%d.png", std::clamp(kind, 1, 5)));
    setTexts({{"get_zongzi_tip",
               tr("GET_ZONGZI_DESC", nth(splitText(tr("ZONGZI_TYPE_NAME"), ','), kind))}});
    if (!awards.empty()) {
      showRewards(*node("item_container"), {Reward{awards[0].id}});
      setTexts({{"reward_num_txt", awards[0].count}});
    }
    const auto glow = createEffect("skeletons/ui_effect/effect_redpacket/effect_redpacket1");
    if (!glow) return;
    node("zongzi_pos")->addChild(glow);
    glow->play([glow = glow.get()] { glow->setVisible(false); });
  }
};
WINDOW(EatZongZiResultWindow)

}  // namespace
}  // namespace vyn
