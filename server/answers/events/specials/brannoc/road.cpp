#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/specials/brannoc/fair_tables.h"
#include "game/events/specials/brannoc/festival_team.h"
#include "game/events/specials/brannoc/stalls.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/events/specials/brannoc/fair.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"

// The Wandering Fair on its road: the stops, their events, and the team that the player takes
// along.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::CampaignType;

const vyn::ActivityBrannocCampaignTable& stops() { return *vyn::tables::activityBrannocCampaign; }
const vyn::ActivityBrannocEventTable& events() { return *vyn::tables::activityBrannocEvent; }

// -- The stops

int drawEvent(int stop) {
  std::vector<int> group;
  std::vector<double> weights;
  for (int event : events().ids()) {
    if (events().eventId(event) != stops().eventId(stop)) continue;
    group.push_back(event);
    weights.push_back(events().rate(event));
  }
  return group.empty() ? 0 : group[engine::dice().weighted(weights)];
}

void moveTo(Value& details, int stop) {
  const bool isThere = !stops().has(stop);
  details.set("campaign_id", isThere ? -1 : stop)
      .set("event_id", isThere ? 0 : drawEvent(stop))
      .set("status", 0);
}

int walksADay(const Value& player) {
  return fairMisc().brannocWalkTotal + (ownsHero(player, fairMisc().brannocTableID) ? 1 : 0);
}

const Registered<ServedActivity> road{
    {.id = Activities::BrannocFestival,
     .begin = [](const Value& player, World&) -> Value {
       const std::vector<int> team = fairMisc().getValue("brannoc_first_team").integers();
       Value details{{"partner_ids", textOfIds(team)},
                     {"cur_select", ""},
                     {"random_ids", ""},
                     {"free_change_times", 1},
                     {"walk", walksADay(player)}};
       moveTo(details, 1);
       return details;
     },
     .newDay =
         [](Value& details, const Value& player, World&) {
           const int64_t walks = details["walk"].integer(), usual = walksADay(player);
           details.set("walk", std::max(walks, usual)).set("free_change_times", 1);
         }}};

// In a story with a fight only the fight's report proves the win. It counts as any other fight.
bool hasWon(Value& player, const Value& details, const Value& request) {
  if (request["is_succ"].toInt() <= 0) return false;
  const int event = details["event_id"].toInt();
  if (!events().isStory(event)) return true;
  const std::vector<int> battles = vyn::ActivityBrannocStoryTable(events().story(event)).battles();
  if (battles.empty()) return true;
  const int battle = request["battle_id"].toInt();
  if (!isInTable(battles, battle)) throw Refusal{implausibleResult};
  const vyn::BattleSetup known =
      setupOf(CampaignType::BRANNOC_FESTIVAL, fairTeam(idsInText(details["partner_ids"])), battle);
  if (checkedStar(request["report"], CampaignType::BRANNOC_FESTIVAL, known) == 0) {
    throw Refusal{implausibleResult};
  }
  countFights(player, CampaignType::BRANNOC_FESTIVAL, battle, 1, 1);
  return true;
}

Value grantEvent(Value& player, Value& details, int event) {
  Value awards = Value::list();
  if (const int64_t coins = vyn::fairCoins(details, events().dollars(event)); coins > 0) {
    awards.add(grantReward(player, {vyn::fairCoin, coins}));
  }
  if (stops().type(details["campaign_id"].toInt()) != vyn::ActivityBrannocCampaignTable::Chance) {
    awards.add(grantReward(player, {fairMisc().brannocBrokenCard, 1}));
  }
  details.set("walk", details["walk"].integer() + events().walk(event));
  return awards;
}

}  // namespace

// A player who fails three times at a stop may pass it, but gets nothing there.
ANSWER(mid::BRANNOC_GO_FORWARD) {
  constexpr int maxFailures = 3;
  Value& details = detailsForFightResult(world, Activities::BrannocFestival);
  const int stop = details["campaign_id"].toInt(), event = details["event_id"].toInt();
  if (stop != request["campaign_id"].toInt() || event != request["event_id"].toInt() ||
      stop == -1 || details["walk"].integer() <= 0) {
    throw Refusal{notPossible};
  }
  const bool isGood = hasWon(player, details, request);
  details.set("walk", details["walk"].integer() - 1);
  const int failures = details["status"].toInt() + 1;
  Value awards = Value::list();
  if (isGood) {
    awards = grantEvent(player, details, event);
    moveTo(details, stop + 1);
  } else if (failures >= maxFailures) {
    moveTo(details, stop + 1);
  } else {
    details.set("event_id", drawEvent(stop)).set("status", failures);
  }
  Value reply{{"awards", awards}};
  for (const char* field : {"campaign_id", "event_id", "partner_ids", "status", "walk"}) {
    reply.set(field, details[field]);
  }
  return reply;
}

ANSWER(mid::BRANNOC_BUY_WALK) {
  Value& details = playableDetails(world, Activities::BrannocFestival);
  if (details["campaign_id"].toInt() == -1) throw Refusal{notPossible};
  pay(player, "crystal", fairMisc().brannocWalkBuy);
  details.set("walk", details["walk"].integer() + 1);
  return {{"walk", details["walk"]}};
}

ANSWER(mid::BRANNOC_SET_CURRENT_HERO) {
  Value& details = activityDetails(world, Activities::BrannocFestival);
  const int hero = request["table_id"].toInt();
  if (!isInTable(idsInText(details["partner_ids"]), hero)) throw Refusal{notPossible};
  details.set("current_hero", hero);
  return Value::record();
}

// -- The team

ANSWER(mid::BRANNOC_RANDOM_TEAM) {
  Value& details = activityDetails(world, Activities::BrannocFestival);
  if (!details["random_ids"].text().empty()) throw Refusal{notPossible};
  const int64_t free = details["free_change_times"].integer();
  if (free <= 0) pay(player, "crystal", fairMisc().brannocTeamChange);
  const std::vector<int> group = drawFairGroup(engine::dice());
  details.set("free_change_times", std::max<int64_t>(free - 1, 0))
      .set("random_ids", textOfIds(group))
      .set("cur_select", "");
  return {{"free_change_times", details["free_change_times"]},
          {"partner_ids", details["random_ids"]}};
}

// The player's choice: `partner_ids` is the new team, `cur_select` an unfinished one.
ANSWER(mid::BRANNOC_SET_TEAM) {
  Value& details = activityDetails(world, Activities::BrannocFestival);
  const std::vector<int> group = idsInText(details["random_ids"]);
  const bool isTeam = request.has("partner_ids");
  const std::vector<int> chosen = request[isTeam ? "partner_ids" : "cur_select"].integers();
  for (int hero : chosen) {
    if (!isInTable(group, hero) || std::ranges::count(chosen, hero) > 1) {
      throw Refusal{notPossible};
    }
  }
  if (isTeam ? chosen.size() != vyn::festivalTeamSize : chosen.size() > vyn::festivalTeamSize) {
    throw Refusal{notPossible};
  }
  if (!isTeam) {
    details.set("cur_select", textOfIds(chosen));
  } else {
    details.set("partner_ids", textOfIds(chosen)).set("cur_select", "").set("random_ids", "");
  }
  Value reply = Value::record();
  for (const char* field : {"partner_ids", "cur_select", "random_ids"}) {
    reply.set(field, details[field]);
  }
  return reply;
}

ANSWER(mid::BRANNOC_GIVE_UP_TEAM) {
  activityDetails(world, Activities::BrannocFestival).set("cur_select", "").set("random_ids", "");
  return Value::record();
}

// "given fair_road 15 5": the wagon stands at this stop, and can go on to this many more. -1: the
// fair has arrived.
PREPARATION(fair_road) {
  Value& details = playableDetails(world, Activities::BrannocFestival);
  moveTo(details, words[0].toInt());
  details.set("walk", words[1].toInt(5));
}

// "given fair_event 11": this event is next, at the first stop where it can be.
PREPARATION(fair_event) {
  Value& details = playableDetails(world, Activities::BrannocFestival);
  const int event = words[0].toInt();
  for (int stop : stops().ids()) {
    if (stops().eventId(stop) != events().eventId(event)) continue;
    moveTo(details, stop);
    details.set("event_id", event);
    return;
  }
}

}  // namespace server
