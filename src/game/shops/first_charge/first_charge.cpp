#include "game/shops/first_charge/first_charge.h"

#include "base/windows/window_manager.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/home/home_button.h"
#include "names/Activities.h"
#include "names/event.h"

namespace vyn {

void claimFirstCharge(int activity, const Value& awardID, Done done) {
  const auto book = [activity] {
    ActivityList& list = activityList();
    list.setDetail(activity, "is_awarded", 1);
    dispatchEvent(
        event::REFRESH_CHARGE_ACTIVITY_MAIN,
        {{"params",
          {{"isShow", list.isFirstChargeShow() != 0}, {"hasPoint", list.hasFirstChargePoint()}}}});
    dispatchEvent(event::MAIN_TOP_ACTIVITIES);
  };
  activityList().claim(activity, Value::record().set("award_id", awardID),
                       done.after(activityList(), book));
}

namespace {

bool isOfferWaiting(int activity) {
  const Value& record = activityList().getActivityInfo(activity);
  return record["is_open"].integer() == 1 && hasValue(record["details"]["is_awarded"], 0);
}

// The offers come one after the other.
void openFirstCharge(const Value&, const Value&) {
  const ActivityList& list = activityList();
  if (isOfferWaiting(Activities::FirstRechargeNew)) {
    openAnew("first_charge_new", list.getActivityInfo(Activities::FirstRechargeNew));
  } else if (isOfferWaiting(Activities::FirstRecharge)) {
    openAnew("first_store_unlimit", list.getActivityInfo(Activities::FirstRecharge));
  } else if (isOfferWaiting(Activities::FirstStoreAward)) {
    openAnew("firststore_new", list.getActivityInfo(Activities::FirstStoreAward));
  }
}

const Registered<Feature> firstCharge{{.name = "first_charge", .open = openFirstCharge}};

const Registered<HomeButton> firstChargeButton{
    {.id = "first_charge",
     .bar = HomeBar::Right,
     .order = 15,
     .text = "HOME_FIRST_CHARGE",
     .picture = "images/icon/function/charge.png",
     .isShown = [] { return activityList().isFirstChargeShow() != 0; },
     .hasNews = [] { return activityList().hasFirstChargePoint(); }}};

}  // namespace
}  // namespace vyn
