#include "game/events/festivals/all_night/map/night_map.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/map_fights.h"
#include "server/answers/modes/stages.h"
#include "server/mail.h"
#include "server/veteran.h"

// The map of the Long White Night. The details keep it as `map`, as the client reads it, and with
// it how many places of the story were opened early.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::CampaignType;

const vyn::ActivityAllNightCampaignTable& places() { return *vyn::tables::allNightCampaign; }
const vyn::ActivityAllNightStarBonusTable& bonuses() {
  return *vyn::tables::allNightCampaignStarBonus;
}

MapStages stages() {
  return {places(), CampaignType::ALL_NIGHT_MAP, vyn::nightMap::sweepItem(),
          "activity_polar_night_campaign_skin", "activity_polar_night_campaign_rate_add"};
}

// -- Which places are open

Value beginMap() {
  Value campaigns = Value::record();
  for (int start : places().startPoints()) campaigns.set(std::to_string(start), {{"star", 0}});
  return {
      {"base_info",
       {{"first_enter", 1}, {"total_star", 0}, {"star_award", std::vector<int>(bonuses().size())}}},
      {"campaign_list", campaigns},
      {"early", 0}};
}

// Opens what the player has reached, but of the story only what the days have brought: two places
// on the first day, so that the road is seen to grow.
void openPlaces(Value& details) {
  int storyLeft = details["stage"].toInt(1) + 1 + details["map"]["early"].toInt();
  Value& campaigns = details.edit("map").edit("campaign_list");
  for (int place : places().ids()) {
    if (vyn::nightMap::isStory(place) && storyLeft-- <= 0) continue;
    if (campaigns[std::to_string(place)].empty() && vyn::nightMap::isReached(campaigns, place)) {
      campaigns.set(std::to_string(place), {{"star", 0}});
    }
  }
}

int starsAt(const Value& details, int place) {
  return details["map"]["campaign_list"][std::to_string(place)]["star"].toInt();
}

// The hard route opens with a place of the story.
bool isPlayable(const Value& details, int place) {
  const Value& record = details["map"]["campaign_list"][std::to_string(place)];
  return !record.empty() &&
         (!places().isHard(place) || starsAt(details, vyn::nightMap::hardOpener()) > 0);
}

std::vector<Gift> bonusOf(int bonus) {
  return giftsOf(bonuses().awardIDs(bonus), bonuses().awardNums(bonus));
}

bool isDue(const Value& details, int bonus) {
  const Value& base = details["map"]["base_info"];
  return bonuses().isDue(bonus, base["total_star"].integer(), base["star_award"]);
}

// Players who never opened the bags are still paid for the stars that they won.
void payStars(const Value& details, Value& player) {
  Mail letter{.title = "Stars of the white night",
              .content = "You earned these by cold light, but never picked them up."};
  for (int bonus : bonuses().ids()) {
    if (isDue(details, bonus)) letter.add(bonusOf(bonus));
  }
  sendMailUnlessEmpty(player, letter);
}

const Registered<ServedActivity> hillTown{
    {.id = Activities::AllNight,
     .begin = [](const Value&, World&) -> Value {
       return {{"map", beginMap()}, {"fruit", 0}, {"AllNight_slot", 1}};
     },
     .newDay =
         [](Value& details, const Value&, World&) {
           details.set("AllNight_slot", 1);
           openPlaces(details);
         },
     .tell =
         [](Value& details, const Value&, World&) {
           openPlaces(details);
           details.edit("map").remove("early");
         },
     .end = payStars}};

Value sweepPlace(Value& player, World& world, int place, int times) {
  const Value& details = playableDetails(world, Activities::AllNight);
  if (!places().isHard(place) || starsAt(details, place) < 3) throw Refusal{notPossible};
  return stages().sweep(player, place, times);
}
const Registered<SweepKind> sweeps{{CampaignType::ALL_NIGHT_MAP, sweepPlace}};

}  // namespace

ANSWER(mid::POLAR_NIGHT_CAMPAIGH_INFO) {
  Value& details = activityDetails(world, Activities::AllNight);
  openPlaces(details);
  return {{"base_info", details["map"]["base_info"]},
          {"campaign_list", details["map"]["campaign_list"]}};
}

ANSWER(mid::POLAR_NIGHT_FIRST_ENTER) {
  activityDetails(world, Activities::AllNight).edit("map").edit("base_info").set("first_enter", 0);
  return {};
}

// The first win at a place brings some fruit.
ANSWER(mid::POLAR_NIGHT_FIGHT_RESULT) {
  const int place = request["campaign_id"].toInt(), star = request["star"].toInt();
  const Value& before = detailsForFightResult(world, Activities::AllNight);
  if (!isPlayable(before, place)) throw Refusal{notPossible};
  const int best = starsAt(before, place);
  const Value reply = stages().fight(player, request, best == 0);

  Value& details = detailsForFightResult(world, Activities::AllNight);
  if (star <= best) return reply;
  details.edit("map").edit("campaign_list").edit(std::to_string(place)).set("star", star);
  if (best == 0) details.set("fruit", details["fruit"].integer() + 1);
  if (places().isHard(place)) {
    Value& total = details.edit("map").edit("base_info").edit("total_star");
    total = total.integer() + star - best;
  }
  openPlaces(details);
  return reply;
}

ANSWER(mid::POLAR_NIGHT_STAR_AWARDS) {
  Value& details = activityDetails(world, Activities::AllNight);
  const int bonus = request["award_id"].toInt();
  const bool isNext = bonus <= 1 || !isDue(details, bonus - 1);
  if (request["mode"].toInt() != 1 || !isDue(details, bonus) || !isNext) {
    throw Refusal{notPossible};
  }
  Value& base = details.edit("map").edit("base_info");
  base.edit("star_award").edit(static_cast<size_t>(bonus - 1)) = 1;
  const Value told{{"star_award", base["star_award"]}};
  Value awards = Value::list();
  for (const Gift& gift : bonusOf(bonus)) awards.add(grantReward(player, gift));
  return {{"awards", awards}, {"base_info", told}};
}

ANSWER(mid::AllNight_UNLOCK_CAMPAIGN) {
  Value& details = playableDetails(world, Activities::AllNight);
  openPlaces(details);
  const int place = request["campaign_id"].toInt();
  if (!vyn::nightMap::canOpenEarly(details) ||
      place != vyn::nightMap::nextOfStory(details["map"]["campaign_list"])) {
    throw Refusal{notPossible};
  }
  details.set("AllNight_slot", details["AllNight_slot"].integer() - 1)
      .set("fruit", details["fruit"].integer() - vyn::nightMap::fruitCost());
  details.edit("map").set("early", details["map"]["early"].integer() + 1);
  openPlaces(details);
  return {};
}

// "given white_night 3 2": this many places of the story were won, and of the hard route, the
// latter with three stars.
PREPARATION(white_night) {
  Value& details = playableDetails(world, Activities::AllNight);
  Value& map = details.edit("map");
  map.edit("base_info").set("first_enter", 0);
  const int won[] = {words[0].toInt(), words[1].toInt()};
  map.set("early", std::max<int64_t>(won[0] - details["stage"].integer() - 1, 0));
  for (int place : places().ids()) {
    const int route = places().isHard(place) ? 1 : 0;
    if (place % 1000 > won[route]) continue;
    map.edit("campaign_list").set(std::to_string(place), {{"star", route == 0 ? 1 : 3}});
  }
  map.edit("base_info").set("total_star", 3 * won[1]);
  details.set("fruit", won[0] + won[1]);
  openPlaces(details);
}

}  // namespace server
