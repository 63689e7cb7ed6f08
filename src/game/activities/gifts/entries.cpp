#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_page.h"
#include "game/activities/gifts/login_tables.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "names/Activities.h"

// The buttons and status lines on the pages of the gift activities.
namespace vyn {
namespace {

const Registered<ActivityEntry> toCrystals{
    {.activity = Activities::Charge, .text = "ACTIVITY_GO_CHARGE", .feature = "vip_recharge"}};
const Registered<ActivityStatus> crystalsBought{
    {Activities::Charge,
     [](const Value& details) { return tr("ACTIVITY_CHARGED", details["charge_count"]); }}};

const Registered<ActivityEntry> toShop{
    {.activity = Activities::Consume, .text = "ACTIVITY_GO_SHOP", .feature = "shop"}};
const Registered<ActivityStatus> crystalsSpent{
    {Activities::Consume,
     [](const Value& details) { return tr("ACTIVITY_SPENT", details["consume_count"]); }}};

// What the latest day brings.
const Registered<ActivityStatus> dayOfWeek{{Activities::NewSevenDayLogin, [](const Value& details) {
                                              return tables::activitySevenDay->adcopywritting1(
                                                  details["login_day"].integer());
                                            }}};

// -- The growth fund

int64_t fundPrice() { return tables::misc->getValue("activity_fund_price").integer(); }
int64_t fundVip() { return tables::misc->getValue("activity_fund_vip").integer(); }
bool isFundForSale(const Value& details) { return !hasValue(details["is_buy"], 1); }

void offerFund(const Value& params, const Value&) {
  payCrystals(activityList(), {.price = fundPrice(), .question = tr("FUND_CONFIRM", fundPrice())},
              [changed = params["callback"]] {
                activityList().buyFund({activityList(), [changed](int code, const Value&) {
                                          if (code != error::OK) return;
                                          activityList().setDetail(Activities::GrowthFund, "is_buy",
                                                                   1);
                                          changed();
                                        }});
              });
}

const Registered<Feature> fundPurchase{
    {.name = "buy_fund",
     .refusal = [] { return selfPlayer().vip < fundVip() ? tr("FUND_NEEDS_VIP", fundVip()) : ""; },
     .open = offerFund}};
const Registered<ActivityEntry> toFund{{.activity = Activities::GrowthFund,
                                        .text = "FUND_BUY",
                                        .feature = "buy_fund",
                                        .isShown = isFundForSale}};
const Registered<ActivityStatus> fundTerms{{Activities::GrowthFund, [](const Value& details) {
                                              return isFundForSale(details)
                                                         ? tr("FUND_TERMS", fundPrice(), fundVip())
                                                         : "";
                                            }}};

}  // namespace
}  // namespace vyn
