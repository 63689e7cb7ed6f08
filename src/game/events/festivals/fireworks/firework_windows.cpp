#include "base/names/window_names.h"
#include "base/text/localizer.h"
#include "game/activities/centre/award_list.h"
#include "game/events/festivals/fireworks/firework.h"
#include "game/events/festivals/fireworks/firework_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/rewards/gains.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "firework": all kinds of fireworks, and how to get them. `send` is called with the kind that the
// player wants to send, once the window has closed.
class FireworkWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    send_ = params["send"];
    follow(firework_);
  }

  void showState() override {
    list("detail_container")->show(types_.ids(), [this](LayoutHost& cell, int type) {
      showType(cell, type);
    });
  }

  void showType(LayoutHost& cell, int type) {
    const int item = types_.itemID(type);
    const int64_t owned = itemCount(item);
    const AwardStep bought = firework_.forCharge(type);
    const bool isTaken = bought.state() == AwardStep::Taken;
    const bool isDue = owned == 0 && bought.state() == AwardStep::Ready;
    setItemBorder(*cell.node("icon"), item, {.num = owned, .forceNum = true});
    cell.setTexts({{"text_name", types_.name(type)},
                   {"text_desc1", types_.desc(type)},
                   {"text_get", tr("FIREWORK_TEXT_18")},
                   {"text_coin_num", countText(types_.sendTicket(type))},
                   {"text_desc3", tr(isTaken ? "FIREWORK_CHARGE_TAKEN" : "FIREWORK_TEXT_1",
                                     types_.num(type), types_.recharge(type))},
                   {"btn_exchange", tr(owned > 0 ? "FIREWORK_SEND"
                                       : isDue   ? "OBTAIN"
                                                 : "VIP_RECHARGE")}});
    // More crystals would bring no more of them.
    cell.button("btn_exchange")->setEnabled(owned > 0 || !isTaken);
    cell.onTap("btn_exchange", [this, type, owned, isDue, bought] {
      if (owned > 0) return close([send = send_, type] { send(type); });
      if (isDue) return claimStep(firework_.activity, bought, {});
      close([] { openFeature(WindowName::vipRecharge, {{"windowState", true}}); });
    });
  }

  Firework& firework_ = model<Firework>();
  const ActivityFireworkTypeTable& types_ = *tables::activityFireworkType;
  Value send_;
};
WINDOW(FireworkWindow)

// "firework_award_tips": what the level after this one brings.
class FireworkAwardTips : public BaseWindow {
  void willOpen(const Value& params) override {
    const int level = params["level"].toInt(), next = level + 1;
    const bool isTop = !tables::activityFireworkFever->has(next);
    setTexts({{"text_desc", tr("FIREWORK_TEXT_5")},
              {"text_award", tr(isTop ? "FIREWORK_TEXT_6" : "FIREWORK_TEXT_4")},
              {"text_lev", tr(isTop ? "FIREWORK_TEXT_15" : "FIREWORK_TEXT_3", level)}});
    if (isTop) return;
    showRewards(*node("award_container"), rewardsOfGift(tables::activityFireworkFever->gift(next)),
                {.gap = 10, .align = 0});
  }
};
WINDOW(FireworkAwardTips)

// "firework_result": the camera flashes, and the photo appears. A tap anywhere closes it.
class FireworkResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const bool isGood = params["isSucc"].toInt() == 1;
    const int type = params["fireType"].toInt(1);
    setShown({{"success", isGood}, {"failure", !isGood}, {"container", false}});
    if (isGood) {
      static const std::vector<std::string> photos{"red", "yellow", "color"};
      picture("photo")->setPicture("windows/firework/firework_result/firework_" +
                                   nth(photos, type) + ".png");
      setTexts({{"text_top_1", tr("FIREWORK_TEXT_7")},
                {"text_bottom_1", tr("FIREWORK_TEXT_8")},
                {"text_award_num", countText(types_.shotTicket(type))},
                {"text_mid_1", params["sendName"].text() + " · " + types_.name(type)}});
    } else {
      setTexts({{"text_top_2", tr("FIREWORK_TEXT_12")}, {"text_bottom_2", tr("FIREWORK_TEXT_13")}});
    }
  }

  void didOpen(const Value&) override {
    const Ref<Node> flash = node("flash");
    flash->run(sequence(fadeIn(0.1), call([this] { node("container")->setVisible(true); }),
                        fadeOut(0.1), call([this] { onTap("background", [this] { close(); }); })));
  }

  const ActivityFireworkTypeTable& types_ = *tables::activityFireworkType;
};
WINDOW(FireworkResultWindow)

// "halloween_award_items": what a new level has brought, which the server grants without a request.
class HalloweenAwardItemsWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    showGains(*node<ScrollView>("container"), rewardsOf(params["items"]));
  }
};
WINDOW(HalloweenAwardItemsWindow)

}  // namespace
}  // namespace vyn
