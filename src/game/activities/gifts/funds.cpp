#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/gifts/milestone_tables.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "names/Activities.h"

// Crystals put in once come back several times.
namespace vyn {
namespace {

int64_t fundPrice() { return tables::misc->getValue("activity_fund_price").integer(); }
int64_t fundVip() { return tables::misc->getValue("activity_fund_vip").integer(); }
bool isFundForSale(const Value& details) { return !hasValue(details["is_buy"], 1); }

void offerFund(const Value& params, const Value&) {
  payCrystals(activityList(), {.price = fundPrice(), .question = tr("FUND_CONFIRM", fundPrice())},
              [changed = params["callback"]] {
                activityList().buyFund({activityList(), [changed](int code, const Value&) {
                                          if (code == error::OK) changed();
                                        }});
              });
}
const Registered<Feature> fundPurchase{
    {.name = "buy_fund",
     .refusal = [] { return selfPlayer().vip < fundVip() ? tr("FUND_NEEDS_VIP", fundVip()) : ""; },
     .open = offerFund}};

// It pays at each level.
const Registered<Activity> growthFund{
    {.id = Activities::GrowthFund,
     .details = {{"is_buy", 0}},
     .steps =
         [](const ActivityFacts& facts) {
           const ActivityFundTable& table = *tables::activityFund;
           return openOnlyIf(ladder(table, table.level, facts.lev),
                             [&](int) { return hasValue(facts["is_buy"], 1); });
         },
     .isWaiting =
         [](const ActivityFacts& facts) {
           return hasValue(facts["is_buy"], 1) ? isOneReady(awardStepsOf(facts))
                                               : isSingleAwardWaiting(facts);
         },
     .entries = {{.text = "FUND_BUY", .feature = "buy_fund", .isShown = isFundForSale}},
     .status =
         [](const Value& details) {
           return isFundForSale(details) ? tr("FUND_TERMS", fundPrice(), fundVip()) : "";
         }}};

}  // namespace
}  // namespace vyn
