#include "game/activities/missions/count_shop_alert.h"

#include "base/tables/misc.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"

namespace vyn {

Ref<BaseWindow> CountShopAlertWindow::open(Value txt, Value callback, Value params) {
  if (params.isNothing()) params = Value::record();
  params.set("txt", std::move(txt)).set("callback", std::move(callback));
  return vyn::openWindow("count_shop_alert", params);
}

void CountShopAlertWindow::willOpen(const Value& params) {
  const int64_t held = itemCount(tables::misc->getValue("activity_sp_shop_item_id").toInt());
  setTexts({{"title", params.has("title") ? params["title"].text() : tr("TIP")},
            {"pos_text", params["txt"]},
            {"txt_check", tr("ACTIVITY_SP_SHOP_USE_ITEM") + tr("ACTIVITY_SP_SHOP_TIP", held)}});
  setShown({{"icon_check", false}});
  onTap("bg_check", [this, held, params] {
    if (held < 1) return toast(tr("ACTIVITY_SP_SHOP_ITEM_NOT_ENOUGH"));
    usesToken_ = !usesToken_;
    setShown({{"icon_check", usesToken_}});
    if (params.has("with_token")) {
      setTexts({{"pos_text", params[usesToken_ ? "with_token" : "txt"]}});
    }
  });
  onTap("btn_cancel", [this] { press({}); });
  onTap("btn_sure", [this, callback = params["callback"]] {
    press({.callback = [callback, uses = usesToken_] { callback(uses); }, .before = 0});
  });
}

WINDOW(CountShopAlertWindow)

}  // namespace vyn
