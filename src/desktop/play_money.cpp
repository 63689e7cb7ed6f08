#include "desktop/play_money.h"

#include <cmath>

#include "base/phone/store.h"
#include "base/requests/ask.h"
#include "base/tables/translation.h"
#include "base/windows/message_box.h"
#include "names/ui_align.h"

namespace vyn {

std::optional<Value> PlayMoneyStore::call(const std::string& method, const Value& offer) {
  if (method != "buy") return std::nullopt;
  confirm(tr("PLAY_MONEY_QUESTION", offer["name"].text(), offer["price"].text()),
          [asker = asker_, id = offer["charge_id"], price = offer["price"].number()] {
            Ask(*asker, buyWithPlayMoney, {{"charge_id", id}, {"cents", std::llround(price * 100)}})
                .then({*asker, [] {}});  // without a callback, no alert would show a refusal
          },
          {{"align", ui_align::CENTER}});
  return true;
}

}  // namespace vyn
