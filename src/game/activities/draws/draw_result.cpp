#include "game/activities/draws/draw_result.h"

#include "base/pictures/placing.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/ready_window.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

struct ResultParams : Object {
  DrawResult result;
};

constexpr size_t maxWithExtra = 10;

}  // namespace

WINDOW(DrawResultWindow)

Reward priceOfDraws(int ticket, int max) {
  const int64_t owned = itemCount(ticket);
  return {ticket, owned == 0 ? max : std::min<int64_t>(owned, max)};
}

Ref<BaseWindow> openDrawResult(Object& asker, DrawResult result) {
  tieTo(Tie(asker), result.again);
  const bool isShown = withWindow<DrawResultWindow>(
      result.window, [&](DrawResultWindow& window) { window.show(result); });
  if (isShown) return WindowManager::get().getWindow(result.window);
  const std::string name = result.window;
  const Ref<ResultParams> params = make<ResultParams>();
  params->result = std::move(result);
  return openWindow(name, {{"result", params}});
}

void DrawResultWindow::willOpen(const Value& params) {
  result_ = params["result"].as<ResultParams>()->result;
  SummonResultWindow::willOpen({{"items", result_.items}});
}

void DrawResultWindow::show(const DrawResult& result) {
  result_ = result;
  layout();
  refresh(result_.items, {});
}

void DrawResultWindow::refresh(const Value& entries, const Value&) {
  reveal(entries, entries.size() > maxWithExtra ? Value() : result_.extra);
}

void DrawResultWindow::layout() {
  const bool offersAgain = static_cast<bool>(result_.again);
  getBottomContainer()->setVisible(false);
  PriceButton& again = *node<PriceButton>("button_again");
  again.setVisible(offersAgain);
  if (result_.price.id != 0) {
    setPrice(again, result_.price);
  } else {
    again.hidePrice();
  }
  getCloseBtn()->setPosition(middleOf(*node("buttons")).x - (offersAgain ? 140 : 0), 0);
  setTexts({{"description", result_.text}});
}

void DrawResultWindow::summonAgain() {
  if (!isAnimated) result_.again();
}

}  // namespace vyn
