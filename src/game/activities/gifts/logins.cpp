#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/gifts/login_tables.h"
#include "names/Activities.h"

// What coming and staying brings.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

// The gifts of the first days have windows and marks of their own: their steps don't light the
// centre.
bool isOver(Facts facts) { return isSingleAwardWaiting(facts); }

const Registered<Activity> firstWeek{
    {.id = Activities::NewSevenDayLogin,
     .steps =
         [](Facts facts) {
           AwardSteps steps;
           for (int day : tables::activitySevenDay->ids()) {
             steps.push_back({.id = day,
                              .text = tables::activitySevenDay->date(day),
                              .gifts = {tables::activitySevenDay->awardGiftId(day)},
                              .progress = facts["login_day"].integer(),
                              .target = day,
                              .counter = "is_award." + std::to_string(day)});
           }
           return steps;
         },
     .isWaiting = isOver,
     // What the latest day brings.
     .status =
         [](const Value& details) {
           return tables::activitySevenDay->adcopywritting1(details["login_day"].integer());
         }}};

// They are taken in their order: award_id is the last day that was.
const Registered<Activity> secondWeek{
    {.id = Activities::SevenDayLogin,
     .steps =
         [](Facts facts) {
           const int64_t taken = facts["award_id"].integer();
           AwardSteps steps;
           for (int day : tables::sevenDayLogin->ids()) {
             steps.push_back(
                 {.id = day,
                  .text = tr("ACTIVITY_DAY", day),
                  .gifts = {tables::sevenDayLogin->giftId(day)},
                  .isOpen = day == taken + 1 && day <= facts["login_day"].integer(),
                  .taken = day <= taken,
                  .afterwards = [day](Value& details) { details.set("award_id", day); }});
           }
           return steps;
         },
     .isWaiting = isOver}};

// One gift, a while after the player began; only for those who began during the activity.
const Registered<Activity> tomorrowsParcel{
    {.id = Activities::MysteryGift,
     .steps = [](Facts facts) -> AwardSteps {
       const int64_t began = facts["create_time"].integer();
       if (began < facts.record["start_time"].integer()) return {};
       const int64_t due = began + tables::misc->getValue("tomorrow_countdown").integer();
       return {{.id = 1,
                .text = tables::activities->name(Activities::MysteryGift),
                .gifts = {tables::activities->gift(Activities::MysteryGift)},
                .isOpen = due <= facts.now,
                .readyAt = due,
                .counter = "is_award"}};
     },
     .isWaiting = isOver}};

// The wait for each begins when the one before it is taken.
const Registered<Activity> stayAWhile{
    {.id = Activities::OnlineReward, .steps = [](Facts facts) {
       const ActivityOnlineRewardTable& table = *tables::activityOnlineReward;
       const int64_t taken = facts["gift_times"].integer();
       AwardSteps steps;
       for (int id : table.ids()) {
         const int64_t due =
             id == taken + 1 ? facts["award_time"].integer() + table.getOnlineTime(id) : 0;
         steps.push_back({.id = id,
                          .text = table.name(id),
                          .gifts = {table.getGift(id)},
                          .isOpen = due != 0 && due <= facts.now,
                          .readyAt = due,
                          .taken = id <= taken,
                          .afterwards = [id, now = facts.now](Value& details) {
                            details.set("gift_times", id).set("award_time", now);
                          }});
       }
       return steps;
     }}};

// The page that the first guide shows: one gift a day.
const Registered<Activity> dailyGreeting{
    {.id = Activities::NEW_DATE, .steps = [](Facts) -> AwardSteps {
       return {{.id = 1,
                .text = tr("ACTIVITY_GREETING"),
                .gifts = {tables::activities->gift(Activities::NEW_DATE)},
                .isDaily = true,
                .counter = "is_login"}};
     }}};

}  // namespace
}  // namespace vyn
