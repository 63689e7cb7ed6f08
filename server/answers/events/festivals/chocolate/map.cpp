#include "base/tables/misc.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/map_fights.h"
#include "server/answers/modes/stages.h"
#include "server/mail.h"
#include "server/veteran.h"

// The map of the Cocoa Feast. The details keep it as `map`, with the stages as the client knows
// them, and count the items that unlock the hard ones.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::CampaignType;

const vyn::ChocolateCampaignTable& stageTable() { return *vyn::tables::chocolateCampaignTable; }
const vyn::ChocolateStarBonusTable& bonusTable() { return *vyn::tables::chocolateStarBonusTable; }
std::vector<Gift> bonusOf(int bonus) {
  return giftsOf(bonusTable().awardIDs(bonus), bonusTable().awardNums(bonus));
}

MapStages stages() {
  return {stageTable(), CampaignType::CHOCOLATE,
          vyn::tables::misc->activityChocolateCampaignSweepItem, "activity_chocolate_campaign_skin",
          "activity_chocolate_campaign_skin_add"};
}

// A round begins with the start points.
Value& mapIn(Value& details) {
  Value& map = details.edit("map");
  if (!map.has("campaign_list")) {
    map.set("first_enter", 1).set("campaign_list", vyn::stageMap::initialStages(stageTable()));
    Value flags = Value::list();
    for (size_t i = 0; i < bonusTable().size(); ++i) flags.add(0);
    map.set("star_award", flags);
  }
  return map;
}

Value& playedMap(World& world) { return mapIn(playableDetails(world, Activities::CHOCOLATE)); }
Value& foughtMap(World& world) {
  return mapIn(detailsForFightResult(world, Activities::CHOCOLATE));
}

Value itemChanges(const Value& map) {
  Value changes = Value::record();
  for (int stage : stageTable().ids()) {
    const std::string key = stageTable().itemKey(stage);
    if (!map["items"].has(key)) continue;
    const int64_t count = map["items"][key].integer();
    changes.set(key, key.starts_with('-') ? -count : count);
  }
  return {{std::to_string(Activities::CHOCOLATE), changes}};
}

Value& openStage(Value& map, int stage) {
  Value& record = map.edit("campaign_list").edit(std::to_string(stage));
  if (record.empty() || record["is_open"].toInt() != 1) throw Refusal{notPossible};
  return record;
}

Value sweepFeast(Value& player, World& world, int stage, int times) {
  if (openStage(playedMap(world), stage)["star"].toInt() < 3) throw Refusal{notPossible};
  return stages().sweep(player, stage, times);
}
const Registered<SweepKind> sweeps{{CampaignType::CHOCOLATE, sweepFeast}};

// Players who never opened the chest are still paid for the stars that they won.
void payStars(const Value& details, Value& player) {
  const Value& map = details["map"];
  const int64_t stars = vyn::stageMap::stars(stageTable(), map["campaign_list"]);
  Mail letter{.title = "Stars of the Cocoa Feast",
              .content = "You earned these on its map, but never picked them up."};
  for (int bonus : bonusTable().ids()) {
    if (bonusTable().isDue(bonus, stars, map["star_award"])) letter.add(bonusOf(bonus));
  }
  sendMailUnlessEmpty(player, letter);
}

Value starsOf(const Value& map) {
  return {{"total_star", vyn::stageMap::stars(stageTable(), map["campaign_list"])},
          {"star_award", map["star_award"]}};
}

// The stages are sent when the map is entered.
const Registered<ServedActivity> feastMap{
    {.id = Activities::CHOCOLATE,
     .tell = [](Value& details, const Value&,
                World&) { details.set("map", starsOf(details["map"])); },
     .end = payStars}};

const SyncedField changedItems{
    "act_item_change_", [](const Value& known, const Value& player) {
      const Value& map = keptRound(player, Activities::CHOCOLATE)["details"]["map"];
      const Value& before = keptRound(known, Activities::CHOCOLATE)["details"]["map"];
      return map["items"] != before["items"] ? itemChanges(map) : Value();
    }};

}  // namespace

ANSWER(mid::CHOCOLATE_MAP_INFO) {
  const Value& map = mapIn(activityDetails(world, Activities::CHOCOLATE));
  return {{"base_info", starsOf(map).set("first_enter", map["first_enter"])},
          {"campaign_list", map["campaign_list"]},
          {"act_item_change_", itemChanges(map)}};
}

ANSWER(mid::CHOCOLATE_ENTER_MAP) {
  playedMap(world).set("first_enter", 0);
  return {};
}

ANSWER(mid::CHOCOLATE_UNLOCK_CAMPAIGN) {
  Value& map = playedMap(world);
  const int stage = request["campaign_id"].toInt();
  const int64_t count = map["items"][stageTable().itemKey(stage)].integer();
  Value& record = map.edit("campaign_list").edit(std::to_string(stage));
  if (record.empty() || !vyn::stageMap::canUnlock(stageTable(), stage, count)) {
    throw Refusal{notPossible};
  }
  record.set("is_open", 1);
  return {};
}

ANSWER(mid::CHOCOLATE_FIGHT_RESULT) {
  const int stage = request["campaign_id"].toInt(), star = request["star"].toInt();
  const bool isFirstWin = openStage(foughtMap(world), stage)["star"].toInt() == 0;
  const Value reply = stages().fight(player, request, isFirstWin);
  vyn::stageMap::recordResult(stageTable(), foughtMap(world).edit("campaign_list"), stage, star);
  return reply;
}

ANSWER(mid::CHOCOLATE_STAR_AWARD) {
  Value& map = mapIn(activityDetails(world, Activities::CHOCOLATE));
  const int bonus = request["award_id"].toInt();
  const int64_t stars = vyn::stageMap::stars(stageTable(), map["campaign_list"]);
  if (!bonusTable().isDue(bonus, stars, map["star_award"])) {
    throw Refusal{notPossible};
  }
  map.edit("star_award").edit(static_cast<size_t>(bonus - 1)) = 1;
  Value awards = Value::list();
  for (const Gift& gift : bonusOf(bonus)) awards.add(grantReward(player, gift));
  return {{"awards", awards}};
}

// "given cocoa_isles 5": this many isles were freed, and won with three stars.
PREPARATION(cocoa_isles) {
  Value& isles = playedMap(world).set("first_enter", 0).edit("campaign_list");
  for (int left = words[0].toInt(); int stage : stageTable().ids()) {
    if (stageTable().campaignType(stage) != vyn::ActivityCampaignType::STORY || left-- <= 0) break;
    vyn::stageMap::recordResult(stageTable(), isles, stage, 3);
    vyn::stageMap::recordResult(stageTable(), isles, stageTable().itemCampaignId(stage), 3);
  }
}

}  // namespace server
