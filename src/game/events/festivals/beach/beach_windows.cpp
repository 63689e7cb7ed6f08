#include "base/names/window_names.h"
#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "game/events/festivals/beach/beach.h"
#include "game/events/festivals/beach/beach_tables.h"
#include "game/ui/window.h"
#include "names/ChargeState.h"

namespace vyn {
namespace {

// "beach_enter_wnd": the door, where a game begins.
class BeachEnterWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(beach_);
    countdown("left_time", beach_.endTime(),
              {.text = "ACTIVITY_TORVANE_DOLL_TEXT6",
               .style = DurationStyle::TwoUnits,
               .atZero = AtZero::Close});
    onTap("start_btn", [this] { start(); });
    onTap("rule_btn", [this] {
      openWindow("new_text_rule", {{"rule", "BEACH_RULE"}, {"title_name", "BEACH_RULE_TITLE"}});
    });
    onTap("reward_btn", [this] { openWindow("beach_detail"); });
  }

  void showState() override {
    if (beach_.isStart()) {
      vyn::openWindow("beach_main_wnd");
      return close();
    }
    const int started = beach_.startTimes(), price = beachGamePrice(started);
    const bool isLeft = started < tables::misc->beachBuyGameLimit;
    setTexts(
        {{"cost_txt_num", price}, {"free_txt", tr(isLeft ? "BEACH_FREE" : "BEACH_LIMIT_TIP")}});
    setShown({{"cost", isLeft && price > 0}, {"free", !isLeft || price == 0}});
    setDull(*button("start_btn"), !isLeft);
  }

  void start() {
    const int started = beach_.startTimes(), price = beachGamePrice(started);
    if (started >= tables::misc->beachBuyGameLimit) return toast(tr("BEACH_LIMIT_TIP"));
    const auto begin = [this] { beach_.startBeach(ifOk([] {})); };
    if (price == 0) return begin();
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("BEACH_START_COST", price)}, begin);
  }

  BeachActivity& beach_ = model<BeachActivity>();
};
WINDOW(BeachEnterWindow)

// "beach_detail": the levels that the points reach, and their gifts.
class BeachDetailWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(beach_);
    onTap("btn_buy", [this] {
      buyNextLevel(*this, track_, beach_.place().points,
                   [this](int points) { beach_.buyPoint(points, ifOk([] {})); });
    });
    onTap("btn_award", [this] { takeGifts(); });
    onTap("btn_lock", [this] {
      close([] { openFeature(WindowName::vipRecharge, {{"chargeState", ChargeState::giftbag}}); });
    });
  }
  void showState() override {
    showPointTrack(*this, track_, beach_.place(), "list", "btn_lock");
    showPriceOfLevel(*node<PriceButton>("btn_buy"), track_, beach_.place().points);
    setDull(*button("btn_award"), !beach_.isLevelDue());
  }

  void takeGifts() {
    if (!beach_.isLevelDue()) return toast(tr("BEACH_DETAIL_TXT_7"));
    beach_.getPointAward();
  }

  BeachActivity& beach_ = model<BeachActivity>();
  const PointTrack track_ = beachTrack();
};
WINDOW(BeachDetailWindow)

}  // namespace
}  // namespace vyn
