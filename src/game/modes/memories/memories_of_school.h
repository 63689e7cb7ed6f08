#pragma once

#include <set>

#include "base/models/model.h"
#include "game/modes/memories/maze_tables.h"

namespace vyn {

// Its kind of team selection, above those of SelectTeamType.
inline constexpr int mazeTeamType = 131;

// The maze of one heroine's memories as the server has sent it, and the life that the heroes have
// left in it. `done` runs only on success, unless its line says otherwise.
class MemoriesOfSchool : public BaseModel {
 public:
  void getInfo(const Value& params, Done done = {});
  void startGame(const Value& params, Done done = {});  // {hero_id}
  void enterNextFloor(const Value& params, Done done = {});
  void openBox(const Value& params, Done done = {});     // {grid_pos}
  void rebornHero(const Value& params, Done done = {});  // {partner_id}
  void saveMap(const Value& params, Done done = {});
  // `map` has a flag for each grid: 1 is open.
  void updateMapInfo(const std::vector<int>& map, int pos, Done done = {});
  void getEnemyInfo(const Value& params, Done done = {});  // {grid_pos}
  void getPlayerInfo(const Value& params, Done done);      // runs after a failure too
  void startFight(const Value& params, Done done = {});
  void fightMonster(const Value& params, Done done);  // runs after a failure too
  void fightPlayer(const Value& params, Done done = {});
  void abandonGame(const Value& params, Done done = {});
  void getFinalAward(const Value& params, Done done = {});
  void getMonsterInfos(const Value& params);

  int heroine() const { return baseInfo["hero_id"].toInt(); }  // 0 for none
  int floor() const { return baseInfo["now_floor"].toInt(); }
  int kindAt(int grid) const { return mapInfo[grid - 1].toInt(); }
  const std::vector<int>& getBanList();

  // {self_list, rent_list}, each as in modes/common/wounds.h.
  const Value& getHeroStatus() const { return heroStatus; }
  void initHeroStatus(const Value& statuses);
  void updateHeroStatus(const Value& statuses);

  // Of the monsters that were last asked for: their wounds by table id, and the wave.
  void setTempEnemiesInfo(const Value& status, const Value& round);
  std::pair<Value, int> getTempEnemiesInfo() const { return {tempEnemiesInfo, currentRound}; }
  void setBattleGrid(int grid) { battleGrid = grid; }
  int getBattleGrid() const { return battleGrid; }
  std::pair<Value, std::set<int>> getMapInfos() const { return {mapInfo, mazeFog}; }
  Value getLocalParams() const;  // in the shape of getInfo's reply

  Value baseInfo = Value::record();
  Value mapInfo = Value::list();  // the kind of each grid
  std::set<int> mazeFog;          // the grids that are open
  Value enemyInfos = Value::record(), dropsInfo = Value::record();
  Value maxFloorInfo = Value::record();  // by heroine
  Value heroStatus = noHeroStatus();
  std::vector<int> banList;
  Value tempEnemiesInfo = Value::record();
  int currentRound = 1, battleGrid = 0;

 private:
  static Value noHeroStatus() {
    return {{"self_list", Value::record()}, {"rent_list", Value::record()}};
  }
  bool applyMaze(const Value& reply);
  bool applyWalk(const Value& reply);
  void applyProgress(const Value& reply);
  void endWalk(const Value& reply);
  void setKind(int grid, int kind);
  void clearGrid(int grid);
};

}  // namespace vyn
