#pragma once

#include "server/mail.h"

namespace server {

struct LeftoverOffer {
  Gift goods;
  int64_t price = 0;
  int64_t max = 0;  // that can still be bought; below 0: no limit
};

// When an event is over, the player's leftover money buys goods from its shop, row by row, which
// come by mail. The event's own items, whose ids begin with `ownItems`, are bought last: nobody has
// a use for them now.
void spendLeftoverMoney(Value& player, int activity, int64_t money, std::vector<LeftoverOffer> shop,
                        int ownItems = 0);

// How many of a row are left after `bought`; a limit of 0 means no limit.
constexpr int64_t leftOf(int limit, int64_t bought) { return limit > 0 ? limit - bought : -1; }

}  // namespace server
