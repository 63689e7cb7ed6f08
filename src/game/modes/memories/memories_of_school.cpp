#include "game/modes/memories/memories_of_school.h"

#include "base/models/merge.h"
#include "game/modes/common/wounds.h"
#include "game/state/player/self_player.h"
#include "names/MazeType.h"
#include "names/mid.h"

namespace vyn {

MODEL(MemoriesOfSchool)

namespace {

Value recordOr(const Value& given) { return given ? given : Value::record(); }

Value unhurtStatus() {
  return {{"health", 0}, {"is_reborn", 0}, {"player_id", selfPlayer().playerID}};
}

}  // namespace

// -- Replies

bool MemoriesOfSchool::applyMaze(const Value& reply) {
  update(baseInfo, reply["base_info"]);
  const Value& maze = reply["maze_info"];
  if (!maze) return false;
  if (maze.has("map_open")) mazeFog.clear();
  for (const auto& [grid, flag] : maze["map_open"].fields()) {
    if (flag.toInt() == 1) mazeFog.insert(Value(grid).toInt());
  }
  update(mapInfo, maze["maze_map"]);
  update(enemyInfos, maze["enemy_grids_info"]);
  return true;
}

bool MemoriesOfSchool::applyWalk(const Value& reply) {
  if (!applyMaze(reply)) return false;
  dropsInfo = recordOr(reply["drops_info"]);
  initHeroStatus(reply["heroes_status"]);
  return true;
}

// What the reply leaves out stays as it was, such as where she stands.
void MemoriesOfSchool::applyProgress(const Value& reply) {
  if (reply["base_info"].isRecord()) tableMerge(baseInfo, reply["base_info"]);
  update(dropsInfo, reply["drops_info"]);
}

void MemoriesOfSchool::endWalk(const Value& reply) {
  update(baseInfo, reply["base_info"]);
  update(dropsInfo, reply["drops_info"]);
  mazeFog.clear();
  mapInfo = Value::list();
  enemyInfos = Value::record();
  heroStatus = noHeroStatus();
}

void MemoriesOfSchool::setKind(int grid, int kind) {
  if (!mapInfo[grid - 1].isNothing()) mapInfo.edit(size_t(grid - 1)) = kind;
}

void MemoriesOfSchool::clearGrid(int grid) {
  setKind(grid, MazeType::EMPTY);
  mazeFog.insert(grid);
}

// -- The walk

void MemoriesOfSchool::getInfo(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_GET_INFO, params)
      .onOk([this](const Value& reply) {
        if (applyWalk(reply)) maxFloorInfo = recordOr(reply["max_floor_info"]);
      })
      .then(done.onlyOk());
}

void MemoriesOfSchool::startGame(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_START_GAME, params)
      .onOk([this](const Value& reply) { applyWalk(reply); })
      .then(done.onlyOk());
}

void MemoriesOfSchool::enterNextFloor(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_ENTER_NEXT_FLOOR, params)
      .onOk([this, revived = baseInfo["reborn_times"].toInt()](const Value& reply) {
        applyMaze(reply);
        if (!baseInfo.has("reborn_times")) baseInfo.set("reborn_times", revived);
      })
      .then(done.onlyOk());
}

void MemoriesOfSchool::openBox(const Value& params, Done done) {
  const int grid = params["grid_pos"].toInt(), key = mazeKeyOf(kindAt(grid));
  Ask request(*this, mid::MEMORIES_OF_SCHOOL_OPEN_BOX, params);
  if (key != 0) request.spend(key, 1);
  request.grant("awards")
      .onOk([this, grid](const Value& reply) {
        applyProgress(reply);
        if (kindAt(grid) == MazeType::SMALL_BOX) setKind(grid, MazeType::SMALL_BOX_OPEN);
        if (kindAt(grid) == MazeType::BIG_BOX) setKind(grid, MazeType::BIG_BOX_OPEN);
      })
      .then(done.onlyOk());
}

void MemoriesOfSchool::saveMap(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_SAVE_MAP, params).then(done.onlyOk());
}

void MemoriesOfSchool::updateMapInfo(const std::vector<int>& map, int pos, Done done) {
  const std::vector<int> opened =
      changedGrids(map, [this](int grid) { return mazeFog.contains(grid) ? 1 : 0; });
  ask(mid::MEMORIES_OF_SCHOOL_SAVE_MAP, {{"open_grids", opened}, {"now_pos", pos}})
      .onOk([this, opened, pos](const Value&) {
        mazeFog.insert(opened.begin(), opened.end());
        baseInfo.set("now_pos", pos);
      })
      .then(done.onlyOk());
}

void MemoriesOfSchool::abandonGame(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_ABANDON_GAME, params)
      .onOk([this](const Value& reply) { endWalk(reply); })
      .then(done.onlyOk());
}

void MemoriesOfSchool::getFinalAward(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_GET_FINAL_AWARD, params)
      .grant("awards")
      .onOk([this](const Value& reply) {
        maxFloorInfo.set(std::to_string(heroine()), finalMazeFloor);
        endWalk(reply);
      })
      .then(done.onlyOk());
}

Value MemoriesOfSchool::getLocalParams() const {
  Value open = Value::record();
  for (int grid : mazeFog) open.set(std::to_string(grid), 1);
  return {
      {"base_info", baseInfo},
      {"drops_info", dropsInfo},
      {"maze_info", {{"enemy_grids_info", enemyInfos}, {"map_open", open}, {"maze_map", mapInfo}}}};
}

// -- Fights

void MemoriesOfSchool::getEnemyInfo(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_GET_ENEMY_INFO, params)
      .onOk([this](const Value& reply) {
        setTempEnemiesInfo(reply["enemy_info"]["enemy_status"], reply["enemy_info"]["round"]);
      })
      .then(done.onlyOk());
}

void MemoriesOfSchool::setTempEnemiesInfo(const Value& status, const Value& round) {
  tempEnemiesInfo = recordOr(status);
  currentRound = round.toInt(1);
}

void MemoriesOfSchool::getPlayerInfo(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_GET_ENEMY_INFO, params).then(done);
}

void MemoriesOfSchool::getMonsterInfos(const Value& params) {
  ask(mid::MEMORIES_OF_SCHOOL_GET_MONSTER_INFO, params);
}

void MemoriesOfSchool::startFight(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_START_FIGHT, params).then(done.onlyOk());
}

void MemoriesOfSchool::fightMonster(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_FIGHT_MONSTER, params)
      .onOk([this, params](const Value& reply) {
        updateHeroStatus(params["heroes_status"]);
        applyProgress(reply);
        if (params["is_win"].toInt() != 1) return;
        const int grid = params["grid_pos"].toInt();
        if (kindAt(grid) == MazeType::GUARDIAN) {
          Value& best = maxFloorInfo.edit(std::to_string(heroine()));
          best = std::max(best.toInt(), floor());
        }
        clearGrid(grid);
      })
      .then(done);
}

void MemoriesOfSchool::fightPlayer(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_FIGHT_PLAYER, params)
      .grant("awards", Show::ByCaller)
      .onOk([this, grid = params["grid_pos"].toInt()](const Value& reply) {
        updateHeroStatus(reply["battle_info"]["health_status"]["team_A"]);
        applyProgress(reply);
        if (reply["battle_info"]["star"].toInt() > 0) clearGrid(grid);
      })
      .then(done.onlyOk());
}

// -- Heroes

const std::vector<int>& MemoriesOfSchool::getBanList() {
  if (heroine() != 0) banList = tables::mazePartnerCampaign->banList(heroine());
  return banList;
}

void MemoriesOfSchool::initHeroStatus(const Value& statuses) {
  if (!statuses) return;
  heroStatus = noHeroStatus();
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    const std::string id = std::to_string(hero->getHeroID());
    heroStatus.edit("self_list").set(id, unhurtStatus());
    if (statuses.has(id)) updateHeroStatus({{id, statuses[id]}});
  }
}

void MemoriesOfSchool::updateHeroStatus(const Value& statuses) {
  Value changed;
  updateWounds(changed, statuses);
  for (auto [id, status] : changed.fields()) {
    status.set("health", 1).set("player_id", selfPlayer().playerID);
    heroStatus.edit("self_list").set(id, status);
  }
}

void MemoriesOfSchool::rebornHero(const Value& params, Done done) {
  ask(mid::MEMORIES_OF_SCHOOL_REBORN_HERO, params)
      .onOk([this, id = params["partner_id"].text()](const Value&) {
        baseInfo.set("reborn_times", baseInfo["reborn_times"].toInt() + 1);
        if (heroStatus["self_list"].has(id)) heroStatus.edit("self_list").set(id, unhurtStatus());
      })
      .then(done.onlyOk());
}

}  // namespace vyn
