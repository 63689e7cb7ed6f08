#include "game/ui/rewards/reward_price.h"

#include "base/registered.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "game/state/backpack/item_count.h"

namespace vyn {

std::optional<int64_t> ownMoney(const std::string& money) {
  if (money == "energy") return selfPlayer().getEnergy();
  const Value owned = selfPlayer().changingFields();
  return owned.has(money) ? std::optional(owned[money].integer()) : std::nullopt;
}
static const Registered<Wallet> wallet{{.amount = ownMoney}};

void setPrice(PriceButton& button, const Reward& price) {
  if (price.id > 0) {
    button.setMoney(tables::item->icon(price.id));
    return button.setPrice(price.count, itemCount(price.id));
  }
  const Value owned = selfPlayer().changingFields();
  button.setMoney(tables::asset->transparentIcon(price.id));
  button.setPrice(price.count, owned[tables::asset->backendName(price.id)].integer());
}

}  // namespace vyn
