#include "server/play_money.h"

#include "base/requests/ask.h"
#include "base/tables/translation.h"
#include "base/windows/message_box.h"
#include "names/ui_align.h"

namespace server {
using engine::Value;

std::optional<Value> PlayMoneyStore::call(const std::string& method, const Value& offer) {
  if (method != "buy") return std::nullopt;
  vyn::confirm(vyn::tr("PLAY_MONEY_QUESTION", offer["name"].text(), offer["price"].text()),
               [asker = asker_, id = offer["charge_id"]] {
                 vyn::Ask(*asker, buyWithPlayMoney, {{"charge_id", id}});
               },
               {{"align", vyn::ui_align::CENTER}});
  return true;
}

}  // namespace server
