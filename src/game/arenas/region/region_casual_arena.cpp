#include "game/arenas/region/region_casual_arena.h"

#include "base/time/server_time.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {

MODEL(RegionCasualArena)

static const Registered<BattleMode> casualRounds{RoundSeries::battleMode(
    {CampaignType::REGION_CASUAL}, []() -> RoundSeries& { return model<RegionCasualArena>(); })};

void RegionCasualArena::getRegionCasualArenaInfo(Done done) {
  ask(mid::REGION_CASUAL_GET_INFO)
      .onOk([this](const Value& reply) {
        casualInfo = reply;
        lastMatchTime = reply["match_time"].integer();
      })
      .then(done.onlyOk());
}

void RegionCasualArena::getRecordList(Done done) {
  ask(mid::REGION_CASUAL_GET_RECORD_LIST).then(done.onlyOk());
}

void RegionCasualArena::getReports(const Value& params, Done done) {
  ask(mid::REGION_CASUAL_GET_RECORD_REPORT, params).then(done.onlyOk());
}

void RegionCasualArena::matchPlayer(Done done) {
  ask(mid::REGION_CASUAL_MATCH_ENEMY)
      .onOk([this](const Value& reply) {
        isMatching = true;
        needMatchTime = reply["need_match_time"].toInt();
        lastMatchTime = serverTime().getServerTime();
      })
      .then(done.onlyOk());
}

void RegionCasualArena::cancelMatch(Done done) {
  ask(mid::REGION_CASUAL_CANCEL_MATCH)
      .onOk([this](const Value&) { isMatching = false; })
      .then(done.onlyOk());
}

void RegionCasualArena::startBattle(int matchStage, int64_t recordID, Done done) {
  RecordedMatch::startBattle(matchStage, recordID, done);
  isMatching = false;
}

RoundSeries::RoundRequest RegionCasualArena::roundRequest() const {
  return {mid::REGION_CASUAL_GET_FIGHT_REPORT, {{"stage", stage}, {"record_id", record_id}}};
}

void RegionCasualArena::getBattleReportFromBack(Done done, int otherStage) {
  ask(mid::REGION_CASUAL_GET_FIGHT_REPORT,
      {{"stage", otherStage}, {"record_id", record_id}, {"index", getCurrentBattleRound()}})
      .then(done.onlyOk());
}

Value RegionCasualArena::setBattleParams(const Value& reply, int round) {
  return roundParams(reply, round, CampaignType::REGION_CASUAL, true).set("is_casual", true);
}

}  // namespace vyn
