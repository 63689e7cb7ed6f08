#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/gifts/login_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"

// The rewards for logging in and staying online.
namespace vyn {

// The centre's red mark depends on these two.
static void updateMark(Value& details, int64_t taken, size_t days) {
  details.set("can_award", taken < details["login_day"].integer() ? 1 : 0)
      .set("is_awarded", taken >= static_cast<int64_t>(days) ? 1 : 0);
}

void updateFirstWeekMark(Value& details) {
  updateMark(details, std::ranges::count(details["is_award"].integers(), 1),
             tables::activitySevenDay->size());
}
void updateSecondWeekMark(Value& details) {
  updateMark(details, details["award_id"].integer(), tables::sevenDayLogin->size());
}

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
                              .progress = facts["login_day"],
                              .target = day,
                              .counter = "is_award." + std::to_string(day),
                              .afterwards = updateFirstWeekMark});
           }
           return steps;
         },
     .hasRedMark = isOver,
     // What the latest day brings.
     .status =
         [](const Value& details) {
           return tables::activitySevenDay->adcopywritting1(details["login_day"].integer());
         }}};

// Taken in order: award_id is the last day that was taken.
const Registered<Activity> secondWeek{
    {.id = Activities::SevenDayLogin,
     .steps =
         [](Facts facts) {
           const int64_t taken = facts["award_id"].integer();
           AwardSteps steps;
           for (int day : tables::sevenDayLogin->ids()) {
             steps.push_back({.id = day,
                              .text = tr("ACTIVITY_DAY", day),
                              .gifts = {tables::sevenDayLogin->giftId(day)},
                              .isOpen = day == taken + 1 && day <= facts["login_day"].integer(),
                              .taken = day <= taken,
                              .afterwards = [day](Value& details) {
                                details.set("award_id", day);
                                updateSecondWeekMark(details);
                              }});
           }
           return steps;
         },
     .hasRedMark = isOver}};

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
     .hasRedMark = isOver}};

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

// -- Mornings of the calendar: a gift for each day on which the player comes

std::string daysHere(const Value& details) {
  return statusText("ACTIVITY_DAYS_HERE", details["login_days"]);
}

template <class Table>
Activity mornings(int id, Lazy<Table>& table, Column<int> Table::*gift) {
  return {.id = id,
          .counts = {{"login_days", deed::came}},
          .steps =
              [&table, gift](Facts facts) {
                AwardSteps steps;
                for (int day : table->ids()) {
                  steps.push_back({.id = day,
                                   .text = table->name(day),
                                   .gifts = {((*table).*gift)(day)},
                                   .progress = facts["login_days"],
                                   .target = day,
                                   .counter = "is_awards." + std::to_string(day)});
                }
                return steps;
              },
          .status = daysHere};
}
template <class Table>
Activity mornings(int id, Lazy<Table>& table) {
  return mornings(id, table, static_cast<Column<int> Table::*>(&Table::gift));
}
const Registered<Activity> manyMornings[] = {
    Registered(mornings(Activities::SpringLogin, tables::activitySpringLogin,
                        &ActivitySpringLoginTable::getGift)),
    Registered(mornings(Activities::SevenLogin, tables::activitySevenLogin)),
    Registered(mornings(Activities::PeaceLogin, tables::activityPeaceLogin)),
    Registered(mornings(Activities::SelvaneSouvenir, tables::activitySelvaneSouvenirLogin)),
    Registered(mornings(Activities::SelvaneSouvenir2, tables::activitySelvaneSouvenir2Login)),
    Registered(mornings(Activities::MidAutumn, tables::activityMidAutumn)),
    Registered(mornings(Activities::MonthGift, tables::activityMonthGift)),
    Registered(mornings(Activities::WeekNew, tables::activityWeekNew)),
    Registered(mornings(Activities::WeekNew2, tables::activityWeekNew2))};

// One gift for everybody, from a certain hour on.
const Registered<Activity> hugForOne{
    {.id = Activities::SINGLE_DOG, .steps = [](Facts facts) -> AwardSteps {
       const auto from = static_cast<int64_t>(tables::misc->singleDogGiftTime);
       return {{.id = 1,
                .text = tables::activities->name(Activities::SINGLE_DOG),
                .gifts = {tables::activities->gift(Activities::SINGLE_DOG)},
                .isOpen = from <= facts.now,
                .readyAt = from,
                .counter = "is_reward"}};
     }}};

// -- Levels

template <class Table>
Activity heights(int id, Lazy<Table>& table) {
  return {.id = id,
          .steps = [&table](Facts facts) { return milestones(*table, table->level, facts.lev); }};
}
const Registered<Activity> growingUp{heights(Activities::GROW_UP, tables::activityNewLevUp)};
const Registered<Activity> growingFurther{heights(Activities::LevelUp, tables::activityLevelUp)};

// -- The first weeks

// The rows of one type ask for more and more: the second for two days, or twice as many stages.
template <class Table>
Activity satchel(int id, Lazy<Table>& table) {
  return {.id = id,
          .counts = {{"login_days", deed::came},
                     {"stages_won", deed::fightWon, CampaignType::NORMAL},
                     {"charge_count", deed::charged}},
          .steps =
              [&table](Facts facts) {
                const struct {
                  const char* count;
                  int each;
                } kinds[] = {{"login_days", 1}, {"stages_won", 10}, {"charge_count", 60}};
                std::map<int, int> rows;
                AwardSteps steps;
                for (int row : table->ids()) {
                  const auto& [count, each] = kinds[std::clamp(table->type(row), 1, 3) - 1];
                  steps.push_back({.id = row,
                                   .text = table->name(row),
                                   .gifts = {table->gift(row)},
                                   .progress = facts[count],
                                   .target = int64_t{++rows[table->type(row)]} * each,
                                   .counter = "is_awards." + std::to_string(row)});
                }
                return steps;
              },
          .status = daysHere};
}
const Registered<Activity> beginnersSatchel{
    satchel(Activities::GreenHand, tables::activityGreenhandGift)};
const Registered<Activity> friendsForTheRoad{
    satchel(Activities::MoeGirls, tables::activityMoegirlsGift)};

std::string missionTaken(int id) { return "mission_list." + std::to_string(id) + ".is_award"; }
const Value& missionCount(Facts facts, int id) {
  return entryAt(facts["mission_list"], id)["count"];
}

// Each day brings new missions, and enough of them one gift more.
const Registered<Activity> firstSteps{
    {.id = Activities::NewOpenService,
     .counts = {{"day_count", deed::daysPassed}},
     .countsOfTable =
         [] { return missionsOf(*tables::newOpenService, tables::newOpenService->req); },
     .steps =
         [](Facts facts) {
           const NewOpenServiceTable& table = *tables::newOpenService;
           AwardSteps steps;
           int64_t done = 0;
           for (int id : table.ids()) {
             if (table.day(id) > facts.today()) continue;
             steps.push_back({.id = id,
                              .text = table.desc(id),
                              .gifts = {table.gift(id)},
                              .progress = missionCount(facts, id),
                              .target = table.req(id),
                              .counter = missionTaken(id)});
             done += steps.back().progress >= steps.back().target;
           }
           for (int id : tables::newOpenServiceGift->ids()) {
             const int needed = tables::newOpenServiceGift->req(id);
             steps.push_back({.id = 100 + id,
                              .text = tr("ACTIVITY_MISSIONS_DONE", needed),
                              .gifts = {tables::newOpenServiceGift->gift(id)},
                              .progress = facts["mission_list"] ? Value(done) : Value(),
                              .target = needed,
                              .counter = "is_awards." + std::to_string(id)});
           }
           return steps;
         },
     .status =
         [](const Value&) {
           return tr("ACTIVITY_DAY", activityList().today(Activities::NewOpenService));
         }}};

const Registered<Activity> secondSteps{
    {.id = Activities::OpenService,
     .countsOfTable =
         [] { return missionsOf(*tables::openService, tables::openService->condition); },
     .steps =
         [](Facts facts) {
           const OpenServiceTable& table = *tables::openService;
           AwardSteps steps;
           for (int id : table.ids()) {
             steps.push_back({.id = id,
                              .text = table.desc(id),
                              .gifts = {table.reward(id)},
                              .progress = missionCount(facts, id),
                              .target = table.condition(id),
                              .counter = missionTaken(id)});
           }
           return steps;
         }}};

}  // namespace
}  // namespace vyn
