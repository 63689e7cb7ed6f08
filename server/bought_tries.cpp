#include "server/bought_tries.h"

#include "game/activities/centre/activities_table.h"
#include "server/mail.h"

namespace server {

void payBack(const BoughtTries& tries, Value& keeper, Value& player, int activity) {
  const int64_t paid = tries.clear(keeper);
  if (paid == 0) return;
  sendMail(player, {.title = vyn::tables::activities->name(activity),
                    .content = "What you bought and didn't use has been paid back.",
                    .money = {{"crystal", paid}}});
}

}  // namespace server
