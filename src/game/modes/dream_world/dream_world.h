#pragma once

#include "base/models/model.h"
#include "game/modes/dream_world/dream_tables.h"

namespace vyn {

class Hero;
class Pet;

// The dream world as the server has sent it: tickets, the current walk, its fog and the events that
// wait, and the tasks. `done` runs only on success.
class DreamWorld : public BaseModel {
 public:
  // An event that is under way, with the map as its window has it.
  struct MapInfo {
    std::optional<int> grid_id = {}, event_idx = {};
    std::optional<std::vector<int>> map = {};  // the fog flags
    std::optional<int> pos = {};               // the figure's grid
    Value extra_data = {};
  };

  void loadInfo(Done done);
  void startExplore(int kind, Done done);  // of DreamWorldType
  void getMap(Done done);
  void updateMapInfo(const MapInfo& info, Done done = {});
  // With awards, `done` follows their list and has no reply.
  void dealEvent(const MapInfo& info, Done done = {}, Done failed = {});
  void resetCoolTime(const Value& params, Done done);
  void giveUpExplore(Done done = {});
  void getTaskList(Done done);                                    // runs after a failure too
  void getTaskAward(int kind, int taskID, int index, Done done);  // the index counts from 1

  void setMapInfo(const MapInfo& info);  // only what it has
  MapInfo& getMapInfo() { return tempInfo; }
  void dealWithMapDetail(const Value& list);

  int floor() const { return baseInfo["current_floor"].toInt(); }
  int eventAt(int grid) const;  // its place among the cell's events; 0 for none
  const Value& tasksOf(int kind) const;

  // Everybody at full strength. These change what they are given, so give them copies.
  static void formatNewHeros(const std::vector<Ref<Hero>>& heroes);
  static void formatNewPets(const std::vector<Ref<Pet>>& pets);

  // is_going: 0 no walk, 1 at the floor's start, else the figure's grid.
  Value baseInfo = Value::record();
  int mapType = 0, ticketNum = 0;
  Value mapDetail = Value::list();
  // By grid, the first at 0. 1 is fogged.
  std::vector<int> mazeFog, eventIndex;
  Value mapRoles = Value::record(), coolTimeInfo = Value::record(), taskList;
  MapInfo tempInfo;
  struct {
    int pos = 0, grid_id = 0;
  } lastEventInfo;
  bool autoEvent = false;  // the map goes on with the cell of the last event when it opens

 private:
  void applyBaseInfo(const Value& reply);
  void applyState(const Value& reply);
  void applyMap(const Value& reply);
  void applyEventResult(int grid, const Value& reply, const Done& done);
  void leaveMap();
  std::vector<int> openedGrids(const MapInfo& info) const;
};

}  // namespace vyn
