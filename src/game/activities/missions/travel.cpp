#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/missions/mission_tables.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"

// A Ticket round the Isles: its buyer gets a share of the price back on each isle, and the more
// players buy one, the more everybody gets.
namespace vyn {
namespace {

constexpr int ticket = 100, ticketPrice = 280;
constexpr int forTraveller = 1, forAll = 2;  // sent as sub_award_id
constexpr const char* allAwards = "travel_awards";

std::vector<int> isles() {
  std::vector<int> ids = tables::activityQuilletTravel->getIdByType(1);
  std::ranges::copy(tables::activityQuilletTravel->getIdByType(2), std::back_inserter(ids));
  return ids;
}

std::vector<ActivityCount> stagesToWin() {
  std::vector<ActivityCount> counts;
  for (int id : isles()) {
    counts.push_back({.place = "self_achieved." + std::to_string(id),
                      .deed = deed::fightWon,
                      .kind = CampaignType::NORMAL,
                      .id = tables::activityQuilletTravel->campaignId(id),
                      .max = 1});
  }
  return counts;
}

AwardSteps travelSteps(const ActivityFacts& facts) {
  const bool isBought = hasValue(facts["is_buy"], 1);
  AwardSteps steps;
  if (!isBought) {
    steps.push_back(
        {.id = ticket,
         .text = tr("TRAVEL_TICKET"),
         .cost = {{CRYSTAL_ICON, ticketPrice}},
         .counter = "is_buy",
         .afterwards = [](Value& details) { addToField(details, "whole_charge_count", 1); }});
  }
  // One more isle each day.
  int day = 0;
  for (int id : isles()) {
    const bool isReached = facts.today() >= ++day;
    const std::string& name = tables::activityQuilletTravel->name(id);
    steps.push_back({.id = id,
                     .sub = forTraveller,
                     .text = isReached ? name : tr("POINT_FROM_DAY", name, day),
                     .gifts = {tables::activityQuilletTravel->gift(id)},
                     .progress = entryAt(facts["self_achieved"], id),
                     .target = 1,
                     .isOpen = isBought && isReached,
                     .counter = "self_awarded." + std::to_string(id)});
  }
  const ActivityQuilletTravelBonusTable& bonuses = *tables::activityQuilletTravelBonus;
  for (int id : bonuses.ids()) {
    steps.push_back({.id = id,
                     .sub = forAll,
                     .shop = allAwards,
                     .text = tr("ACTIVITY_QUILLET_TRAVEL_TEXT_10", bonuses.reqNum(id)),
                     .gifts = {bonuses.gift(id)},
                     .progress = facts["whole_charge_count"],
                     .target = bonuses.reqNum(id),
                     .counter = "whole_awarded." + std::to_string(id)});
  }
  return steps;
}

const Registered<Activity> roundTheIsles{
    {.id = Activities::QuilletTravel,
     .details = {{"is_buy", 0},
                 {"self_achieved", Value::list()},
                 {"self_awarded", Value::list()},
                 {"whole_awarded", Value::list()}},
     .counts = {{.place = "whole_charge_count", .deed = "", .othersPerHour = 5}},
     .countsOfTable = stagesToWin,
     .steps = travelSteps,
     .entries = {{.text = "TRAVEL_ALL_AWARDS", .feature = allAwards}},
     .status = [](const Value& details) {
       return statusText("TRAVEL_TICKETS_SOLD", details["whole_charge_count"]);
     }}};

// "travel_awards": what everybody gets, traveller or not.
void showAllAwards(const Value&, const Value&) {
  const auto claim = [](const Claim& row, Done done) {
    activityList().claim(Activities::QuilletTravel,
                         {{"award_id", row.id}, {"sub_award_id", forAll}}, std::move(done));
  };
  const auto sold = [] {
    const Value& details = activityList().details(Activities::QuilletTravel);
    return statusText("ACTIVITY_QUILLET_TRAVEL_TEXT_9", details["whole_charge_count"]);
  };
  // What has no flag counts as claimed.
  const auto rows = [] {
    const Value& awarded = activityList().details(Activities::QuilletTravel)["whole_awarded"];
    std::vector<Claim> claims = claimsOf(Activities::QuilletTravel, allAwards);
    for (Claim& row : claims) row.isClaimed |= entryAt(awarded, row.id).isNothing();
    return claims;
  };
  openClaims(
      activityList(),
      {.title = "TRAVEL_ALL_AWARDS", .note = sold, .follows = &activityList(), .window = allAwards},
      {.rows = rows,
       .claim = claim,
       .ready = "ACTIVITY_QUILLET_TRAVEL_TEXT_5",
       .notYet = "ACTIVITY_QUILLET_TRAVEL_TEXT_6",
       .claimed = "ACTIVITY_QUILLET_TRAVEL_TEXT_7",
       .notYetTip = "ACTIVITY_QUILLET_TRAVEL_TEXT_14"});
}
const Registered<Feature> travelAwards{{.name = allAwards, .open = showAllAwards}};

}  // namespace
}  // namespace vyn
