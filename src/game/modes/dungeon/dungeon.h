#pragma once

#include "base/models/model.h"
#include "base/requests/load_once.h"
#include "game/state/progress/map_tables.h"

namespace vyn {

// A stage of a dungeon. Of one that the server hasn't sent, only the id is known.
struct DungeonStage {
  int stageID = 0;
  int64_t playerID = 0;
  std::string playerName = {};
  int64_t startTime = 0, endTime = 0;
};

// A map that is open for a while, and is cleared stage by stage.
class DungeonItem {
 public:
  void populate(const Value& entry);

  bool isOpen() const { return isOpen_; }
  int getMapID() const { return mapID_; }
  int getPassedStageID() const { return progress_.passed_stage_id; }
  int getCurrentStageID() const { return progress_.current_stage_id; }
  int64_t getStartTime() const { return startTime_; }
  int64_t getEndTime() const { return endTime_; }
  int getNextOpenDay() const;  // a day that has begun counts; 0 once it has started
  std::optional<int> getDungeonType() const { return tables::map->dungeonType(mapID_); }
  std::vector<MapTable::DropNote> getDropInfo() const { return tables::map->dropInfo(mapID_); }
  const std::vector<DungeonStage>& getStages() const { return stages_; }
  int getStageIdx(int stageID) const;  // from 1; -1 for one that it doesn't have

  void pass(int stageID);

 private:
  bool isOpen_ = false;
  int mapID_ = 0;
  MapProgress progress_;
  int64_t startTime_ = 0, endTime_ = 0;
  std::vector<DungeonStage> stages_;
};

// The player's dungeons, which open and close by the server's calendar.
class Dungeon : public BaseModel {
 public:
  Dungeon();
  void onRegister() override;

  void load(bool reset, Done done = {});
  std::vector<DungeonItem> getOpenDungeonItems() const;
  DungeonItem* getDungeonItemByID(int mapID);  // or null

 private:
  std::vector<DungeonItem> items_;
  LoadOnce once_;
};

}  // namespace vyn
