#include "server/bought_tries.h"

#include "game/activities/centre/activities_table.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"

namespace server {

void buyTries(const BoughtTries& tries, Value& keeper, Value& player, int64_t count,
              int64_t price) {
  deposit(player, "crystal", price);
  tries.add(keeper, count, price);
}

void useTries(const BoughtTries& tries, Value& keeper, Value& player, int64_t free, int64_t times) {
  const int64_t spent = tries.use(keeper, free, times);
  if (spent > 0) countDeed(player, {.name = deed::spentCrystals, .count = spent});
}

void refundTries(const BoughtTries& tries, Value& keeper, Value& player, int activity) {
  const int64_t paid = tries.clear(keeper);
  if (paid == 0) return;
  sendMail(player, {.title = vyn::tables::activities->name(activity),
                    .content = "What you bought but didn't use has been refunded.",
                    .money = {{"crystal", paid}}});
}

}  // namespace server
