#include "game/guild/war/guild_war.h"

#include "base/models/events.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/war/war_tables.h"
#include "names/GuildWarStep.h"
#include "names/PathWinType.h"
#include "names/RankType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

const OnPush warAtLogin{Push::LoginPart, mid::GUILD_WAR_RED_POINT,
                        [](const Value& reply) { model<GuildWar>().guildWarRedPointInfo(reply); }};

// Servers say it as a number or as true.
int warFlag(const Value& told) { return told.number() != 0 ? 1 : 0; }

std::optional<int64_t> warTime(const Value& told) {
  if (told.isNothing()) return {};
  int64_t time = 0;
  update(time, told);
  return time;
}

// Pairs the entries of a path's two queues by their positions among those of their kind.
class QueuePairing {
 public:
  enum Kind { Waiting = -1, Fighting = 0, Finished = 1 };

  // Both return how many of the queue's teams are beaten.
  int addEnemies(const Value& queue) {
    int position = 1;
    for (const Value& entry : queue) {
      if (!rows_[entry["type"].toInt()].contains(1)) position = 1;
      place(entry, position++, &GuildWar::Pair::enemy);
    }
    return beatenOf(queue);
  }
  int addOwn(const Value& queue) {
    int position = 1;
    std::optional<int> kind;
    for (const Value& entry : queue) {
      if (std::exchange(kind, entry["type"].toInt()) != entry["type"].toInt()) position = 1;
      place(entry, position++, &GuildWar::Pair::mine);
    }
    return beatenOf(queue);
  }

  std::vector<GuildWar::Pair> pairsOf(Kind kind) {
    std::vector<GuildWar::Pair> pairs;
    for (const auto& [position, pair] : rows_[kind]) pairs.push_back(pair);
    return pairs;
  }

 private:
  void place(const Value& entry, int position, Value GuildWar::Pair::*side) {
    const int kind = entry["type"].toInt();
    if (kind != Finished || entry["is_win"].toInt() != -1) rows_[kind][position].*side = entry;
  }

  static int beatenOf(const Value& queue) {
    std::map<std::string, bool> hasLost;  // its last fight, by team
    for (const Value& entry : queue) {
      if (entry["type"].toInt() != Finished) continue;
      hasLost[entry["team_id"].text()] = entry["is_win"].toInt() != 1;
    }
    return static_cast<int>(
        std::ranges::count_if(hasLost, [](const auto& team) { return team.second; }));
  }

  std::map<int, std::map<int, GuildWar::Pair>> rows_;  // by kind and position
};

struct WarRankPart {
  int type;
  const char *groupTitle, *field;
  int subType;
  const char *infoText, *title, *score;
};
constexpr WarRankPart warRankParts[] = {{RankType::FIGHT_PREPARE, "FIGHT_PREPARE", "hero_num_rank",
                                         1, "SEND_HERO_NUM_RANK", "SEND_HERO_RANK", "hero_num"},
                                        {RankType::FIGHT_PREPARE, "FIGHT_PREPARE", "force_rank", 2,
                                         "TOTAL_TEAM_POWER", "TEAM_POWER", "force"},
                                        {RankType::BUFF, "GUILD_WAR_BUFF_TITLE", "buff_rank", 1,
                                         "GUILD_WAR_BUFF_RANK", "GUILD_WAR_BUFF_TITLE", nullptr},
                                        {RankType::BATTLE, "FIGHTING_SENCE", "battle_rank", 1,
                                         "SELF_FIGHTING_RANK", "SELF_FIGHTING", nullptr},
                                        {RankType::GUILD_WIN, "GUILD_RANK_TITLE", "guild_win_rank",
                                         1, "COMPETITION_SCORE_DES", "COMPETITION_SCORE", nullptr}};

}  // namespace

void GuildWar::onRegister() {
  // Just after the hours at which enrolments and preparations begin on the server's own day.
  serverTime().atSeconds({18010, 43210}, *this, [this] { refreshMark(); });
  serverTime().every(10, *this, [this] { followCalendar(); });
}

// The calendar's hours are those of the device, so its steps may begin at any second of that day.
void GuildWar::followCalendar() {
  constexpr int grace = 10;  // the server may be a moment behind
  const int64_t time = serverTime().getServerTime() - grace;
  if (warStep == 0 || time < calendarStepEnd_) return;
  const GuildBattleTable::Period running = tables::guildBattleTable->periodAt(time);
  const bool hasEnded = std::exchange(calendarStepEnd_, running.end) != 0;
  if (hasEnded && running.id != warStep && model<SelfGuild>().guild_id != 0) refreshMark();
}

void GuildWar::refreshMark() {
  loadGuildWarRedPointInfo(doneIfOk(*this, [] { dispatchEvent(event::DRINK_NOTIF); }));
}

// -- The state of the war

void GuildWar::loadGuildWarInfo(Done done) {
  ask(mid::GUILD_WAR_INFO)
      .onOk([this](const Value& reply) {
        applyBaseInfo(reply["base_info"]);
        applyTroop(reply["step_info"]["troop"]);
        applyResult(reply["step_info"]["path_win"]);
        if (!reply["buff_infos"].empty()) updateBuffsInfo(reply["buff_infos"]);
      })
      .then(done);
}

void GuildWar::applyBaseInfo(const Value& info) {
  isInWar = warFlag(info["is_in_war"]);
  warStep = info["step_id"].toInt();
  warStartTime = warTime(info["start_time"]);
  warEndTime = warTime(info["end_time"]);
  warNextStartTime = warTime(info["next_enroll_start_time"]);
  warIsFinishMatch = warFlag(info["is_finish_match"]);
  warSide = info["location"].toInt(1);
  isEnrollWar = info.has("is_enroll") ? warFlag(info["is_enroll"]) : 1;
  guildWarNotice = info["notice"].text();

  roundWinInfo.clear();
  roundWinNum = 0;
  for (const Value& result : info["round_win_info"]) {
    if (!result.has("round")) continue;
    const int isWin = result["round_win"].toInt();
    roundWinInfo[result["round"].toInt()] = {isWin, result["enemy_guild_name"].text()};
    if (isWin == 1) ++roundWinNum;
  }

  warEnemy.reset();
  if (const Value& enemy = info["enemy_guild_info"]) {
    warEnemy = Enemy{enemy["guild_id"].integer(), enemy["name"].text(),
                     enemy["icon"].text(),        enemy["des"].text(),
                     enemy["leader_name"].text(), enemy["member_num"].toInt()};
  }
}

void GuildWar::applyResult(const Value& pathWin) {
  const std::vector<int> paths = pathWin.integers();
  auto count = [&](int result) { return static_cast<int>(std::ranges::count(paths, result)); };
  guildWarStar = count(PathWinType::WIN);
  guildWarStarEn = count(PathWinType::LOSE);
  guildWarWin.reset();
  if (!pathWin || count(PathWinType::NOT_END) > 0) return;
  guildWarWin = guildWarStar == guildWarStarEn ? -1 : guildWarStar > guildWarStarEn ? 1 : 0;
}

void GuildWar::loadGuildWarRedPointInfo(Done done) {
  ask(mid::GUILD_WAR_RED_POINT)
      .quiet()
      .noRetryPrompt()
      .onOk([this](const Value& reply) { guildWarRedPointInfo(reply); })
      .then(done);
}

void GuildWar::guildWarRedPointInfo(const Value& reply) {
  isEnrollWar = warFlag(reply["is_enroll"]);
  warStep = reply["step_id"].toInt();
}

void GuildWar::guildWarEnroll(Done done) {
  ask(mid::GUILD_WAR_ENROLL)
      .onOk([this](const Value&) {
        isEnrollWar = 1;
        SelfGuild& guild = model<SelfGuild>();
        guild.applyHuoyue(guild.huoyue - tables::misc->guildBattleCost);
      })
      .then(done);
}

void GuildWar::guildWarSaveNotice(const Value& params, Done done) {
  ask(mid::GUILD_WAR_NOTICE, params)
      .onOk([this, params](const Value&) { guildWarNotice = params["notice"].text(); })
      .then(done);
}

int GuildWar::step() const { return tables::guildBattleTable->step(warStep); }

bool GuildWar::canEnrol() const {
  const SelfGuild& guild = model<SelfGuild>();
  return !isEnrolled() && step() == GuildWarStep::ENROLL && isOfficer(guild.job) &&
         guild.huoyue >= tables::misc->guildBattleCost;
}

bool GuildWar::hasNews() const {
  const bool isAtWar =
      isEnrolled() && (step() == GuildWarStep::PREPARE || step() == GuildWarStep::FIGHT);
  return model<SelfGuild>().guild_id != 0 && (isAtWar || canEnrol()) &&
         db::record<GuildWarRedPoint>().getGuildWarRedPointData() != warStep;
}

void GuildWar::markSeen() {
  if (!hasNews()) return;
  db::record<GuildWarRedPoint>().setGuildWarRedPointData(warStep);
  dispatchEvent(event::DRINK_NOTIF);
}

// -- The player's teams

void GuildWar::applyTroop(const Value& troop) {
  troopInfo.clear();
  for (const Value& team : troop) {
    if (team.empty()) continue;
    troopInfo[team["team_id"].toInt()] = {team["formation"].text(), team["player_id"].integer(),
                                          team["path"].toInt(), team["pet_id"].toInt()};
  }
}

void GuildWar::guildWarAddTeam(const Value& params, Done done) {
  ask(mid::GUILD_WAR_ADD_TEAM, params)
      .onOk([this](const Value& reply) { applyTroop(reply["troop"]); })
      .then(done);
}

void GuildWar::guildWarUpdateForce(const Value& params, Done done) {
  ask(mid::GUILD_WAR_UPDATE_FORCE, params)
      .onOk([this](const Value&) { hasUpdatedForce = true; })
      .then(done);
}

void GuildWar::guildWarChangePath(const Value& params, Done done) {
  ask(mid::GUILD_WAR_CHANGE_PATH, params)
      .onOk([this, params](const Value&) {
        for (int id : params["team_ids"].integers()) {
          if (troopInfo.contains(id)) troopInfo[id].path = params["path"].toInt();
        }
      })
      .then(done);
}

void GuildWar::guildWarLoadPath(const Value& params, Done done) {
  ask(mid::GUILD_WAR_LOAD_PATH, params)
      .onOk(
          [this](const Value& reply) { guildWarOtherPlayer = reply["other_player_info"].items(); })
      .then(done);
}

// -- The fights

void GuildWar::guildWarFightListUpdate(const Value& params, Done done) {
  ask(mid::GUILD_WAR_FIGHT_LIST, params)
      .onOk([this](const Value& reply) { applyQueues(reply); })
      .then(done);
}

void GuildWar::applyQueues(const Value& reply) {
  QueuePairing pairing;
  guildWarEnemyTotal = reply["enemy_team_num"].toInt();
  guildWarEnemyLeft = guildWarEnemyTotal - pairing.addEnemies(reply["enemy_queue"]);
  guildWarSelfTotal = reply["self_team_num"].toInt();
  guildWarSelfLeft = guildWarSelfTotal - pairing.addOwn(reply["self_queue"]);
  guildWarFinishList = pairing.pairsOf(QueuePairing::Finished);
  guildWarFightList = pairing.pairsOf(QueuePairing::Fighting);
  guildWarWaitList = pairing.pairsOf(QueuePairing::Waiting);
}

void GuildWar::guildWarReplay(const Value& params, Done done) {
  ask(mid::GUILD_WAR_REPLAY, params).then(done);
}

void GuildWar::guildWarRank(const Value& params, Done done) {
  ask(mid::GUILD_WAR_RANK, params)
      .onOk([this](const Value& reply) { applyRanks(reply); })
      .then(done);
}

void GuildWar::applyRanks(const Value& reply) {
  rankData = Value::record();
  for (const WarRankPart& part : warRankParts) {
    const Value& told = reply[part.field];
    if (told.empty()) continue;
    Value own = told["my_rank"].empty() ? Value() : told["my_rank"];
    if (own.isRecord() && part.score) own.set("score", own[part.score]);
    Value& group = rankData.edit(std::to_string(part.type));
    group.set("type", part.type).set("title", tr(part.groupTitle));
    group.edit("subList").add({{"info_text", tr(part.infoText)},
                               {"sub_type", part.subType},
                               {"title", tr(part.title)},
                               {"rankList", told["rank_list"]},
                               {"myRank", own}});
  }
  rankType = RankType::FIGHT_PREPARE;
  for (int type : {RankType::GUILD_WIN, RankType::BATTLE, RankType::FIGHT_PREPARE}) {
    if (rankData.has(std::to_string(type))) rankType = type;
  }
}

void GuildWar::addGuildBuff(const Value& params, Done done) {
  ask(mid::GUILD_WAR_ADD_BUFF, params)
      .onOk([this](const Value& reply) { buffsInfo_.set("self_buff_info", reply["buff_infos"]); })
      .then(done);
}

MODEL(GuildWar)

void GuildWarRedPoint::setGuildWarRedPointData(int step) {
  if (step == 0) return;
  nextStep_ = step;
  persist();
}

RECORD(GuildWarRedPoint, "guildWarRedPoint")

}  // namespace vyn
