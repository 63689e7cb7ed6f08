#include "game/arenas/academy/academy_arena.h"

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {
MODEL(AcademyArena)

namespace {

Value teamToSave(const AcademyTeam& team) {
  Value told{{"team_id", team.id}, {"table_ids", team.tableIDs}, {"total_force", team.totalForce}};
  if (team.mapID) told.set("map_id", *team.mapID);
  return told;
}

}  // namespace

// -- The season

void AcademyArena::getInfo(Done done) {
  ask(mid::ACADEMY_GET_INFO).onOk([this, done](const Value& reply) {
    stage = static_cast<AcademyStage>(reply["god_war_info"]["stage"].toInt());
    hasSignup = reply["player_info"]["is_signed"].toInt() > 0;
    battleMapInfo = reply["battle_map_info"];
    if (!battleMapInfo) return done();
    applyMap();
    getRecruitList(done);
  });
}

void AcademyArena::applyMap() {
  const Value& map = battleMapInfo;
  const int64_t self = selfPlayer().playerID;
  applyPoints(map["player_info"]);
  baseMapId = map["player_info"]["base_map_id"].toInt();
  phase = static_cast<AcademyPhase>(map["base_info"]["phase"].toInt());
  round = map["base_info"]["round"].toInt();
  phaseEnd = map["base_info"]["phase_end_time"].integer();

  areaInfo.clear();
  score.clear();
  for (const auto& [id, told] : map["map_info"].fields()) {
    areaInfo[Value(id).toInt()] = {.owner = told["owner"].integer(),
                                   .produces = told["start_production"].number() > 0,
                                   .kind = told["land_id"].toInt(),
                                   .teams = static_cast<int>(told["teams"].size())};
    ++score[told["owner"].integer()];
  }
  markLinkedLands(areaInfo, self, baseMapId);
  occupy = heldRegions(areaInfo, self);
  buffCount = countBuffLands(areaInfo, self);

  commandList = AcademyCommand::listFrom(map["cmd_list"]);
  visitedList = map["visited_place"].integers();
  visitedList.push_back(baseMapId);
  enermyInfo.clear();
  for (const auto& [id, told] : map["player_infos"].fields()) {
    enermyInfo[Value(id).integer()] = {told["base_map_id"].toInt(), told["player_name"].text()};
  }
}

void AcademyArena::applyPoints(const Value& told) {
  update(playerInfo.actionPoint, told["action_point"]);
  update(playerInfo.summonPoint, told["summon_point"]);
  update(playerInfo.agilityPoint, told["agility_point"]);
  update(playerInfo.sxNum, told["sx_num"]);
}

void AcademyArena::signup(Done done) {
  ask(mid::ACADEMY_SIGN_UP).onOk([this](const Value&) { hasSignup = true; }).then(done.onlyOk());
}

bool AcademyArena::isOwned(int id) const {
  return areaInfo.contains(id) && land(id).owner == selfPlayer().playerID;
}

std::optional<engine::Color> AcademyArena::getColor(int id) const {
  const auto owner = enermyInfo.find(land(id).owner);
  if (owner == enermyInfo.end()) return {};
  return getColor2(owner->second.baseMapId);
}

std::optional<engine::Color> AcademyArena::getColor2(int base) {
  constexpr engine::Color colors[] = {
      {255, 100, 235}, {255, 255, 0}, {0, 255, 0}, {0, 255, 255}, {255, 150, 0}};
  const int home = tables::academyArenaMap->type(base) - AcademyArenaMapTable::firstHomeRegion;
  if (home < 0 || home >= std::ssize(colors)) return {};
  return colors[home];
}

AcademyYield AcademyArena::getResourceInc() const {
  return yieldOfLands(areaInfo, selfPlayer().playerID);
}

// -- Recruits and teams

Ref<Hero> AcademyArena::newAcademyHero(int tableID) {
  return academyHero(tableID, selfPlayer().getHeroIgnoreAwaken(tableID));
}

int64_t AcademyArena::calcuCe(const std::vector<int>& tableIDs) {
  int64_t force = 0;
  for (int id : tableIDs) force += newAcademyHero(id)->getZhandouli();
  return force;
}

void AcademyArena::getRecruitList(Done done) {
  ask(mid::ACADEMY_RECRUIT_LIST)
      .onOk([this](const Value& reply) {
        recruitHeros.clear();
        for (const auto& [key, told] : reply["recruit_partners"].fields()) {
          const int id = Value(key).toInt();
          if (!tables::hero->has(id)) continue;
          recruitHeros[id] = {told["health"].number() > 0, told["hp"].number(),
                              told["total_hp"].number()};
        }
      })
      .then(done.onlyOk());
}

void AcademyArena::recruit(int tableID, Done done) {
  ask(mid::ACADEMY_RECRUIT, {{"table_id", tableID}})
      .onOk([this, tableID](const Value& reply) {
        applyPoints(reply["player_info"]);
        recruitHeros[tableID] = {};
      })
      .then(done.onlyOk());
}

std::vector<AcademyTeam> AcademyArena::teamsFrom(const Value& list) {
  std::vector<AcademyTeam> teams;
  for (const Value& told : list) {
    AcademyTeam team{told["team_id"].toInt(), told["table_ids"].integers(),
                     told["total_force"].integer()};
    if (told.has("map_id")) team.mapID = told["map_id"].toInt();
    std::erase_if(team.tableIDs, [](int id) { return !tables::hero->has(id); });
    teams.push_back(team);
  }
  return teams;
}

void AcademyArena::loadTeam(int land, Done done) {
  ask(mid::ACADEMY_TEAM_LIST, {{"map_id", land}}).onOk([done](const Value& reply) {
    done(error::OK, reply["teams_info"]);
  });
}

void AcademyArena::getAllTeam(Done done) {
  ask(mid::ACADEMY_TEAM_LIST)
      .onOk([this](const Value& reply) { applyTeams(reply); })
      .then(done.onlyOk());
}

void AcademyArena::adjustTeam(int teamID, const std::vector<int>& tableIDs, int64_t totalForce,
                              Done done) {
  Value saved = Value::list();
  // Copies: after a refusal the teams must be as they were.
  for (AcademyTeam team : teamInfo) {
    if (team.mapID.value_or(baseMapId) != baseMapId) continue;
    const auto isTaken = [&](int hero) {
      return isInTable(tableIDs, hero) && lookUp(recruitHeros, hero).teamId == team.id;
    };
    if (team.id == teamID) {
      team.tableIDs = tableIDs;
      team.totalForce = totalForce;
    } else if (std::erase_if(team.tableIDs, isTaken) > 0) {
      team.totalForce = calcuCe(team.tableIDs);
    }
    saved.add(teamToSave(team));
  }
  if (teamID == AcademyTeam::newTeam)
    saved.add(teamToSave({0, tableIDs, totalForce}).set("is_new", 1));
  ask(mid::ACADEMY_SAVE_TEAM, {{"teams", saved}, {"map_id", baseMapId}})
      .onOk([this](const Value& reply) { applyTeams(reply); })
      .then(done.onlyOk());
}

void AcademyArena::applyTeams(const Value& reply) {
  teamInfo = teamsFrom(reply["teams_info"]);
  initHeroInTeam();
}

void AcademyArena::initHeroInTeam() {
  for (auto& [id, recruit] : recruitHeros) {
    recruit.act = false;
    recruit.teamId.reset();
  }
  for (const AcademyTeam& team : teamInfo) {
    const bool isBusy = team.mapID != baseMapId || getCommandInfo(team.id);
    for (int id : team.tableIDs) {
      const auto found = recruitHeros.find(id);
      if (found == recruitHeros.end()) continue;
      if (isBusy) {
        found->second.act = true;
      } else {
        found->second.teamId = team.id;
      }
    }
  }
}

// -- Commands

std::optional<int> AcademyArena::getCommandInfo(int teamID) const {
  for (const AcademyCommand& command : commandList) {
    if (isInTable(command.teams, teamID)) return command.to;
  }
  return {};
}

// The server replaces the whole command for a pair of lands, so its earlier teams are sent again.
void AcademyArena::move(int from, int to, std::vector<int> teams, Done done) {
  for (const AcademyCommand& command : commandList) {
    if (command.from != from || command.to != to) continue;
    for (int team : command.teams) {
      if (!isInTable(teams, team)) teams.push_back(team);
    }
  }
  sendCommands({{from, to, std::move(teams)}}, done);
}

void AcademyArena::cancelTeam(std::vector<int> teams, Done done) {
  std::vector<AcademyCommand> changed;
  for (AcademyCommand command : commandList) {
    const auto isWithdrawn = [&teams](int team) { return isInTable(teams, team); };
    if (std::erase_if(command.teams, isWithdrawn) > 0) changed.push_back(command);
  }
  sendCommands(changed, done);
}

void AcademyArena::sendCommands(const std::vector<AcademyCommand>& commands, Done done) {
  ask(mid::ACADEMY_MOVE_COMMAND, {{"cmds", AcademyCommand::toList(commands)}})
      .onOk([this](const Value& reply) {
        commandList = AcademyCommand::listFrom(reply["cmd_list"]);
        applyPoints(reply["player_info"]);
      })
      .then(done.onlyOk());
}

// -- Records

void AcademyArena::getRecordList(Done done) {
  ask(mid::ACADEMY_RECORD_LIST)
      .onOk([this](const Value& reply) {
        recordPlayer = reply["player_infos"];
        recordList = reply["record_list"];
      })
      .then(done.onlyOk());
}

void AcademyArena::getRecordDetail(const Value& recordID, Done done) {
  ask(mid::ACADEMY_RECORD_DETAIL, {{"record_id", recordID}}).then(done.onlyOk());
}

void AcademyArena::getRecord(const Value& recordID, int fight, Done done) {
  ask(mid::ACADEMY_RECORD, {{"record_id", recordID}, {"sub_record_id", fight}}).then(done);
}

}  // namespace vyn
