#include "base/tables/function_open.h"
#include "base/tables/hero_ids.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/tasks/missions/mission_ids.h"
#include "game/tasks/missions/mission_rewards.h"
#include "game/tasks/missions/mission_table.h"
#include "names/FunctionID.h"
#include "names/TaskType.h"
#include "names/mid.h"
#include "server/answers/tasks/awakening.h"
#include "server/answers/tasks/growth_left.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/mail.h"
#include "server/red_marks.h"
#include "server/veteran.h"

// "daily_missions" and "missions" hold {count, is_reward} by mission, and the `goal` or
// `inscript_id` that was drawn for the day. Actions also count before a mission is offered.
namespace server {
using vyn::mid;
using vyn::TaskType;

DAILY_RESET("daily_missions") { return Value::record(); }
DAILY_RESET("day_activity") { return {{"points", 0}}; }
WEEKLY_RESET("week_activity") { return {{"points", 0}}; }

namespace {

constexpr int listedTypes[] = {TaskType::DAILY, TaskType::GROW, TaskType::STORY, TaskType::PARTNER,
                               TaskType::AWAKE};

const vyn::MissionTable& missionRows() { return *vyn::tables::mission; }

const char* ledgerOf(int id) {
  return missionRows().type(id) == TaskType::DAILY ? "daily_missions" : "missions";
}
const Value& entryOf(const Value& player, int id) {
  return player[ledgerOf(id)][std::to_string(id)];
}
Value& editEntry(Value& player, int id) {
  return player.edit(ledgerOf(id)).edit(std::to_string(id));
}
bool isClaimed(const Value& player, int id) { return entryOf(player, id).has("is_reward"); }

// The row that says what has to be done.
int goalOf(const Value& player, int id) { return entryOf(player, id)["goal"].toInt(id); }
int targetOf(const Value& player, int id) { return missionRows().task_num(goalOf(player, id)); }

bool isAtTopLevel(const Value& player) {
  return player["lev"].toInt() >= player["max_lev"].toInt();
}

// 0 for a hero who hasn't joined.
int levelOfHero(const Value& player, int tableID) {
  for (const Value& hero : player["heros"]) {
    if (vyn::getOriginHeroId(hero["table_id"].toInt()) == tableID) return hero["lev"].toInt(1);
  }
  return 0;
}

// Some missions check the current state instead of counting actions.
int64_t progressOf(const Value& player, int id) {
  const std::string& goal = missionRows().goal.deed(id);
  if (goal == "lev" || goal == "vip" || vyn::MissionIDs::isCard(id)) return player[goal].integer();
  if (goal == "heroes") return std::ssize(player["heros"]);
  if (goal == "hero_level") return levelOfHero(player, missionRows().neededHero(id));
  if (goal == "stage_won") {
    return player["stage_stars"][std::to_string(missionRows().goal.id(id))].toInt() > 0;
  }
  return entryOf(player, id)["count"].integer();
}

bool isFulfilled(const Value& player, int id) {
  if (vyn::MissionIDs::isMeal(id)) return isInTable(player["meals_served"].items(), Value(id));
  return progressOf(player, id) >= targetOf(player, id);
}

bool hasFunctionOf(const Value& player, int id) {
  const int function = missionRows().neededFunction(id);
  return !function ||
         vyn::tables::functionOpen->is_open(function, player["lev"].toInt(),
                                            player["stage"].toInt(), player["vip"].toInt());
}

// On a day on which it can't be done it gives way to another one.
bool givesWay(const Value& player, int id) { return entryOf(player, id).has("gives_way"); }

bool isOffered(const Value& player, int id) {
  const int before = missionRows().neededMission(id), hero = missionRows().neededHero(id);
  const int other = missionRows().insteadOf(id);
  if (givesWay(player, id) || (other && !givesWay(player, other))) return false;
  if (isClaimed(player, id) && !vyn::MissionIDs::isCard(id)) return false;
  if (id == vyn::MissionIDs::DAILY::GET_SWEEP_CARD) {
    return vyn::missionItemCount(id, player["vip"].toInt()) > 0;
  }
  return (!before || isClaimed(player, before)) && (!hero || levelOfHero(player, hero) > 0) &&
         hasFunctionOf(player, id);
}

Value missionsOfType(const Value& player, int type) {
  if (type == TaskType::AWAKE) return awakeningMissions(player);
  Value list = Value::list();
  for (int id : missionRows().ids()) {
    if (missionRows().type(id) != type || !isOffered(player, id)) continue;
    const bool isTaken = isClaimed(player, id);
    Value mission{{"table_id", id},
                  {"count", std::min<int64_t>(progressOf(player, id), targetOf(player, id))},
                  {"is_complete", int{!isTaken && isFulfilled(player, id)}},
                  {"is_reward", int{isTaken}}};
    for (const char* drawn : {"goal", "inscript_id"}) {
      if (const Value& value = entryOf(player, id)[drawn]) mission.set(drawn, value);
    }
    list.add(mission);
  }
  return list;
}

std::string heroKeyOf(const Value& mission) {
  return std::to_string(missionRows().neededHero(mission["table_id"].toInt()));
}

void serveMeals(Value& player, int64_t now) {
  const int64_t second = now - startOfDay(dayOf(now));
  Value served = Value::list();
  for (int id : missionRows().ids()) {
    if (!vyn::MissionIDs::isMeal(id)) continue;
    const std::vector<int>& times = missionRows().task_times(id);
    if (second > times.at(0) && (times.size() < 2 || second < times[1])) served.add(id);
  }
  if (player["meals_served"] != served) player.set("meals_served", served);
}
const AsTimePasses meals{serveMeals};

std::vector<int> goalsFor(const Value& player, int id) {
  std::vector<int> goals;
  for (int goal : missionRows().ids()) {
    if (missionRows().drawnFor(goal) == id && hasFunctionOf(player, goal)) goals.push_back(goal);
  }
  return goals;
}

std::vector<int> inscriptionsFor(int id) {
  const vyn::InscriptionTable& table = *vyn::tables::inscription;
  std::vector<int> items;
  for (int row : table.getItemIDsBaseOnLevel(missionRows().inscriptionLevel(id))) {
    std::ranges::copy(table.itemID(row), std::back_inserter(items));
  }
  return items;
}

// The day alone decides, so going back to an older save draws nothing better.
void drawForTheDay(Value& player, int64_t now) {
  using Daily = vyn::MissionIDs::DAILY;
  if (entryOf(player, Daily::RANDOM_TASK).has("goal")) return;
  engine::Dice lots;
  lots.setSeed(static_cast<uint64_t>(dayOf(now)));
  auto oneOf = [&lots](const std::vector<int>& choices) {
    return vyn::nth(lots.draw(choices, 1), 1);
  };
  for (int id : {Daily::INSCRIPTION_FIRST, Daily::INSCRIPTION_FINAL}) {
    editEntry(player, id).set("inscript_id", oneOf(inscriptionsFor(id)));
  }
  const int goal = oneOf(goalsFor(player, Daily::RANDOM_TASK));
  editEntry(player, Daily::RANDOM_TASK).set("goal", goal);
  for (int id : missionRows().ids()) {
    const int other = missionRows().insteadOf(id);
    if (other != 0 && hasFunctionOf(player, other) &&
        !isLeftToDo(player, missionRows().goal.deed(other), missionRows().task_num(other))) {
      editEntry(player, other).set("gives_way", 1);
    }
  }
}
const AsTimePasses dailyDraw{drawForTheDay};

void countForMissions(Value& player, const Deed& done) {
  for (int id : missionRows().ids()) {
    if (missionRows().type(id) == 0 || !missionRows().goal.counts(goalOf(player, id), done))
      continue;
    const int64_t count = entryOf(player, id)["count"].integer();
    if (count < targetOf(player, id)) editEntry(player, id).set("count", count + done.count);
  }
}
const Registered<DeedListener> missionDeeds{{countForMissions}};

template <int type>
Value changedMissions(const Value& known, const Value& player) {
  const Value before = missionsOfType(known, type);
  Value changed;
  for (const Value& mission : missionsOfType(player, type)) {
    if (isInTable(before.items(), mission)) continue;
    changed.add(type == TaskType::PARTNER ? Value{{heroKeyOf(mission), mission}} : mission);
  }
  return changed;
}
const SyncedField missionProgress[] = {{"daily_mission_", changedMissions<TaskType::DAILY>},
                                       {"mainline_mission_", changedMissions<TaskType::GROW>},
                                       {"story_mission_", changedMissions<TaskType::STORY>},
                                       {"partner_mission_", changedMissions<TaskType::PARTNER>},
                                       {"awake_mission_", changedMissions<TaskType::AWAKE>}};

std::vector<vyn::Reward> rewardsOf(const Value& player, int id) {
  return vyn::rewardsOfMission(vyn::MissionIDs::payingRow(id), isAtTopLevel(player),
                               player["vip"].toInt());
}

// A card was paid for, so the days on which nobody claimed count as well.
void mailFromCards(Value& player, int64_t passed) {
  for (int id : missionRows().ids()) {
    if (!vyn::MissionIDs::isCard(id)) continue;
    const int64_t days = std::min(passed, progressOf(player, id)) - (isClaimed(player, id) ? 1 : 0);
    if (days < 1) continue;
    Mail letter{.title = missionRows().name(id),
                .content = "Rewards you hadn't claimed. Days: " + std::to_string(days)};
    for (const vyn::Reward& reward : rewardsOf(player, id)) {
      letter.add({reward.id, reward.count * days});
    }
    sendMailUnlessEmpty(player, letter);
  }
}
const Registered<AtNewDay> unclaimedCards{
    {[](Value& player, World&, int64_t passed) { mailFromCards(player, passed); }}};

// -- Activity points

struct ActivitySteps {
  const char* field;
  int before, count;  // of the steps in the table

  static ActivitySteps ofDay() {
    return {"day_activity", 0, vyn::tables::missionReward->dailySteps()};
  }
  static ActivitySteps ofWeek() {
    return {"week_activity", vyn::MissionRewardTable::lastDailyStep,
            vyn::tables::missionReward->weeklySteps()};
  }

  bool isTaken(const Value& player, int index) const {
    return player[field].has(std::to_string(index));
  }
  bool isDue(const Value& player, int index) const {
    return index >= 1 && index <= count && !isTaken(player, index) &&
           player[field]["points"].toInt() >= vyn::tables::missionReward->medal(before + index);
  }
  bool hasDue(const Value& player) const {
    for (int index = 1; index <= count; ++index) {
      if (isDue(player, index)) return true;
    }
    return false;
  }
  Value flags(const Value& player) const {
    Value taken = Value::list();
    for (int index = 1; index <= count; ++index) taken.add(int{isTaken(player, index)});
    return taken;
  }
  Value claim(Value& player, int index) const {
    if (!isDue(player, index)) throw Refusal{notPossible};
    player.edit(field).set(std::to_string(index), 1);
    const vyn::MissionRewardTable& steps = *vyn::tables::missionReward;
    const int gift =
        isAtTopLevel(player) ? steps.gift2(before + index) : steps.gift(before + index);
    return {{"awards", grantGift(player, gift)}};
  }
};

// Each TaskType in which a reward waits.
std::vector<int> typesWithRewards(const Value& player) {
  auto isDone = [](const Value& mission) { return mission["is_complete"].toInt() == 1; };
  const bool hasChest =
      ActivitySteps::ofDay().hasDue(player) || ActivitySteps::ofWeek().hasDue(player);
  std::vector<int> types;
  for (int type : listedTypes) {
    if ((type == TaskType::DAILY && hasChest) ||
        std::ranges::any_of(missionsOfType(player, type).items(), isDone)) {
      types.push_back(type);
    }
  }
  return types;
}
const Registered<RedMarks> missionMarks{{vyn::FunctionID::MISSION, typesWithRewards}};

}  // namespace

ANSWER(mid::TASK_LOAD_BY_TYPE) {
  const int type = request["mission_type"].toInt();
  if (!isInTable(listedTypes, type)) throw Refusal{notPossible};
  Value list = missionsOfType(player, type);
  if (type == TaskType::PARTNER) {
    Value byHero = Value::record();
    for (const Value& mission : list) byHero.edit(heroKeyOf(mission)).add(mission);
    list = byHero;
  }
  const Value points{{"day_huoyue", player["day_activity"]["points"]},
                     {"day_award", ActivitySteps::ofDay().flags(player)},
                     {"week_huoyue", player["week_activity"]["points"]},
                     {"week_award", ActivitySteps::ofWeek().flags(player)}};
  const int64_t left = startOfDay(dayOf(world.now()) + 1) - world.now();
  return {{"mission_list", list},
          {"extra_info", {{"daily_left_time", left}, {"huoyue_info", points}}}};
}

ANSWER(mid::TAKE_MISSION_AWARD) {
  const int id = request["table_id"].toInt(), type = missionRows().type(id);
  if (missionRows().stage(id) > 0) return finishAwakeningStage(player, id);
  const bool isTooFull = vyn::MissionIDs::bringsEnergy(id) &&
                         player["energy"].integer() > vyn::tables::misc->energyMaxLimit;
  if (type == 0 || isTooFull || isClaimed(player, id) || !isOffered(player, id) ||
      !isFulfilled(player, id)) {
    throw Refusal{notPossible};
  }
  editEntry(player, id).set("is_reward", 1);
  Value awards = Value::list();
  for (const vyn::Reward& reward : rewardsOf(player, id)) {
    awards.add(grantReward(player, {reward.id, reward.count}));
  }
  if (const int inscription = entryOf(player, id)["inscript_id"].toInt()) {
    awards.add(grantReward(player, {inscription, 1}));
  }
  gainVipExp(player, missionRows().vipExp(id));
  if (const int points = missionRows().medal(id)) {
    for (const char* field : {"day_activity", "week_activity"}) {
      earn(player.edit(field), "points", points);
    }
    awards.add({{"mission_huoyue", points}});
  }
  countDeed(player, {deed::missionClaimed, type, id});
  return {{"awards", awards}};
}

ANSWER(mid::GET_DAY_HUOYUE_AWARD) {
  return ActivitySteps::ofDay().claim(player, request["index"].toInt());
}

ANSWER(mid::GET_WEEK_HUOYUE_AWARD) {
  return ActivitySteps::ofWeek().claim(player, request["index"].toInt());
}

// Today's goal of the random mission.
PREPARATION(mission_goal) {
  drawForTheDay(player, world.now());
  editEntry(player, vyn::MissionIDs::DAILY::RANDOM_TASK).set("goal", words[0].toInt());
}

// "prepare deed fight_won 5 1 101003": counts it 5 times, with the kind 1 and the id 101003.
PREPARATION(deed) {
  countDeed(player, {words[0].view(), words[2].integer(), words[3].integer(), words[1].integer(1)});
}

}  // namespace server
