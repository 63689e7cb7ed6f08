#include "base/tables/misc.h"
#include "game/events/anniversaries/fourth/map/trip.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/map_fights.h"
#include "server/answers/modes/stages.h"
#include "server/mail.h"
#include "server/veteran.h"

// The balloon trip. The details keep it as `act_campaign`, as the client reads it (trip.h).
namespace server {
namespace {

using vyn::Activities, vyn::CampaignType, vyn::mid, vyn::Trip;

const vyn::ActivityAnni4thCampaignTable& points() {
  return *vyn::tables::activityAnni4thCampaignTable;
}
int miscItem(const char* key) { return vyn::tables::misc->getValue(key).toInt(); }

MapStages stages() {
  return {points(),
          CampaignType::FOURTH_ANNI_MAP,
          miscItem("activity_anni4_campaign_sweep_item"),
          "activity_anni4_campaign_skin",
          "activity_anni4_campaign_skin_add",
          true};
}

Value& playedTrip(World& world) {
  return playableDetails(world, Activities::FourthAnniversary).edit("act_campaign");
}
Value& foughtTrip(World& world) {
  return detailsForFightResult(world, Activities::FourthAnniversary).edit("act_campaign");
}

void payTripAwards(const Value& details, Value& player) {
  const Value& trip = details["act_campaign"];
  Mail letter{.title = "The balloon trip",
              .content = "You earned these on your way, but never picked them up."};
  for (int mode : {1, 2}) {
    for (int id = 1; id <= std::ssize(trip["awards_info"][mode - 1].items()); ++id) {
      const Trip::Award award = Trip(trip).award(mode == 2, id);
      if (award.isDue()) letter.unwrap(player, award.gift);
    }
  }
  sendMailUnlessEmpty(player, letter);
}

const Registered<ServedActivity> balloonTrip{{.id = Activities::FourthAnniversary,
                                              .begin = [](const Value&, World&) -> Value {
                                                return {{"act_campaign", Trip::begin()}};
                                              },
                                              .end = payTripAwards}};

Value sweepPoint(Value& player, World& world, int point, int times) {
  const Trip trip(playedTrip(world));
  if (!Trip::isHard(point) || trip.stars(point) < 3) throw Refusal{notPossible};
  return stages().sweep(player, point, times);
}
const Registered<SweepKind> tripSweeps{{CampaignType::FOURTH_ANNI_MAP, sweepPoint}};

}  // namespace

ANSWER(mid::FOURTH_ANNI_MAP_BATTLE) {
  const int point = request["campaign_id"].toInt(), star = request["star"].toInt();
  const Trip trip(foughtTrip(world));
  if (!points().has(point) || !trip.refusal(point).empty()) throw Refusal{notPossible};
  Value reply = stages().fight(player, request, trip.stars(point) == 0);
  if (star > 0) vyn::winTripPoint(foughtTrip(world), point, star);
  return reply;
}

ANSWER(mid::FOURTH_ANNI_MAP_CHOOSE_STORY) {
  Value& trip = playedTrip(world);
  const int head = request["campaign_id"].toInt();
  const bool isHead = head != 0 && (head == Trip::headOf(1) || head == Trip::headOf(2));
  if (!isHead || Trip(trip).stars(Trip::start()) == 0 || Trip(trip).branch() != 0) {
    throw Refusal{notPossible};
  }
  trip.edit("base_info").set("story_type", Trip::branchOf(head));
  return {{"base_info", trip["base_info"]}};
}

ANSWER(mid::FOURTH_ANNI_MAP_RESTART) {
  Value& trip = playedTrip(world);
  if (Trip(trip).branch() == 0) throw Refusal{notPossible};
  takeItem(player, miscItem("activity_anni4_campaign_reset_item"), 1);
  vyn::restartTrip(trip);
  return {{"base_info", trip["base_info"]}, {"normal_campaigns", trip["campaigns"][0]}};
}

ANSWER(mid::FOURTH_ANNI_MAP_GET_AWARD) {
  Value& trip = activityDetails(world, Activities::FourthAnniversary).edit("act_campaign");
  const int mode = request["mode"].toInt(), id = request["award_id"].toInt();
  if (mode != 1 && mode != 2) throw Refusal{notPossible};
  const Trip::Award award = Trip(trip).award(mode == 2, id);
  if (id < 1 || id > std::ssize(trip["awards_info"][mode - 1].items()) || !award.isDue()) {
    throw Refusal{notPossible};
  }
  trip.edit("awards_info").edit(static_cast<size_t>(mode - 1)).edit(static_cast<size_t>(id - 1)) =
      1;
  return {{"awards", grantGift(player, award.gift)}, {"awards_info", trip["awards_info"]}};
}

// "given balloon_trip 1 10": this many points of this way were won, after the start.
PREPARATION(balloon_trip) {
  Value& trip = playedTrip(world);
  vyn::winTripPoint(trip, Trip::start(), 3);
  trip.edit("base_info").set("story_type", words[0]);
  for (int i = 0, next = Trip::headOf(words[0].toInt()); i < words[1].toInt() && next != 0; ++i) {
    vyn::winTripPoint(trip, next, 3);
    next = Trip(trip).next();
  }
}

}  // namespace server
