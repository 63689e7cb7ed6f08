#include "game/events/specials/ferrow/small_house.h"

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/heroes/detail/skills/skill_notes.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/activities/ranked.h"
#include "server/belongings.h"
#include "server/fights.h"
#include "server/veteran.h"

// The keeper's small house: the Lamp Eater, the notebook and the sea chests.
namespace server {
namespace {

using namespace vyn::ferrow;
using vyn::Activities, vyn::CampaignType, vyn::FerrowBoxType, vyn::mid, vyn::tables::ferrowNote,
    vyn::tables::misc;

const Value dayOfNotes{{"left", notesADay}, {"turns", turnsADay}};

const Registered<ServedActivity> smallHouse{
    {.id = Activities::FerrowFestival,
     .begin = [](const Value&, World&) -> Value {
       return {{"boss_info", {{"damage", 0}, {"free", 1}}},
               {"note_info", dayOfNotes},
               {"summon_info", {{"white", FerrowBoxType::WHITE}}}};
     },
     .newDay =
         [](Value& details, const Value&, World&) {
           details.edit("boss_info").set("free", 1);
           details.edit("note_info").set("left", notesADay).set("turns", turnsADay);
         }}};

// It stands behind the lighthouse.
Value& houseIn(Value& details) {
  if (details["base_info"]["is_passed"].toInt() == 0) throw Refusal{notPossible};
  return details;
}
Value& houseOf(World& world) { return houseIn(playableDetails(world, Activities::FerrowFestival)); }
Value& foughtHouse(World& world) {
  return houseIn(detailsForFightResult(world, Activities::FerrowFestival));
}

Value grantAll(Value& player, const std::vector<int>& gifts) {
  Value awards = Value::list();
  for (int gift : gifts) {
    for (const Value& award : grantGift(player, gift)) awards.add(award);
  }
  return awards;
}

// -- The Lamp Eater

// A fight does about 120,000 damage, and a player who comes every day has twenty of them.
Standings keepers(const Value& player, int64_t now = atEndOfRound) {
  return inRound(Activities::FerrowFestival, player, now,
                 {.best = 8'000'000,
                  .middle = 2'000'000,
                  .highestLevel = 100,
                  .lowestLevel = 40,
                  .field = "damage"});
}

void payRank(const Value& details, Value& player) {
  const int64_t damage = details["boss_info"]["damage"].integer();
  const int rank = keepers(player).rank(damage);
  mailRankGift(player, "The Lamp Eater has moved on", *vyn::tables::ferrowBossRank, rank);
}

void tellRank(Value& details, const Value& player, World& world) {
  Value& info = details.edit("boss_info");
  info.set("rank", keepers(player, world.now()).rank(info["damage"].integer()));
}
const Registered<ServedActivity> lampEater{
    {.id = Activities::FerrowFestival, .tell = tellRank, .end = payRank}};

Value bossInfo(World& world) {
  return activityRecord(world, Activities::FerrowFestival)["details"]["boss_info"];
}

}  // namespace

ANSWER(mid::FERROW_GET_BOSS_INFO) {
  houseOf(world);
  return bossInfo(world);
}

// The free fight of the day, or one for a coil of rope; `use_item` says which.
ANSWER(mid::FERROW_FIGHT_BOSS) {
  foughtHouse(world);
  const int64_t told = request["damage"].integer();
  if (told < 0) throw Refusal{implausibleResult};
  const BegunFight fight = fightFromResult(player, {CampaignType::FERROW_BOSS, 0, request});
  const int free = foughtHouse(world)["boss_info"]["free"].toInt();
  if (request["use_item"].toInt() == 1) {
    takeItem(player, misc->ferrowTeleportItem, 1);
  } else if (free > 0) {
    foughtHouse(world).edit("boss_info").set("free", free - 1);
  } else {
    throw Refusal{notEnough};
  }
  settleFight(player, fight, 1);

  const int64_t before = foughtHouse(world)["boss_info"]["damage"].integer();
  const int64_t total =
      before + std::min(told, static_cast<int64_t>(misc->ferrowTeleportMaxDamage));
  foughtHouse(world).edit("boss_info").set("damage", total);
  std::vector<int> gifts;
  for (int mark : vyn::tables::ferrowBossDamage->ids()) {
    const int damage = vyn::tables::ferrowBossDamage->damage(mark);
    if (damage > before && damage <= total)
      gifts.push_back(vyn::tables::ferrowBossDamage->gift(mark));
  }
  return {{"awards", grantAll(player, gifts)}, {"boss_info", bossInfo(world)}};
}

ANSWER(mid::FERROW_GET_RANK_LIST) {
  const int64_t own = houseOf(world)["boss_info"]["damage"].integer();
  const Standings ranking = keepers(player, world.now());
  return {{"rank_list", ranking.list(player, own)}, {"rank", ranking.rank(own)}};
}

// -- The notebook

ANSWER(mid::FERROW_GET_NOTE_INFO) { return houseOf(world)["note_info"]; }

// Three other notes, first of those that aren't written yet. Only a player who leaves some
// lying uses a turn.
ANSWER(mid::FERROW_RAMDOM_TASK) {
  const Value notes = houseOf(world)["note_info"];
  const int turns = notes["turns"].toInt() - (notes["tasks"].empty() ? 0 : 1);
  if (notes["cur_select"].toInt() != 0 || notes["left"].toInt() < 1) throw Refusal{notPossible};
  if (turns < 0) throw Refusal{notEnough};
  std::vector<int> open, written;
  for (int note : ferrowNote->ids()) {
    (notes["written"].has(std::to_string(note)) ? written : open).push_back(note);
  }
  std::vector<int> tasks = engine::dice().draw(open, notesOnTable);
  for (int note : engine::dice().draw(written, notesOnTable - tasks.size())) tasks.push_back(note);
  houseOf(world).edit("note_info").set("tasks", tasks).set("turns", turns);
  return houseOf(world)["note_info"];
}

ANSWER(mid::FERROW_SELECT_TASK) {
  Value& notes = houseOf(world).edit("note_info");
  const int chosen = request["cur_select"].toInt();
  if (!isInTable(notes["tasks"].integers(), chosen) || notes["cur_select"].toInt() != 0) {
    throw Refusal{notPossible};
  }
  return notes.set("cur_select", chosen);
}

// A lost fight can be tried again, also tomorrow.
ANSWER(mid::FERROW_COMPLETE_TASK) {
  const int note = foughtHouse(world)["note_info"]["cur_select"].toInt();
  if (note == 0) throw Refusal{notPossible};
  const int max = vyn::nth(vyn::tables::ferrowNoteMission->req(ferrowNote->type(note)), 1);
  const BegunFight fight = fightFromResult(
      player, {CampaignType::FERROW_NOTE, note, request, {.max = static_cast<size_t>(max)}});
  const bool isWon = request["is_win"].toInt() == 1;
  settleFight(player, fight, isWon ? 1 : 0);
  Value awards = Value::list();
  if (isWon) {
    Value& notes = foughtHouse(world).edit("note_info");
    notes.set("cur_select", 0).set("tasks", Value::list());
    notes.set("left", std::max(notes["left"].toInt() - 1, 0));
    notes.edit("written").set(std::to_string(note), 1);
    awards = grantAll(player, ferrowNote->gift(note));
  }
  return {{"awards", awards}, {"note_info", foughtHouse(world)["note_info"]}};
}

// -- The shelf

ANSWER(mid::FERROW_EXCHANGE_SKILL_BOOK) {
  houseIn(activityDetails(world, Activities::FerrowFestival));
  const int notes = request["id"].toInt();
  if (!vyn::tables::skillNotes->has(notes)) throw Refusal{notPossible};
  claimStep(world, Activities::FerrowFestival, notes);
  return detailsNow(world, Activities::FerrowFestival, {"base_info"});
}

// -- The sea chests

ANSWER(mid::FERROW_CHANGE_SUMMON_TYPE) {
  const int chest = request["summon_type"].toInt();
  if (chest != FerrowBoxType::WHITE && chest != FerrowBoxType::WHITE2) throw Refusal{notPossible};
  houseOf(world).edit("summon_info").set("white", chest);
  return Value::record();
}

// Once, or ten times.
ANSWER(mid::FERROW_SUMMOM) {
  const int chest = request["summon_type"].toInt(), index = request["summon_index"].toInt();
  const int white = houseOf(world)["summon_info"]["white"].toInt();
  if ((chest != FerrowBoxType::BLACK && chest != white) || (index != 1 && index != 2)) {
    throw Refusal{notPossible};
  }
  const int count = index == 1 ? 1 : 10;
  takeItem(player, keyOf(chest), count);
  Value kept = Value::record(), awards = Value::list();
  for (int row : prizesOf(chest).draw(kept, count)) {
    for (int item : vyn::tables::ferrowBox->itemID(chest, row)) {
      awards.add(grantReward(player, {item, vyn::tables::ferrowBox->itemNum(chest, row)}));
    }
  }
  return {{"awards", awards}};
}

// "given ferrow_notes 1 5 9": these notes lie open.
PREPARATION(ferrow_notes) {
  playableDetails(world, Activities::FerrowFestival)
      .edit("note_info")
      .set("tasks", words.integers());
}

}  // namespace server
