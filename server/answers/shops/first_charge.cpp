#include "game/shops/first_charge/first_charge.h"

#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
using vyn::Activities;

namespace {

int64_t chargeNeededFor(int activity) {
  return activity == Activities::FirstStoreAward ? vyn::firstStoreTarget : 1;
}

// 0 for an award that the activity doesn't have.
int firstGiftOf(int activity, const Value& award) {
  if (activity == Activities::FirstStoreAward) return vyn::firstStoreGift;
  if (activity == Activities::FirstRechargeNew) {
    return vyn::tables::firstChargeNewGiftTable->getGiftID(award.integer());
  }
  return award.isNothing() ? vyn::unlimitedGift
                           : vyn::tables::activityFirstCharge->giftId(award.integer());
}

Value claimFirstGift(const Value& request, Value& player, World& world) {
  const int activity = request["activity_id"].toInt();
  const int gift = firstGiftOf(activity, request["award_id"]);
  const bool isEarned = player["charge"].integer() >= chargeNeededFor(activity);
  Value& details = activityDetails(world, activity);
  if (gift == 0 || !isEarned || details["is_awarded"].integer() == 1) throw Refusal{notPossible};
  details.set("is_awarded", 1);
  return {{"is_awarded", 1}, {"awards", grantGift(player, gift)}};
}

template <int activity>
ServedActivity firstPurchase() {
  return {.id = activity,
          .begin = [](const Value&, World&) -> Value {
            return {{"is_awarded", 0}};
          },
          .tell =
              [](Value& details, const Value& player, World&) {
                const bool isEarned = player["charge"].integer() >= chargeNeededFor(activity);
                details.set("charge", player["charge"].integer());
                details.set("can_award", isEarned ? 1 : 0).set("award_id", 1);
              },
          .claim = claimFirstGift};
}

const Registered<ServedActivity> veryFirst{firstPurchase<Activities::FirstRechargeNew>()};
const Registered<ServedActivity> anyAmount{firstPurchase<Activities::FirstRecharge>()};
const Registered<ServedActivity> wholeSum{firstPurchase<Activities::FirstStoreAward>()};

}  // namespace

// "given first_charge_taken 1321"
PREPARATION(first_charge_taken) { activityDetails(world, words[0].toInt()).set("is_awarded", 1); }

}  // namespace server
