#include "game/modes/conquer_school/conquer_school.h"

#include "base/requests/chat_room.h"
#include "base/tables/misc.h"
#include "game/modes/conquer_school/school_tables.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {

MODEL(ConquerSchool)

void ConquerSchool::loadConquerSchoolInfo(Done done, bool force) {
  if (isLoadInfo_ && !force) return done();
  ask(mid::GET_CONQUER_SCHOOL_INFO)
      .onOk([this](const Value& reply) { updateInfo(reply["info"]); })
      .then(done.onlyOk());
}

void ConquerSchool::startFight(const Value& params, Done done) {
  ask(mid::START_CONQUER_SCHOOL_FIGHT, params).onOk([this](auto&) { --leftTimes_; }).then(done);
}

void ConquerSchool::buyConquer(Done done) {
  ask(mid::BUY_CONQUER_TIMES)
      .onOk([this](const Value&) {
        ++leftTimes_;
        ++buyConquerTimes_;
      })
      .then(done);
}

void ConquerSchool::fightResult(const Value& params, Done done) {
  lastTeamID_ = params["team_id"].toInt();
  ask(mid::CONQUER_SCHOOL_FIGHT_RESULT, params)
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) { applyResult(reply); })
      .then(done);
}

void ConquerSchool::applyResult(const Value& reply) {
  SelfPlayer& player = selfPlayer();
  if (reply["is_promote"].integer() != 0) isPromote_ = true;
  // The heroes take the loop along with their level.
  if (reply.has("conquer_loop_id")) player.updateConquerLoopID(reply["conquer_loop_id"].toInt());
  if (reply.has("conquer_lev")) {
    player.updateConquerLev(reply["conquer_lev"].toInt());
    reenterChatRooms();
  }
  update(player.conquerRegion, reply["conquer_region"]);
  update(isBuffOn_, reply["is_buff_on"]);
  if (isPromote_ && !reply["awards"].empty()) {
    awards_ = reply["awards"];
    lastID_ = currentID_;
    lastLeftTimes_ = leftTimes_;
  }
  updateInfo(reply["info"]);
  if (isPromote_ && awards_.empty()) clear();
}

void ConquerSchool::getReportList(const Value& params, Done done) {
  update(lastTeamID_, params["team_id"]);
  ask(mid::GET_CONQUER_SCHOOL_REPORT_LIST, params)
      .onOk([this](const Value& reply) { reportList = reply["reports"]; })
      .then(done);
}

void ConquerSchool::getReport(const Value& params, Done done) {
  ask(mid::GET_CONQUER_SCHOOL_REPORT, {{"report_key", params["report_key"]}}).then(done);
}

void ConquerSchool::reset(Done done) {
  ask(mid::RESET_CONQUER_SCHOOL)
      .onOk([this](const Value& reply) {
        updateInfo(reply["info"]);
        clear();
      })
      .then(done);
}

void ConquerSchool::updateInfo(const Value& info) {
  if (info.empty()) return;
  info_ = info;
  update(loopID_, info["conquer_loop_id"]);
  update(currentID_, info["current_id"]);
  update(passedID_, info["passed_id"]);
  update(leftTimes_, info["left_times"]);
  update(isBuffOn_, info["is_buff_on"]);
  update(teamStatus_, info["team_status"]);
  update(usedHeroes_, info["used_heroes"]);
  update(usedPets_, info["used_pets"]);
  update(buyConquerTimes_, info["buy_conquer_times"]);
  isLoadInfo_ = true;
}

void ConquerSchool::clear() {
  lastTeamID_ = lastID_ = lastLeftTimes_ = 0;
  awards_ = {};
  isPromote_ = false;
}

int ConquerSchool::getMaxTeamNum() const { return conquerTeamCount(getCurrentID()); }

bool ConquerSchool::checkEnd() const {
  return currentID_ == passedID_ || tables::conquerSchoolCampaign->isOpen(currentID_) == 0 ||
         loopID_ > tables::misc->conquerSchoolMaxLoop;
}

}  // namespace vyn
