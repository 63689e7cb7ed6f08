#include "server/answers/social/classes.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/battle/results/student_exp.h"
#include "game/social/friends/social_tables.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/social/friends.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/veteran.h"

// The player's "classes" are two records, for the teacher and for the student: partner,
// accept_time, broke_time, intimacy, what was `won` since, and the missions that were `awarded` and
// `told`. What is `awarded` stays when the partner goes.
namespace server {
using vyn::mid;

namespace {

constexpr size_t teacherSide = 0, studentSide = 1;
constexpr int cannotBePartners = 75'108, tooSoonAfterParting = 75'109, noApplicationLeft = 75'110;
constexpr int intimacyOfGift = 20;
using Missions = vyn::TeacherMissionTable;

size_t sideOfRequest(const Value& request) {
  const int relation = request["relation_type"].toInt();
  if (relation != 1 && relation != 2) throw Refusal{notPossible};
  return static_cast<size_t>(relation - 1);
}

Value& classOf(Value& player, size_t side) { return player.edit("classes").edit(side); }

bool canBePartners(const Value& player, const Value& other, size_t side) {
  const int own = player["lev"].toInt(), others = other["lev"].toInt();
  const auto& misc = *vyn::tables::misc;
  return !holdsId(player["blacklist"], other["player_id"]) &&
         (side == teacherSide ? others : own) >= misc.teacherLev &&
         (side == teacherSide ? own : others) <= misc.studentLevLimit;
}

void requireFreeSide(const Value& player, const Value& other, size_t side, int64_t now) {
  const Value& relation = player["classes"][side];
  if (relation["partner"] || !canBePartners(player, other, side)) throw Refusal{cannotBePartners};
  if (now - relation["broke_time"].integer() < vyn::OneDaySec) throw Refusal{tooSoonAfterParting};
}

void beginClass(Value& player, const Value& id, size_t side, int64_t now) {
  const Value other = personOf(player, id, now);
  requireFreeSide(player, other, side, now);
  befriend(player, id);
  classOf(player, side).set("partner", other["player_id"]).set("accept_time", now);
}

int64_t missionProgress(const Value& player, size_t side, int id, int64_t now) {
  const Value& relation = player["classes"][side];
  switch (vyn::tables::teacherMission->extraInfo(id)) {
    case Missions::Intimacy:
      return relation["intimacy"].integer();
    case Missions::FightsWon:
      return relation["won"].integer();
    case Missions::StudentLevel:
      return (side == teacherSide ? player : personOf(player, relation["partner"], now))["lev"]
          .integer();
    default:
      return relation["passed"].integer();
  }
}

Value missionsOfSide(const Value& player, size_t side, int64_t now) {
  const Missions& table = *vyn::tables::teacherMission;
  Value missions = Value::list();
  if (!player["classes"][side]["partner"]) return missions;
  for (int id : table.ids()) {
    if (std::cmp_not_equal(table.type(id), side + 1)) continue;
    const int64_t count = missionProgress(player, side, id, now);
    missions.add({{"table_id", id},
                  {"count", count},
                  {"is_complete", count >= table.condition(id) ? 1 : 0},
                  {"is_awarded", holdsId(player["classes"][side]["awarded"], id) ? 1 : 0}});
  }
  return missions;
}

// Those that can still be accepted: both have grown since, and the place may be taken.
Value openApplications(const Value& player, int64_t now) {
  Value applications = Value::list();
  for (const Value& one : player["class_applications"]) {
    const size_t side = sideOfRequest(one);
    const Value person = personOf(player, one["player_id"], now);
    if (player["classes"][side]["partner"] || !canBePartners(player, person, side)) continue;
    applications.add(Value(person).set("relation_type", one["relation_type"]));
  }
  return applications;
}

Value classInfo(const Value& player, int64_t now) {
  return {{"base_info", classBaseInfo(player, now)},
          {"apply_list", openApplications(player, now)},
          {"mission_list", Value::list({missionsOfSide(player, teacherSide, now),
                                        missionsOfSide(player, studentSide, now)})}};
}

Value classCandidates(const Value& player, size_t side, const Value& people) {
  Value::List fitting;
  for (Value person : people) {
    if (!numberFromID(person["player_id"]) || !canBePartners(player, person, side)) continue;
    fitting.push_back(
        person.set("is_send_apply", holdsId(player["class_asked"], person["player_id"])));
  }
  return engine::dice().draw(fitting, 8);
}

Value allNeighbours(const Value& player, int64_t now) {
  Value ids = Value::list();
  for (int number = 0; number < knownNeighbours; ++number) ids.add(neighbour(number)["player_id"]);
  return peopleOf(player, ids, now);
}

const Registered<ScheduledAction> agreeToClass{
    {"class", [](Value& player, World& world, const Value& plan) {
       beginClass(player, plan["player_id"], sideOfRequest(plan), world.now());
       world.pushNotice(vyn::NoticeType::MASTER_FRESH, classInfo(player, world.now()));
       pushReload(world, "friend_list", plan["player_id"]);
     }}};

const Registered<DeedListener> studentsFights{{[](Value& player, const Deed& deed) {
  if (deed.name != deed::fightWon || !player["classes"][teacherSide]["partner"]) return;
  earn(classOf(player, teacherSide), "won", deed.count);
}}};

const Registered<AfterAnswer> finishedClassMissions{{[](Value& player, World& world) {
  for (size_t side : {teacherSide, studentSide}) {
    for (const Value& mission : missionsOfSide(player, side, world.now())) {
      if (mission["is_complete"].toInt() == 0 ||
          holdsId(player["classes"][side]["told"], mission["table_id"]))
        continue;
      classOf(player, side).edit("told").add(mission["table_id"]);
      world.pushNotice(vyn::NoticeType::MASTER_MISSION, {{"mission_info", mission}});
    }
  }
}}};

// Each day somebody applies for a place that is free, unless others still wait for an answer.
const Registered<AtNewDay> applicantOfTheDay{{[](Value& player, World& world, int64_t) {
  if (!openApplications(player, world.now()).empty()) return;
  player.set("class_applications", Value::list());
  for (size_t side : {teacherSide, studentSide}) {
    const Value id =
        classCandidates(player, side, allNeighbours(player, world.now()))[0]["player_id"];
    if (!id || player["classes"][side]["partner"]) continue;
    player.edit("class_applications").add({{"player_id", id}, {"relation_type", side + 1}});
  }
  world.pushNotice(vyn::NoticeType::MASTER_FRESH, classInfo(player, world.now()));
}}};

}  // namespace

bool isClassPartner(const Value& player, const Value& id) {
  return placeIn(player["classes"], "partner", id) < player["classes"].size();
}

void gainIntimacy(Value& player, const Value& id) {
  if (!isClassPartner(player, id)) return;
  const size_t side = placeIn(player["classes"], "partner", id);
  earn(classOf(player, side), "intimacy", intimacyOfGift);
  player.edit("intimacy_today").edit(side) = intimacyOfGift;
}

Value classBaseInfo(const Value& player, int64_t now) {
  Value info{{"daily_apply_times", player["class_applied"]},
             {"daily_intimacy_add", player["intimacy_today"]}};
  for (const Value& relation : player["classes"]) {
    info.edit("accept_time").add(relation["accept_time"].integer());
    info.edit("broke_time").add(relation["broke_time"].integer());
    info.edit("intimacies").add(relation["intimacy"].integer());
    info.edit("relations")
        .add(relation["partner"] ? personOf(player, relation["partner"], now) : Value::record());
  }
  return info;
}

int studentsExp(const Value& player, int base, int multiplier) {
  const Value& relation = player["classes"][teacherSide];
  const int64_t intimacy = relation["intimacy"].integer(), level = player["lev"].integer();
  const double ratio = relation["partner"] ? vyn::tables::teacherExp->ratioAt(intimacy, level) : 1;
  return static_cast<int>(vyn::getStudentExp(base, multiplier, ratio).exp);
}

INITIAL_VALUE("classes") { return Value::list({Value::record(), Value::record()}); }
INITIAL_VALUE("class_applications") { return Value::list(); }
DAILY_RESET("class_applied") { return Value::list({0, 0}); }
DAILY_RESET("class_asked") { return Value::list(); }
DAILY_RESET("intimacy_today") { return Value::list({0, 0}); }

ANSWER(mid::GET_CLASS_INFO) { return classInfo(player, world.now()); }

ANSWER(mid::GET_CLASS_FINDING_LIST) {
  const Value people = request.has("filter_str")
                           ? findPeople(player, request["filter_str"].text(), world.now())
                           : allNeighbours(player, world.now());
  return {{"player_list", classCandidates(player, sideOfRequest(request), people)}};
}

ANSWER(mid::APPLY_RELATION) {
  const size_t side = sideOfRequest(request);
  const Value other = personOf(player, request["player_id"], world.now());
  requireFreeSide(player, other, side, world.now());
  const int applied = player["class_applied"][side].toInt();
  if (applied >= vyn::tables::misc->teacherRelationSendTimes) throw Refusal{noApplicationLeft};
  player.edit("class_applied").edit(side) = applied + 1;
  player.edit("class_asked").add(other["player_id"]);
  plan(player, "class", world.now() + (other["is_online"].toInt() == 1 ? 8 : 3600),
       {{"player_id", other["player_id"]}, {"relation_type", side + 1}});
  return classInfo(player, world.now());
}

ANSWER(mid::ACCEPT_TEACH_APPLY) {
  const Value application = takeOut(player.edit("class_applications"), request["player_id"]);
  beginClass(player, application["player_id"], sideOfRequest(application), world.now());
  return classInfo(player, world.now()).set("flag_", {{"friend_list", 1}});
}

ANSWER(mid::DENY_TEACH_APPLY) {
  takeOut(player.edit("class_applications"), request["player_id"]);
  return Value::record();
}

ANSWER(mid::TERMINATE_RELATION) {
  Value& relation = classOf(player, sideOfRequest(request));
  if (!relation["partner"]) throw Refusal{notPossible};
  relation = {{"broke_time", world.now()}, {"awarded", relation["awarded"]}};
  return classInfo(player, world.now());
}

ANSWER(mid::GET_CLASS_MISSION_AWARD) {
  const int id = request["table_id"].toInt();
  const size_t side = sideOfRequest({{"relation_type", vyn::tables::teacherMission->type(id)}});
  const Value missions = missionsOfSide(player, side, world.now());
  const Value& mission = missions[placeIn(missions, "table_id", id)];
  if (mission["is_complete"].toInt() == 0 || mission["is_awarded"].toInt() == 1) {
    throw Refusal{notPossible};
  }
  classOf(player, side).edit("awarded").add(id);
  grantGift(player, vyn::tables::teacherMission->gift(id));
  return Value::record();
}

// The exam brings nothing but its mission.
ANSWER(mid::STUDENT_OVER_FIGHT_RESULT) {
  const Missions& table = *vyn::tables::teacherMission;
  const bool maySit = std::ranges::any_of(table.ids(), [&](int id) {
    return table.extraInfo(id) == Missions::Exam && player["lev"].toInt() >= table.openLev(id);
  });
  if (!maySit || !player["classes"][teacherSide]["partner"] || request["is_win"].toInt() != 1) {
    throw Refusal{notPossible};
  }
  classOf(player, teacherSide).set("passed", 1);
  const BegunFight fight = fightFromResult(player, {vyn::CampaignType::STUDENT_OVER, 0, request});
  return settleFight(player, fight, 1).set("items", Value::list());
}

VETERAN(classes, Features) {
  player.edit("class_applications")
      .add({{"player_id", neighbour(24)["player_id"]}, {"relation_type", 2}});
}

// "given teacher 150": a teacher, with an intimacy of 150.
PREPARATION(teacher) {
  const Value id = neighbour(9)["player_id"];
  befriend(player, id);
  classOf(player, teacherSide) = {
      {"partner", id}, {"accept_time", world.now()}, {"intimacy", words[0]}};
}

}  // namespace server
