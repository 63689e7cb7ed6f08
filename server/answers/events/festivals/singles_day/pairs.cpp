#include "base/text/format.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_fields.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "game/events/festivals/singles_day/single_day.h"
#include "game/events/festivals/singles_day/single_day_tables.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/activities/ranked.h"
#include "server/answers/activities/steps.h"
#include "server/answers/guild/lending.h"
#include "server/answers/social/friends.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/veteran.h"

// Two by Two. The details are those of the client's SingleDay, and two lists of ids: `asked`, whom
// the player has asked to be a companion, and `asks`, who asks the player. What the others do is
// planned as ScheduledActions.
namespace server {
namespace {

using vyn::Activities, vyn::CampaignType, vyn::mid, vyn::SingleDay;
using Missions = vyn::ActivitySingleMissionTable;
namespace letters = vyn::letters;

constexpr int event = Activities::SingleDay;
constexpr size_t maxAsking = 8;
const vyn::ActivitySingleTable& days() { return *vyn::tables::activitySingle; }

Value& pairDetails(World& world) { return playableDetails(world, event); }
Value& baseOf(Value& details) { return details.edit("self_base_info"); }
bool hasFellow(const Value& details) {
  return details["self_base_info"]["fellow_id"].integer() != 0;
}

void tell(World& world, SingleDay::News news) {
  world.pushNotice(vyn::NoticeType::SINGLE_DAY, {{"type", int{news}}});
}

int minutes(int min, int max) { return engine::dice().whole(min, max) * 60; }

// -- The letters

// Letters that both have done stay as they are. The others start over.
void closeLetters(Value& details, const std::vector<std::string>& sides = {"self", "fellow"}) {
  const Value before = details;
  for (const std::string& side : sides) {
    Value week = Value::list();
    for (int day = 1; day <= days().days(); ++day) {
      Value missions = Value::list();
      for (int letter = 1; letter <= letters::lettersOn(day); ++letter) {
        missions.add(letters::isDoneByBoth(before, day, letter)
                         ? vyn::fieldAt(before, letters::placeOf(side.c_str(), day, letter))
                         : Value{{"is_open", 0}, {"task_id", 0}, {"count", 0}});
      }
      const int award = before[side + "_daily_infos"][day - 1]["award_status"].toInt();
      week.add({{"award_status", award}, {"missions", missions}});
    }
    details.set(side + "_daily_infos", week);
  }
}

void judgeDays(Value& details) {
  for (int day = 1; day <= days().days(); ++day) {
    const std::string place = vyn::format("self_daily_infos.%d.award_status", day);
    if (vyn::fieldAt(details, place).toInt() != letters::NotYet) continue;
    const bool isDone = letters::doneByBoth(details, day) == letters::lettersOn(day);
    if (isDone) vyn::setField(details, place, int{letters::Ready});
  }
}

// The letter in which this task stands.
struct Letter {
  int day = 0, number = 0;
  std::string of(const char* side) const { return letters::placeOf(side, day, number); }
};
Letter letterWith(int task) {
  for (int day = 1; day <= days().days(); ++day) {
    for (int letter = 1; letter <= letters::lettersOn(day); ++letter) {
      if (isInTable(letters::tasksOf(day, letter), task)) return {day, letter};
    }
  }
  throw Refusal{notPossible};
}

void addToShare(Value& details, const char* side, const Letter& letter, int64_t count) {
  const std::string place = letter.of(side);
  const int max = letters::needed(vyn::fieldAt(details, place + ".task_id").toInt());
  const int64_t before = vyn::fieldAt(details, place + ".count").integer();
  vyn::setField(details, place + ".count", std::min<int64_t>(before + count, max));
  judgeDays(details);
}

// The companion takes a while for it.
void shareOut(World& world, const Letter& letter, int own, int their) {
  Value& details = pairDetails(world);
  vyn::setField(details, letter.of("self") + ".task_id", own);
  vyn::setField(details, letter.of("fellow") + ".task_id", their);
  plan(world.player, "pair_share", world.now() + minutes(5, 150),
       {{"player_id", details["self_base_info"]["fellow_id"]}, {"task", their}});
}

// Each action counts for all the tasks that the player has taken and not done yet.
const Registered<DeedListener> sharedTasks{{[](Value& player, const Deed& deed) {
  const Value& round = keptRound(player, event);
  if (!round || round["is_over"] || !hasFellow(round["details"])) return;
  Value details = round["details"];
  const Value before = details;
  for (int day = 1; day <= days().days(); ++day) {
    for (int number = 1; number <= letters::lettersOn(day); ++number) {
      const Letter letter{day, number};
      const int task = vyn::fieldAt(details, letter.of("self") + ".task_id").toInt();
      const Missions& missions = *vyn::tables::activitySingleMission;
      if (task == 0 || missions.type(task) != Missions::Deed || !missions.goal.counts(task, deed)) {
        continue;
      }
      addToShare(details, "self", letter, deed.count);
    }
  }
  if (details != before) {
    editRound(player, event).set("details", details);
  }
}}};

// -- Companions

void sitDown(World& world, const Value& id) {
  const Value person = personOf(world.player, id, world.now());
  Value& details = pairDetails(world);
  closeLetters(details);
  details.set("fellow_base_info", person).set("asked", Value::list()).set("asks", Value::list());
  baseOf(details)
      .set("fellow_id", person["player_id"])
      .set("has_new_apply", 0)
      .set("remove_apply", int{SingleDay::None})
      .set("last_fellow",
           {{"player_id", person["player_id"]}, {"player_name", person["player_name"]}});
  // One in six wants to sit elsewhere after a day or two.
  if (engine::dice().whole(1, 6) == 1) {
    plan(world.player, "pair_tires", world.now() + minutes(1440, 2880), {{"player_id", id}});
  }
}

void getUp(Value& details) {
  baseOf(details).set("fellow_id", 0).set("remove_apply", int{SingleDay::None});
  details.remove("fellow_base_info");
  closeLetters(details, {"self"});
}

bool isWithFellow(World& world, const Value& plan) {
  return isActivityPlayable(world, event) &&
         pairDetails(world)["self_base_info"]["fellow_id"] == plan["player_id"];
}

void requireRemoval(const Value& details, SingleDay::Removal asked) {
  if (!hasFellow(details) || details["self_base_info"]["remove_apply"].toInt() != asked) {
    throw Refusal{notPossible};
  }
}

// -- What the others do

const Registered<ScheduledAction> answersPlayer{
    {"pair_answer", [](Value&, World& world, const Value& plan) {
       if (!isActivityPlayable(world, event)) return;
       Value& details = pairDetails(world);
       if (!removeFrom(details.edit("asked"), plan["player_id"].integer())) return;
       const bool agrees = engine::dice().whole(1, 4) > 1;
       if (agrees) sitDown(world, plan["player_id"]);
       tell(world, agrees ? SingleDay::Accepted : SingleDay::Refused);
     }}};

const Registered<ScheduledAction> asksPlayer{
    {"pair_asks", [](Value&, World& world, const Value& plan) {
       if (!isActivityPlayable(world, event)) return;
       Value& details = pairDetails(world);
       const Value& id = plan["player_id"];
       if (hasFellow(details) || holdsId(details["asks"], id) || holdsId(details["asked"], id) ||
           details["asks"].size() >= maxAsking) {
         return;
       }
       details.edit("asks").add(id);
       baseOf(details).set("has_new_apply", 1);
       tell(world, SingleDay::NewApply);
     }}};

const Registered<ScheduledAction> doesShare{
    {"pair_share", [](Value&, World& world, const Value& plan) {
       if (!isWithFellow(world, plan)) return;
       const int task = plan["task"].toInt();
       const Letter letter = letterWith(task);
       Value& details = pairDetails(world);
       if (vyn::fieldAt(details, letter.of("fellow") + ".task_id").toInt() != task) return;
       addToShare(details, "fellow", letter, letters::needed(task));
       tell(world, SingleDay::ShareDone);
     }}};

const Registered<ScheduledAction> thinksOfParting{
    {"pair_parts", [](Value&, World& world, const Value& plan) {
       if (!isWithFellow(world, plan)) return;
       Value& details = pairDetails(world);
       if (details["self_base_info"]["remove_apply"].toInt() != SingleDay::AskedByPlayer) return;
       const bool agrees = engine::dice().whole(1, 5) > 1;
       if (agrees) {
         getUp(details);
       } else {
         baseOf(details).set("remove_apply", int{SingleDay::None});
       }
       tell(world, agrees ? SingleDay::Parted : SingleDay::StaysTogether);
     }}};

const Registered<ScheduledAction> tiresOfIt{
    {"pair_tires", [](Value&, World& world, const Value& plan) {
       if (!isWithFellow(world, plan)) return;
       Value& details = pairDetails(world);
       if (details["self_base_info"]["remove_apply"].toInt() != SingleDay::None) return;
       baseOf(details).set("remove_apply", int{SingleDay::AskedByFellow});
       tell(world, SingleDay::AsksToPart);
     }}};

void letSomebodyAsk(World& world) {
  const Value somebody = neighbour(engine::dice().whole(0, knownNeighbours - 1));
  plan(world.player, "pair_asks", world.now() + minutes(3, 20),
       {{"player_id", somebody["player_id"]}});
}

// -- The round

Standings closest(const Value& player, int64_t now) {
  return inRound(event, player, now, {.best = 280, .middle = 150, .unit = 10, .field = "privity"});
}

void payRank(const Value& details, Value& player) {
  constexpr int lastPaid = 30, prize = 90'183'011;
  player.set("last_fellow", details["self_base_info"]["last_fellow"]);
  const int rank = closest(player, atEndOfRound).rank(letters::privity(details));
  if (rank > 0 && rank <= lastPaid) mailGiftForRank(player, "Two by Two", rank, prize);
}

const Registered<ServedActivity> week{{.id = event,
                                       .begin = [](const Value& player, World& world) -> Value {
                                         letSomebodyAsk(world);
                                         Value details{{"self_base_info",
                                                        {{"fellow_id", 0},
                                                         {"has_new_apply", 0},
                                                         {"remove_apply", int{SingleDay::None}},
                                                         {"last_fellow", player["last_fellow"]}}},
                                                       {"asked", Value::list()},
                                                       {"asks", Value::list()}};
                                         closeLetters(details);
                                         return details;
                                       },
                                       .newDay =
                                           [](Value& details, const Value&, World& world) {
                                             if (!hasFellow(details)) letSomebodyAsk(world);
                                           },
                                       .tell =
                                           [](Value& details, const Value&, World&) {
                                             for (const char* kept : {"asked", "asks"})
                                               details.remove(kept);
                                           },
                                       .end = payRank}};

void requireAlone(const Value& details) {
  if (hasFellow(details)) throw Refusal{notPossible};
}

}  // namespace

// -- Finding somebody

ANSWER(mid::SINGLE_DAY_RECOMMEND_FELLOWS) {
  pairDetails(world);
  std::vector<Value> ids;
  for (int number = 0; number < knownNeighbours; ++number) {
    const Value id = neighbour(number)["player_id"];
    if (personOf(player, id, world.now())["is_online"].toInt() == 1) ids.push_back(id);
  }
  return {{"list", peopleOf(player, engine::dice().draw(ids, 12), world.now())}};
}

ANSWER(mid::SINGLE_DAY_SEARCH_PLAYERS) {
  pairDetails(world);
  return {{"list", findPeople(player, request["msg"].text(), world.now())}};
}

// Players who are offline don't reply.
ANSWER(mid::SINGLE_DAY_APPLY_FELLOW) {
  const Value person = personOf(player, request["player_id"], world.now());
  Value& details = pairDetails(world);
  requireAlone(details);
  if (holdsId(details["asked"], person["player_id"]) ||
      details["asked"].size() >= SingleDay::maxApplications) {
    throw Refusal{notPossible};
  }
  details.edit("asked").add(person["player_id"]);
  if (person["is_online"].toInt() == 1) {
    plan(player, "pair_answer", world.now() + minutes(1, 6), {{"player_id", person["player_id"]}});
  }
  return Value::record();
}

ANSWER(mid::SINGLE_DAY_CANCEL_APPLY) {
  if (!removeFrom(pairDetails(world).edit("asked"), request["player_id"].integer())) {
    throw Refusal{notPossible};
  }
  return Value::record();
}

ANSWER(mid::SINGLE_DAY_GET_APPLY_LIST) {
  Value& details = pairDetails(world);
  if (request["is_seen"]) baseOf(details).set("has_new_apply", 0);
  return {{"send_list", peopleOf(player, details["asked"], world.now())},
          {"receive_list", peopleOf(player, details["asks"], world.now())}};
}

ANSWER(mid::SINGLE_DAY_ACCEPT_FELLOW) {
  const Value details = pairDetails(world);
  requireAlone(details);
  if (!holdsId(details["asks"], request["player_id"])) throw Refusal{notPossible};
  sitDown(world, request["player_id"]);
  return detailsNow(
      world, event,
      {"fellow_base_info", "self_base_info", "fellow_daily_infos", "self_daily_infos"});
}

// The last companion comes back without being asked again.
ANSWER(mid::SINGLE_DAY_ADD_PARTENER) {
  const Value details = pairDetails(world);
  requireAlone(details);
  const Value& last = details["self_base_info"]["last_fellow"]["player_id"];
  if (!last || request["player_id"] != last) throw Refusal{notPossible};
  sitDown(world, last);
  return Value::record();
}

// -- Parting

// One in four takes hours to answer.
ANSWER(mid::SINGLE_DAY_REMOVE_FELLOW) {
  Value& details = pairDetails(world);
  requireRemoval(details, SingleDay::None);
  baseOf(details)
      .set("remove_apply", int{SingleDay::AskedByPlayer})
      .set("remove_time", world.now());
  const bool isSlow = engine::dice().whole(1, 4) == 1;
  plan(player, "pair_parts", world.now() + (isSlow ? minutes(240, 480) : minutes(3, 30)),
       {{"player_id", details["self_base_info"]["fellow_id"]}});
  return detailsNow(world, event, {"self_base_info"});
}

ANSWER(mid::SINGLE_DAY_ACCEPT_REMOVE) {
  Value& details = pairDetails(world);
  requireRemoval(details, SingleDay::AskedByFellow);
  getUp(details);
  return detailsNow(world, event, {"self_base_info", "self_daily_infos"});
}

ANSWER(mid::SINGLE_DAY_DENY_REMOVE) {
  Value& details = pairDetails(world);
  requireRemoval(details, SingleDay::AskedByFellow);
  baseOf(details).set("remove_apply", int{SingleDay::None});
  return detailsNow(world, event, {"self_base_info"});
}

ANSWER(mid::SINGLE_DAY_FORCE_DELETE_PARTENER) {
  Value& details = pairDetails(world);
  requireRemoval(details, SingleDay::AskedByPlayer);
  const int64_t asked = details["self_base_info"]["remove_time"].integer();
  if (world.now() < asked + SingleDay::secondsOfSilence) throw Refusal{notPossible};
  getUp(details);
  return Value::record();
}

// -- The letters

// A letter without a choice gives both the same task at once.
ANSWER(mid::SINGLE_DAY_OPEN_MISSION) {
  const int64_t today = factsOf(activityRecord(world, event), player, world.now()).today();
  Value& details = pairDetails(world);
  const Letter letter{request["day"].toInt(), request["index"].toInt()};
  const std::vector<int> tasks = letters::tasksOf(letter.day, letter.number);
  const std::string place = letter.of("self") + ".is_open";
  if (!hasFellow(details) || letter.day > today || tasks.empty() ||
      vyn::fieldAt(details, place).toInt() != 0) {
    throw Refusal{notPossible};
  }
  vyn::setField(details, place, 1);
  if (tasks.size() == 1) shareOut(world, letter, tasks[0], tasks[0]);
  return Value::record();
}

ANSWER(mid::SINGLE_DAY_SELECT_TASK) {
  const int task = request["mission_id"].toInt();
  const Letter letter = letterWith(task);
  const Value own = vyn::fieldAt(pairDetails(world), letter.of("self"));
  const std::vector<int> tasks = letters::tasksOf(letter.day, letter.number);
  if (own["is_open"].toInt() == 0 || own["task_id"].toInt() != 0 || tasks.size() != 2) {
    throw Refusal{notPossible};
  }
  shareOut(world, letter, task, task == tasks[0] ? tasks[1] : tasks[0]);
  return Value::record();
}

ANSWER(mid::SINGLE_DAY_START_FIGHT) {
  const int task = request["mission_id"].toInt();
  const Value share = vyn::fieldAt(pairDetails(world), letterWith(task).of("self"));
  if (vyn::tables::activitySingleMission->type(task) != Missions::Boss ||
      share["task_id"].toInt() != task || letters::isDone(share)) {
    throw Refusal{notPossible};
  }
  beginFight(world, {.campaignType = CampaignType::SINGLE_DAY,
                     .stage = task,
                     .team = request,
                     .rules = {.allowsRent = true}});
  payRent(player, request);
  return Value::record();
}

// Nobody can take more from the Lonely Heart than the life that it has. If the companions have
// parted in the meantime, the damage counts for nothing.
ANSWER(mid::SINGLE_DAY_FIGHT_RESULT) {
  const int task = request["mission_id"].toInt();
  const int64_t told = request["total_damage"].integer();
  if (told < 0) throw Refusal{implausibleResult};
  const Letter letter = letterWith(task);
  detailsForGameEnd(world, event);
  settleFight(player, endFight(player, CampaignType::SINGLE_DAY, task), 1);
  const int battle = vyn::tables::activitySingleMission->battleId(task);
  const int heart = vyn::nth(vyn::tables::battle->fight1(battle), 1);
  const auto life = static_cast<int64_t>(vyn::monsterRecord(heart).getHpLimit(false));
  Value& details = detailsForGameEnd(world, event);
  const std::string place = letter.of("self");
  if (vyn::fieldAt(details, place + ".task_id").toInt() == task) {
    addToShare(details, "self", letter, std::min(told, life));
  }
  return {{"total_damage", vyn::fieldAt(details, place + ".count")}};
}

// Nobody is in this ranking alone, and nobody sits in two pairs: the companions' numbers lie above
// those of all who can be ranked.
ANSWER(mid::SINGLE_DAY_RANK_INFO) {
  const Value& details = activityDetails(world, event);
  const int own = letters::privity(details);
  const Standings ranking = closest(player, world.now());
  Value list = Value::list();
  const Value& base = details["self_base_info"];
  for (Value pair : ranking.list(player, own)) {
    constexpr int companions = 1000, standIns = 4000;
    const bool isOwn = pair["player_id"] == player["player_id"];
    const int number = numberFromID(pair["player_id"]).value_or(0);
    if (pair["player_id"] == base["last_fellow"]["player_id"]) {  // stands beside the player
      const Value standIn = neighbour(standIns + number);
      for (const auto& [field, value] : standIn.fields()) pair.set(field, value);
    }
    list.add(pair.set("fellow_name", isOwn ? base["last_fellow"]["player_name"]
                                           : neighbour(companions + number)["player_name"]));
  }
  return {{"rank_list", list}, {"self_rank", ranking.rank(own)}};
}

// "given fellow 3": neighbour 3 sits beside the player, and the first day's letters lie open.
PREPARATION(fellow) {
  if (hasFellow(pairDetails(world))) return;
  sitDown(world, neighbour(words[0].toInt())["player_id"]);
  for (int letter = 1; letter <= letters::lettersOn(1); ++letter) {
    vyn::setField(pairDetails(world), letters::placeOf("self", 1, letter) + ".is_open", 1);
  }
  shareOut(world, {1, 2}, letters::tasksOf(1, 2)[1], letters::tasksOf(1, 2)[0]);
  shareOut(world, {1, 3}, letters::tasksOf(1, 3)[0], letters::tasksOf(1, 3)[0]);
}
// The companion would like to part.
PREPARATION(fellow_tires) {
  baseOf(pairDetails(world)).set("remove_apply", int{SingleDay::AskedByFellow});
}
// "given asks_for_pair 5": neighbour 5 asks the player.
PREPARATION(asks_for_pair) {
  Value& details = pairDetails(world);
  details.edit("asks").add(neighbour(words[0].toInt())["player_id"]);
  baseOf(details).set("has_new_apply", 1);
}

}  // namespace server
