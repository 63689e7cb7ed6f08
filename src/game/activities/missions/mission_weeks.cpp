#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/missions/mission_tables.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// Weeks full of missions: errands one by one, training with a hero, and a party.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

// Its count, and the whole target once the server says that it is done.
OptionalCount progressOf(Facts facts, int mission, int target) {
  const Value& state = entryAt(facts["mission_list"], mission);
  return hasValue(state["is_complete"], 1) ? target : state["count"];
}

// -- Four and Twenty Errands

std::string errandTaken(int id) { return "mission_list." + std::to_string(id) + ".is_award"; }

// Those that were rewarded leave the list, so the one that is open comes first.
const Registered<Activity> errands{
    {.id = Activities::TwentyFourMission,
     .details = {{"base_info", {{"cur_mission", 1}}}, {"mission_list", Value::list()}},
     .countsOfTable =
         [] {
           const ActivityTwentyFourMissionTable& table = *tables::activityTwentyFourMission;
           return missionsOf(table, table.num);
         },
     .steps =
         [](Facts facts) {
           const ActivityTwentyFourMissionTable& table = *tables::activityTwentyFourMission;
           const int64_t current = facts["base_info"]["cur_mission"].integer();
           const bool isOver = current > std::ssize(table);
           AwardSteps steps;
           for (int id : table.ids()) {
             if (id < current && !isOver) continue;
             steps.push_back({.id = id,
                              .text = format("%d. %s", id, table.content(id)),
                              .gifts = {table.giftCode(id)},
                              .progress = progressOf(facts, id, table.num(id)),
                              .target = table.num(id),
                              .isOpen = id == current,
                              .counter = errandTaken(id),
                              .afterwards = [](Value& details) {
                                addToField(details, "base_info.cur_mission", 1);
                              }});
           }
           return steps;
         },
     .status =
         [](const Value& details) {
           const Value& current = details["base_info"]["cur_mission"];
           return current.isNothing() ? "" : tr("ERRANDS_DONE", current.integer() - 1);
         }}};

// -- A week with one hero, for players who have her

template <class Table>
Activity training(int id, Lazy<Table>& table, int (*partner)()) {
  return {
      .id = id,
      .details = {{"base_info", {{"is_awards", Value::list()}}}, {"mission_list", Value::list()}},
      .countsOfTable = [&table] { return missionsOf(*table, table->req); },
      .steps =
          [&table, partner](Facts facts) {
            const bool isHere = facts.owned && facts.owned(partner()) > 0;
            AwardSteps steps;
            for (int mission : table->ids()) {
              steps.push_back({.id = mission,
                               .text = table->desc(mission),
                               .gifts = {table->gift(mission)},
                               .progress = progressOf(facts, mission, table->req(mission)),
                               .target = table->req(mission),
                               .isOpen = isHere,
                               .counter = "base_info.is_awards." + std::to_string(mission)});
            }
            return steps;
          },
      .status =
          [partner](const Value&) {
            const bool isHere = static_cast<bool>(selfPlayer().getHeroIgnoreAwaken(partner()));
            return tr(isHere ? "TRAINING_WITH" : "TRAINING_WITHOUT", tables::hero->name(partner()));
          }};
}
const Registered<Activity> trainings[] = {
    Registered(training(Activities::GirlTraining, tables::activityGirlTraining,
                        [] { return tables::misc->activityGirlTrainingPartner; })),
    Registered(training(Activities::GirlTraining2, tables::activityGirlTraining2, [] {
      return tables::misc->getValue("activity_girl_training2_partner").toInt();
    }))};

// -- The House Party. A mission counts only on the day of its guest, and brings a star.

std::vector<ActivityCount> missionsOfGuests() {
  const ActivityPartyMissionTable& table = *tables::activityPartyMission;
  std::vector<ActivityCount> counts = missionsOf(table, table.condition);
  for (int day : tables::activityPartyTimeline->ids()) {
    for (int mission : tables::activityPartyTimeline->missionIds(day)) {
      const auto row = std::ranges::find(table.ids(), mission) - table.ids().begin();
      if (row < std::ssize(counts)) counts[static_cast<size_t>(row)].onDay = day;
    }
  }
  return counts;
}

std::string nameOfGuest(int64_t day) {
  return tables::hero->name(tables::activityPartyTimeline->partnerId(day));
}

AwardSteps partySteps(Facts facts) {
  constexpr int extra = 100;
  const ActivityPartyMissionTable& table = *tables::activityPartyMission;
  const int64_t today = facts.today();
  AwardSteps steps;
  for (int day : tables::activityPartyTimeline->ids()) {
    for (int mission : tables::activityPartyTimeline->missionIds(day)) {
      const AwardStep step{
          .id = mission,
          .text = nameOfGuest(day) + ": " + table.mesc(mission),
          .gifts = {table.gift(mission)},
          .progress = progressOf(facts, mission, table.condition(mission)),
          .target = table.condition(mission),
          .counter = "mission_list." + std::to_string(mission) + ".is_award",
          .afterwards = [](Value& details) { addToField(details, "base_info.stars", 1); }};
      if (day == today || (day < today && step.progress >= step.target)) steps.push_back(step);
    }
  }
  const std::vector<int>& needed = tables::misc->activityPartyExtraNum;
  for (int place = 1; place <= std::ssize(needed); ++place) {
    steps.push_back({.id = extra + place,
                     .text = tr("PARTY_STARS", nth(needed, place)),
                     .gifts = {nth(tables::misc->activityPartyExtraGift, place)},
                     .progress = facts["base_info"]["stars"],
                     .target = nth(needed, place),
                     .counter = "base_info.is_extra_awards." + std::to_string(place)});
  }
  return steps;
}

const Registered<Activity> houseParty{
    {.id = Activities::PARTY,
     .details = {{"base_info", {{"stars", 0}, {"is_extra_awards", Value::list()}}},
                 {"mission_list", Value::list()}},
     .countsOfTable = missionsOfGuests,
     .steps = partySteps,
     .hasRedMark =
         [](Facts facts) {
           return facts["mission_list"] ? hasReadyStep(facts) : isSingleAwardWaiting(facts);
         },
     .entries = {{.text = "PARTY_GUESTS", .feature = "party_guests"},
                 {.feature = "new_text_rule",
                  .isInfoOnly = true,
                  .params = {{"title_name", "ACTIVITY_PARTY_RULE_TITLE"},
                             {"rule", "ACTIVITY_PARTY_RULE_TEXT"}}}},
     .status =
         [](const Value&) {
           return tr("PARTY_TODAY", nameOfGuest(activityList().today(Activities::PARTY)));
         }}};

// Who comes when.
void showGuests(const Value&, const Value&) {
  const ActivityPartyTimelineTable& table = *tables::activityPartyTimeline;
  const int64_t today = activityList().today(Activities::PARTY);
  std::vector<BoardCell> cells;
  for (int partner : table.getPartners()) {
    BoardCell& cell = cells.emplace_back(BoardCell{.id = partner, .reward = {.id = partner}});
    std::vector<std::string> days;
    for (int day : table.ids()) {
      if (table.partnerId(day) != partner) continue;
      days.push_back(std::to_string(day));
      cell.isDone = day < today;
    }
    cell.note = tr("PARTY_DAY", joinText(days, ", "));
  }
  openBoard(activityList(), {.title = "PARTY_GUESTS", .window = "party_guests"},
            {.cells = [cells] { return cells; }});
}
const Registered<Feature> partyGuests{{.name = "party_guests", .open = showGuests}};

}  // namespace
}  // namespace vyn
