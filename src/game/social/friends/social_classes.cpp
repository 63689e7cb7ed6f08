#include "base/requests/push.h"
#include "game/battle/results/student_exp.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_tables.h"
#include "game/state/player/self_player.h"
#include "game/ui/rewards/reward.h"
#include "names/event.h"
#include "names/mid.h"

// Teacher and student.
namespace vyn {
namespace {

const OnPush classesAtLogin{Push::LoginPart, mid::GET_CLASS_INFO, [](const Value& info) {
                              model<SocialSystem>().getStartTeacherInfo(info);
                            }};

const Registered<MentorRatio> teachersHelp{{[] {
  const SocialSystem::ClassSide& side = model<SocialSystem>().teacherInfo;
  const bool isMentored = side.hasPartner() && side.intimacy;
  return isMentored ? tables::teacherExp->ratioAt(*side.intimacy, selfPlayer().lev) : 1;
}}};

SocialSystem::ClassSide readClassSide(const Value& info, size_t place) {
  SocialSystem::ClassSide side;
  if (!info.has("accept_time")) return side;
  update(side.acceptTime, info["accept_time"][place]);
  update(side.brokeTime, info["broke_time"][place]);
  update(side.applyTimes, info["daily_apply_times"][place]);
  update(side.intimacyAdd, info["daily_intimacy_add"][place]);
  if (const Value& intimacy = info["intimacies"][place]; !intimacy.isNothing())
    side.intimacy = intimacy.integer();
  side.idInfo = info["relations"][place];
  return side;
}

}  // namespace

void SocialSystem::getClassInfo(Done done) {
  ask(mid::GET_CLASS_INFO)
      .onOk([this](const Value& reply) { getStartTeacherInfo(reply); })
      .then(done);
}

void SocialSystem::changeClass(int mid, const Value& params, Done done) {
  ask(mid, params)
      .onOk([this](const Value& reply) {
        freshClassInfo(reply);
        changed();
      })
      .then(done);
}

void SocialSystem::ApplyRelation(const Value& params, Done done) {
  changeClass(mid::APPLY_RELATION, params, done);
}

void SocialSystem::acceptTeachApply(const Value& params, Done done) {
  changeClass(mid::ACCEPT_TEACH_APPLY, params, done);
}

void SocialSystem::terminateRelation(const Value& params, Done done) {
  changeClass(mid::TERMINATE_RELATION, params, done);
}

void SocialSystem::getFindingList(const Value& params, Done done) {
  ask(mid::GET_CLASS_FINDING_LIST, params).then(done);
}

void SocialSystem::denyTeachApply(const Value& params, Done done) {
  ask(mid::DENY_TEACH_APPLY, params)
      .onOk([this, id = params["player_id"].integer()](const Value&) {
        removeItemByPlayerID(classApplyList, id);
        changed();
      })
      .then(done);
}

void SocialSystem::getClassAward(const Value& params, Done done) {
  const Value& id = params["table_id"];
  const Value gift = listOf(rewardsOfGift(tables::teacherMission->gift(id.toInt())));
  ask(mid::GET_CLASS_MISSION_AWARD, params)
      .grant([gift](const Value&) { return gift; })
      .onOk([this, id](const Value&) {
        reloadMissionEvent_({{"table_id", id}, {"is_complete", 1}, {"is_awarded", 1}});
      })
      .then(done);
}

void SocialSystem::getStartTeacherInfo(const Value& info) {
  classApplyList = classMissionList = Value::list();
  freshClassInfo(info);
  dispatchEvent(event::REFRESH_CLASS_MISSION_RED, {{"hasRed", sortClassMissionList()}});
  changed();
}

void SocialSystem::freshClassInfo(const Value& info) {
  if (info.has("base_info")) freshBaseInfo(info["base_info"]);
  update(classApplyList, info["apply_list"]);
  update(classMissionList, info["mission_list"]);
}

void SocialSystem::freshBaseInfo(const Value& baseInfo) {
  teacherInfo = readClassSide(baseInfo, 0);
  studentInfo = readClassSide(baseInfo, 1);
}

bool SocialSystem::sortClassMissionList() {
  classMissionFinishNum = {};
  if (!classMissionList) return false;
  Value sorted = Value::list();
  for (size_t side = 0; side < classMissionFinishNum.size(); ++side) {
    Value::List missions = classMissionList[side].items();
    std::erase_if(missions, [](const Value& mission) {
      return tables::teacherMission->isHide(mission["table_id"].integer()) != 0 ||
             mission["is_awarded"].toInt() != 0;
    });
    const auto open = std::stable_partition(missions.begin(), missions.end(), [](const Value& one) {
      return one["is_complete"].toInt() == 1;
    });
    classMissionFinishNum[side] = static_cast<int>(open - missions.begin());
    sorted.add(std::move(missions));
  }
  classMissionList = sorted;
  return classMissionFinishNum[0] + classMissionFinishNum[1] > 0;
}

bool SocialSystem::checkHasTeacherApplyRed() const {
  if (classApplyList.empty()) return false;
  const bool offersToTeach = classApplyList[0]["relation_type"].toInt() == TEACHER;
  return !(offersToTeach ? teacherInfo : studentInfo).hasPartner();
}

void SocialSystem::reloadMissionEvent_(const Value& mission) {
  size_t classType = 1;
  for (size_t side = 0; side < classMissionFinishNum.size(); ++side) {
    for (size_t place = 0; place < classMissionList[side].items().size(); ++place) {
      if (classMissionList[side][place]["table_id"] != mission["table_id"]) continue;
      classMissionList.edit(side).edit(place) = mission;
      classType = side + 1;
      break;
    }
  }
  dispatchEvent(event::REFRESH_CLASS_MISSION_RED,
                {{"classType", classType}, {"hasRed", sortClassMissionList()}});
  refreshRedMark();
  changed();
}

void SocialSystem::refreshMasterEvent_(const Value& info) {
  freshClassInfo(info);
  refreshRedMark();
  changed();
}

}  // namespace vyn
