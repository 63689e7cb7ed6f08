// Blossom Kitchen and Harvest Kitchen, and the fights under the blossoms.

#include "base/tables/gift.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_fields.h"
#include "game/events/festivals/sakura/kitchen/kitchen_tables.h"
#include "game/events/festivals/sakura/week/campaign_table.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/fights.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::Activities, vyn::CampaignType, vyn::mid;
namespace tables = vyn::tables;

std::vector<Gift> drawBox(int box) {
  const std::vector<int> items = tables::dropbox->itemIDs(box);
  if (items.empty()) return {};
  const auto drawn =
      static_cast<size_t>(engine::dice().whole(0, static_cast<int>(items.size()) - 1));
  return {{items[drawn], tables::dropbox->itemNums(box)[drawn]}};
}

// -- Cooking

void cook(World& world, int activity, const vyn::CookTable& dishes, int dish, const char* used) {
  playableDetails(world, activity);
  if (dishes.material(dish).empty()) throw Refusal{notPossible};
  for (int item : dishes.material(dish)) takeItem(world.player, item, 1);
  Value& details = playableDetails(world, activity);
  Value known = vyn::fieldAt(details, used);
  if (isInTable(known.integers(), dish)) return;
  vyn::setField(details, used, known.add(dish));
}

ANSWER(mid::COMPOSE_SAKURA_ITEM) {
  const int dish = request["item_id"].toInt();
  cook(world, Activities::Sakura, *tables::activitySakura2Cook, dish, "used_items");
  return {{"awards", grant(player, {{dish, 1}})}};
}

// The village eats it at once, and somebody gives something back.
ANSWER(mid::SAKURA2018_COMPOSE_ITEM) {
  const int dish = request["item_id"].toInt();
  const vyn::ActivitySakura3CookTable& dishes = *tables::activitySakura3Cook;
  cook(world, Activities::Sakura2018, dishes, dish, "base_info.used_items");
  const vyn::ActivitySakura3DropsTable& drops = *tables::activitySakura3Drops;
  const std::vector<int>& givers = drops.ofType(drops.typeFor(dishes.material(dish).size()));
  const int giver = givers.empty() ? 0 : engine::dice().drawOne(givers);
  const Value awards = grant(player, drawBox(drops.dropbox(giver)));

  Value& details = playableDetails(world, Activities::Sakura2018);
  vyn::addToField(details, "base_info.satisfaction", dishes.satisfaction(dish));
  vyn::addToField(details, "base_info.thanks", dishes.satisfaction(dish));
  return {{"awards", awards},
          {"giver", giver},
          {"base_info", details["base_info"]},
          {"buy_times", details["buy_times"]}};
}

const Registered<ServedActivity> harvestKitchen{
    {.id = Activities::Sakura2018, .begin = [](const Value&, World&) -> Value {
       return {{"base_info", {{"used_items", Value::list()}, {"satisfaction", 0}, {"thanks", 0}}},
               {"buy_times", std::vector<int>(tables::activitySakura3Shop->ids().size())}};
     }}};

// -- Guests. A rival stays until the fight is over, whose stars decide the player's gift.

ANSWER(mid::OPEN_SAKURA_EVENT) {
  const Value details = playableDetails(world, Activities::Sakura);
  const int dish = request["item_id"].toInt();
  const std::vector<double>& rates = tables::activitySakura2Cook->caseRate(dish);
  if (rates.empty() || details["event_type"].toInt() != 0) throw Refusal{notPossible};
  takeItem(player, dish, 1);
  const int guest = static_cast<int>(engine::dice().weighted(rates)) + 1;
  if (tables::activitySakura2Case->isRival(guest)) {
    playableDetails(world, Activities::Sakura).set("event_type", guest);
    return {{"case_id", guest}, {"event_type", guest}, {"awards", Value::list()}};
  }
  return {{"case_id", guest},
          {"event_type", 0},
          {"awards", grantGift(player, tables::activitySakura2Case->gift(guest))}};
}

Value settleRival(const Value& request, Value& player, World& world) {
  constexpr int ofRivals = 2;
  if (request["award_id"].toInt() != ofRivals) throw Refusal{notPossible};
  const int star = claimedStar(request["sub_award_id"]);
  const BegunFight fight = endFight(player, CampaignType::SAKURA2_COMPETITOR, 0);
  Value reply = settleFight(player, fight, star);
  const std::vector<int> gifts = tables::misc->getValue("sakura_rival_gifts").integers();
  const Value awards = grantGift(player, vyn::nth(gifts, star + 1));
  detailsForGameEnd(world, Activities::Sakura).set("event_type", 0);
  return reply.set("event_type", 0).set("awards", awards);
}

const Registered<ServedActivity> blossomKitchen{
    {.id = Activities::Sakura,
     .begin = [](const Value&, World&) -> Value {
       return {{"used_items", Value::list()},
               {"event_type", 0},
               {"now_campaign_id", tables::activitySakura2Campaign->first()},
               {"passed_campaign_id", 0}};
     },
     .claim = settleRival,
     .claimsLate = true}};

// -- Fights

// The day's fight under the blossoms, for this player.
struct DaysFight {
  int stage, energy;
  std::vector<Gift> gifts;
};
DaysFight fightOfDay(const Value& player, const Value& details) {
  const vyn::ActivitySakuraCampaignTable& stages = *tables::activitySakuraCampaign;
  const int lev = player["lev"].toInt(), day = details["day_count"].toInt();
  return {stages.campaignId(lev, day), stages.energyCost(lev, day),
          giftsOf(stages.items(lev, day), stages.itemNums(lev, day))};
}

const Registered<ServedActivity> underTheBlossoms{
    {.id = Activities::SakuraCampaign,
     .begin = [](const Value&, World&) -> Value {
       return {{"won", 0}};
     },
     .newDay = [](Value& details, const Value&, World&) { details.set("won", 0); },
     .playOut =
         [](Value& details, Value& player) {
           refundTries(vyn::boughtBlossomFights, details, player, Activities::SakuraCampaign);
         }}};

ANSWER(mid::START_SAKURA_FIGHT) {
  const int type = request["campaign_type"].toInt(), stage = request["campaign_id"].toInt();
  Value kept;
  // The result of the day's fight doesn't name its stage.
  const int told = type == CampaignType::SAKURA_CAMPAIGN ? 0 : stage;
  if (type == CampaignType::SAKURA_CAMPAIGN) {
    const Value details = playableDetails(world, Activities::SakuraCampaign);
    const DaysFight today = fightOfDay(player, details);
    const int64_t free = vyn::freeBlossomFights(details);
    if (stage != today.stage || vyn::boughtBlossomFights.left(details, free) < 1)
      throw Refusal{notPossible};
    if (player["energy"].integer() < today.energy) throw Refusal{notEnough};
    Value gifts = Value::list();
    for (const Gift& gift : today.gifts) gifts.add(Value::list({gift.item, gift.count}));
    kept = {{"energy", today.energy}, {"gifts", gifts}, {"free", free}};
  } else {
    const Value details = playableDetails(world, Activities::Sakura);
    const bool isWar = type == CampaignType::SAKURA2_WAR;
    const bool isDue = isWar ? stage != 0 && details["now_campaign_id"].toInt() == stage
                             : type == CampaignType::SAKURA2_COMPETITOR && stage == 0 &&
                                   details["event_type"].toInt() != 0;
    if (!isDue) throw Refusal{notPossible};
  }
  beginFight(world, {type, told, request, {}, kept});
  return Value::record();
}

// A win under the blossoms uses up one of the fights of the day on which it began, and its energy.
Value settleDaysFight(const Value& request, Value& player, World& world) {
  const int star = claimedStar(request["star"]);
  const BegunFight fight = endFight(player, CampaignType::SAKURA_CAMPAIGN, 0);
  Value reply = settleFight(player, fight, star);
  if (star == 0) return reply;
  payForWin(player, fight.kept["energy"].integer());
  std::vector<Gift> gifts;
  for (const Value& gift : fight.kept["gifts"]) {
    gifts.push_back({gift[0].toInt(), gift[1].integer()});
  }
  Value& details = detailsForGameEnd(world, Activities::SakuraCampaign);
  useTries(vyn::boughtBlossomFights, details, player, fight.kept["free"].integer());
  if (dayOf(fight.time) == dayOf(world.now())) vyn::addToField(details, "won", 1);
  return reply.set("awards", grant(player, gifts));
}

Value settleWar(const Value& request, Value& player, World& world) {
  const int stage = request["campaign_id"].toInt(), star = claimedStar(request["star"]);
  const BegunFight fight = endFight(player, CampaignType::SAKURA2_WAR, stage);
  Value reply = settleFight(player, fight, star);
  const vyn::ActivitySakura2CampaignTable& stages = *tables::activitySakura2Campaign;
  Value& details = detailsForGameEnd(world, Activities::Sakura);
  const bool isNew = details["now_campaign_id"].toInt() == stage;
  if (star > 0 && isNew) {
    details.set("now_campaign_id", stages.nextCampaignId(stage)).set("passed_campaign_id", stage);
  }
  reply.set("now_campaign_id", details["now_campaign_id"])
      .set("passed_campaign_id", details["passed_campaign_id"]);
  return star > 0 && isNew ? reply.set("awards", grant(player, drawBox(stages.dropbox(stage))))
                           : reply;
}

ANSWER(mid::SAKURA_FIGHT_RESULT) {
  const bool isWar = request["campaign_type"].toInt() == CampaignType::SAKURA2_WAR;
  return isWar ? settleWar(request, player, world) : settleDaysFight(request, player, world);
}

// "given blossom_road 382108": the road's next fight.
PREPARATION(blossom_road) {
  playableDetails(world, Activities::Sakura).set("now_campaign_id", words[0].toInt());
}
// "given blossom_guest 7": this guest waits.
PREPARATION(blossom_guest) {
  playableDetails(world, Activities::Sakura).set("event_type", words[0].toInt());
}

}  // namespace
}  // namespace server
