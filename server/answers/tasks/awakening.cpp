#include "server/answers/tasks/awakening.h"

#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/tasks/missions/mission_table.h"
#include "names/AwakeTwiceStage.h"
#include "names/AwakeType.h"
#include "names/TaskType.h"
#include "names/mid.h"
#include "server/answers/items/awakening_item.h"
#include "server/answers/modes/stages.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "server/veteran.h"

// "awakenings" holds {mission, count, is_going} for each hero or pet that has begun, by table id.
namespace server {
using vyn::AwakeTwiceStage;
using vyn::AwakeType;
using vyn::mid;

namespace {

const vyn::MissionTable& awakeRows() { return *vyn::tables::mission; }

int awakeTypeOf(int mission) {
  if (awakeRows().isAwakeMission(mission)) return AwakeType::HERO;
  if (awakeRows().isAwakeTwiceMission(mission)) return AwakeType::HERO_TWICE;
  return awakeRows().isPetAwakeMission(mission) ? AwakeType::PET : 0;
}

std::string awakeningKey(int mission) {
  return std::to_string(awakeRows().beforeAwakenID(mission));
}

// The record of the hero or pet whom the mission awakens; empty when the player lacks it.
Value recordToAwaken(const Value& player, int mission) {
  for (const Value& unit : player[awakeRows().isPetAwakeMission(mission) ? "pets" : "heros"]) {
    if (unit["table_id"].toInt() == awakeRows().beforeAwakenID(mission)) return unit;
  }
  return {};
}

Ref<Unit> unitFrom(const Value& record) {
  return record.has("pet_id") ? Ref<Unit>(Pet::from(record)) : Hero::from(record);
}

bool isAwakeningItem(int64_t item) { return vyn::tables::item->isAwakenItem(item) == 1; }

bool wearsItsItem(const Value& record) {
  const std::vector<int> slots = unitFrom(record)->getEquipIDs();
  const auto slot = std::ranges::find_if(slots, isAwakeningItem);
  return slot != slots.end() && record["equips"][size_t(slot - slots.begin())].integer() > 0;
}

// Whether the mission's item is there already, in the bag or on its hero.
bool hasItsItem(const Value& player, const Value& progress) {
  const int mission = progress["mission"].toInt(), item = awakeRows().items(mission);
  if (item == 0) return false;
  const bool isWorn = awakeRows().isAwakeTwiceMission(mission)
                          ? recordToAwaken(player, mission)["wears_twice_item"].toInt() != 0
                          : wearsItsItem(recordToAwaken(player, mission));
  return isWorn ||
         (awakeRows().goal.deed(mission) != deed::gearWorn && itemCount(player, item) > 0);
}

bool isStageDone(const Value& player, const Value& progress) {
  return progress["is_going"].toInt() == 1 &&
         (progress["count"].toInt() >= awakeRows().task_num(progress["mission"].toInt()) ||
          hasItsItem(player, progress));
}

bool mayBegin(const Value& record, int mission) {
  if (!record) return false;
  const Ref<Unit> unit = unitFrom(record);
  if (awakeRows().isAwakeTwiceMission(mission)) return unit.as<Hero>()->canOpenAwakeTwiceMission();
  return unit->isInAwakingPeriod() && unit->getLevel() >= vyn::tables::misc->awakenOpenLev;
}

int missionUnderWay(const Value& player, int awakeType) {
  for (const auto& [unit, progress] : player["awakenings"].fields()) {
    const int mission = progress["mission"].toInt();
    if (progress["is_going"].toInt() == 1 && awakeTypeOf(mission) == awakeType) return mission;
  }
  return 0;
}

const Registered<AwakeningItem> wishedItem{{[](const Value& player) {
  return awakeRows().items(missionUnderWay(player, AwakeType::HERO));
}}};

void setTwiceStage(Value& player, int mission, int stage) {
  if (!awakeRows().isAwakeTwiceMission(mission)) return;
  const Ref<Hero> hero = loadHero(player, recordToAwaken(player, mission)["partner_id"]);
  hero->setAwakeTwiceStage(stage);
  saveGrowth(player, *hero);
  heroOf(player, hero->getHeroID()).set("twice_awake_stage", stage);
}

void beginStage(Value& player, int mission) {
  player.edit("awakenings")
      .set(awakeningKey(mission), {{"mission", mission}, {"count", 0}, {"is_going", 1}});
  setTwiceStage(player, mission, awakeRows().stage(mission));
}

bool countsForStage(int mission, const Deed& done) {
  if (awakeRows().goal.deed(mission) != done.name || done.name == deed::gearWorn) return false;
  if (done.name == deed::awakeningTrial && done.id != mission) return false;
  const int64_t stage = done.name == deed::awakeningTrial ? done.kind : done.id;
  return awakeRows().goto_type(mission) == 0 || isInTable(awakeRows().goIDs(mission), stage);
}

void countForAwakenings(Value& player, const Deed& done) {
  const Value all = player["awakenings"];
  for (const auto& [unit, progress] : all.fields()) {
    if (progress["is_going"].toInt() != 1) continue;
    const int mission = progress["mission"].toInt();
    if (countsForStage(mission, done)) {
      const int64_t count = progress["count"].integer() + done.count;
      player.edit("awakenings").edit(unit).set("count", count);
    }
  }
}
const Registered<DeedListener> awakeningDeeds{{countForAwakenings}};

void countTrials(const BegunFight& fight, const Value& request, Value& player, Value&) {
  for (const char* field : {"awake_mission", "pet_awaken_mission"}) {
    const int64_t mission = request[field].integer();
    if (mission) countDeed(player, {deed::awakeningTrial, fight.stage, mission});
  }
}
const Registered<AfterStageWin> trialsOnStages{{countTrials}};

// Grants the item that a search has found. A second awakening's item is worn by its hero instead.
Value handOverItem(Value& player, const Value& progress) {
  const int mission = progress["mission"].toInt(), item = awakeRows().items(mission);
  const bool isOwed = item != 0 && !awakeRows().isAwakeTwiceMission(mission);
  return isOwed && !hasItsItem(player, progress) ? grant(player, {{item, 1}}) : Value::list();
}

}  // namespace

Value awakeningMissions(const Value& player) {
  Value list = Value::list();
  auto add = [&](int mission, const Value& progress) {
    list.add({{"table_id", mission},
              {"awake_type", awakeTypeOf(mission)},
              {"count", std::min(progress["count"].toInt(), awakeRows().task_num(mission))},
              {"is_going", progress["is_going"].toInt()},
              {"is_complete", int{isStageDone(player, progress)}},
              {"is_reward", 0}});
  };
  for (const auto& [unit, progress] : player["awakenings"].fields()) {
    const int mission = progress["mission"].toInt();
    if (recordToAwaken(player, mission)) add(mission, progress);
  }
  // A hero is asked on its own screen, a pet only in the list.
  for (const Value& pet : player["pets"]) {
    const int first = awakeRows().getMissionIDByTableIDAndStage(pet["table_id"].toInt(), 1);
    if (first && !player["awakenings"].has(awakeningKey(first)) && mayBegin(pet, first))
      add(first, {});
  }
  return list;
}

Value finishAwakeningStage(Value& player, int mission) {
  const Value progress = player["awakenings"][awakeningKey(mission)];
  const Value toAwaken = recordToAwaken(player, mission);
  if (!toAwaken || progress["mission"].toInt() != mission || !isStageDone(player, progress)) {
    throw Refusal{notPossible};
  }
  Value reply{{"awards", handOverItem(player, progress)}};
  countDeed(player, {deed::missionClaimed, vyn::TaskType::AWAKE, mission});
  const int next = awakeRows().sufMissionID(mission);
  if (next) {
    beginStage(player, next);
  } else {
    player.edit("awakenings").remove(awakeningKey(mission));
  }
  if (awakeRows().isAwakeTwiceMission(mission)) {
    const int stage = next ? awakeRows().stage(next) : int{AwakeTwiceStage::COMPLETE};
    setTwiceStage(player, mission, stage);
    return reply.set("twice_awake_stage_", {{"table_id", toAwaken["table_id"]}, {"stage", stage}});
  }
  if (next) return reply;

  const bool isPet = awakeRows().isPetAwakeMission(mission);
  Value& record =
      isPet ? petOf(player, toAwaken["pet_id"]) : heroOf(player, toAwaken["partner_id"]);
  const Value awakened = record.set("table_id", awakeRows().afterAwakenID(mission));
  countDeed(player, {.name = deed::heroAwakened, .id = awakeRows().afterAwakenID(mission)});
  return reply.set(isPet ? "pet" : "partner", awakened);
}

void dropAwakening(Value& player, int tableID) {
  const std::string key = std::to_string(tableID);
  if (player["awakenings"].has(key)) player.edit("awakenings").remove(key);
}

ANSWER(mid::AWAKE_MISSION_LIST) { return {{"mission_list", awakeningMissions(player)}}; }

// Whichever stage is requested, a first awakening continues where it was given up, and a second one
// starts over.
ANSWER(mid::TASK_AWAKE_OPEN) {
  const int asked = request["mission_id"].toInt(), type = awakeTypeOf(asked);
  if (type == 0 || type != request["awake_type"].toInt() || missionUnderWay(player, type) ||
      !mayBegin(recordToAwaken(player, asked), asked)) {
    throw Refusal{notPossible};
  }
  const int first = awakeRows().getMissionIDByTableIDAndStage(awakeRows().beforeAwakenID(asked), 1);
  const int mission = player["awakenings"][awakeningKey(asked)]["mission"].toInt(first);
  beginStage(player, type == AwakeType::HERO_TWICE ? first : mission);
  return Value::record();
}

ANSWER(mid::TASK_AWAKE_GIVE_UP) {
  const int mission = request["mission_id"].toInt();
  if (mission == 0 || missionUnderWay(player, request["awake_type"].toInt()) != mission) {
    throw Refusal{notPossible};
  }
  player.edit("awakenings").set(awakeningKey(mission), {{"mission", mission}, {"is_going", 0}});
  for (int item : awakeRows().getGiveUpDelItems(mission)) {
    if (itemCount(player, item) > 0) takeItem(player, item, itemCount(player, item));
  }
  setTwiceStage(player, mission, AwakeTwiceStage::UNSTART);
  return Value::record();
}

// "given awakening 50063 1": that stage is under way, with this progress.
PREPARATION(awakening) {
  const int mission = words[0].toInt();
  beginStage(player, mission);
  player.edit("awakenings").edit(awakeningKey(mission)).set("count", words[1].toInt());
}

}  // namespace server
