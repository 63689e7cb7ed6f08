#include "game/arenas/region/playoffs.h"

#include "game/arenas/region/region_rules.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {

MODEL(Playoffs)

static const Registered<BattleMode> playoffRounds{
    RoundSeries::battleMode({CampaignType::PLAYOFFS, CampaignType::PLAYOFFS_RECORD},
                            []() -> RoundSeries& { return model<Playoffs>(); })};

void Playoffs::getBasePlayers(Done done) {
  ask(mid::PLAYOFFS_GET_PLAYOFF_INFO)
      .onOk([this](const Value& reply) { applyState(reply); })
      .then(done);
}

void Playoffs::applyState(const Value& reply) {
  battle_status = reply["battle_status"];
  players_info = reply["players_info"];
  player_info = reply["player_info"];
  playoff_info = reply["playoff_info"];
  support_info = reply["support_info"];
  if (playoff_info["stage"].toInt() < PlayoffStage::Groups) return;
  const Value& ids = battle_status[std::to_string(PlayoffStage::Groups)];
  group_info.assign(PlayoffStage::groups, {});
  for (size_t place = 0; place < std::min<size_t>(ids.size(), PlayoffStage::players); ++place) {
    group_info[place / PlayoffStage::inGroup].push_back(ids[place].integer());
  }
  changed();
}

void Playoffs::getGroupDetail(int index, Done done) {
  ask(mid::PLAYOFFS_GET_GROUP_DETAILS, {{"index", index}})
      .onOk([this](const Value& reply) {
        for (const auto& [id, detail] : reply.fields()) {
          if (!players_info.has(id)) continue;
          for (const char* field : {"fans", "sign_up_times", "win_times"}) {
            players_info.edit(id).set(field, detail[field]);
          }
        }
      })
      .then(done.onlyOk());
}

void Playoffs::getMatchList(Done done) {
  ask(mid::PLAYOFFS_GET_MATCH_LIST)
      .onOk([this](const Value& reply) { match_list = reply; })
      .then(done.onlyOk());
}

void Playoffs::getRecordList(int64_t playerID, int ofStage, Done done) {
  ask(mid::PLAYOFFS_RECORD, {{"player_id", playerID}, {"stage", ofStage}}).then(done.onlyOk());
}

void Playoffs::getBattleScoresInfo(int64_t playerID, Done done) {
  ask(mid::GET_REARENA_PARTNERS, {{"player_id", playerID}}).then(done.onlyOk());
}

void Playoffs::setDeclaration(const Value& params, Done done) {
  ask(mid::PLAYOFFS_SET_DECLARATION, params)
      .onOk([this, text = params["dec"], isAwaited = static_cast<bool>(done)](const Value&) {
        const std::string own = std::to_string(selfPlayer().playerID);
        if (isAwaited && players_info.has(own)) players_info.edit(own).set("dec", text);
      })
      .then(done.onlyOk());
}

void Playoffs::support(const Value& params, Done done) {
  ask(mid::PLAYOFFS_SUPPORT, params)
      .onOk([this, isAwaited = static_cast<bool>(done)](const Value& reply) {
        if (!isAwaited) return;
        addFans(support_info["support_player"], -1);
        support_info = reply;
        addFans(reply["support_player"], 1);
      })
      .then(done.onlyOk());
}

void Playoffs::addFans(const Value& playerID, int fans) {
  const Value& player = playerOf(playerID.integer());
  if (!player) return;
  const int now = player["fans"].toInt() + fans;
  players_info.edit(std::to_string(playerID.integer())).set("fans", now);
}

int Playoffs::stageReached(int64_t playerID) const {
  const auto isThere = [playerID](const Value& id) { return id.integer() == playerID; };
  int reached = 0;
  for (int next = PlayoffStage::Groups; next <= PlayoffStage::Over; ++next) {
    if (std::ranges::none_of(battle_status[std::to_string(next)], isThere)) break;
    reached = next;
  }
  return reached;
}

bool Playoffs::hasJoin() const { return stageReached(selfPlayer().playerID) != 0; }

Value Playoffs::matchList(int64_t playerID) const {
  if (playerID == 0) return match_list;
  Value matches = Value::list();
  for (const Value& match : match_list["fight_list"]) {
    if (match["A_player_id"].integer() == playerID || match["B_player_id"].integer() == playerID) {
      matches.add(match);
    }
  }
  return {{"fight_list", matches}, {"playoff_info", match_list["playoff_info"]}};
}

RoundSeries::RoundRequest Playoffs::roundRequest() const {
  return {mid::PLAYOFFS_BATTLE, {{"stage", stage}, {"record_id", record_id}}};
}

void Playoffs::getBattleReportFromBack(Done done, int otherStage, int64_t recordID, int index) {
  ask(mid::PLAYOFFS_BATTLE, {{"stage", otherStage}, {"record_id", recordID}, {"index", index}})
      .onOk([this, isAwaited = static_cast<bool>(done)](const Value& reply) {
        if (!isAwaited) return;
        isSelfChallenger = reply["record_info"]["A_player_id"].integer() == selfPlayer().playerID;
      })
      .then(done.onlyOk());
}

Value Playoffs::setBattleParams(const Value& reply, int round) {
  const int type = isLive ? CampaignType::PLAYOFFS : CampaignType::PLAYOFFS_RECORD;
  return roundParams(reply, round, type, true);
}

}  // namespace vyn
