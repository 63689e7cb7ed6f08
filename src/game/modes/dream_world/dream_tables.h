#pragma once

#include <array>

#include "engine/core/value.h"
#include "game/modes/common/dialogue_table.h"
#include "game/modes/common/fog_grid.h"

// The floors of the dream world, what stands on them, its dialogues and its tasks.
namespace vyn {

inline constexpr FogGrid dreamGrid{26, 20};
inline constexpr int dreamFloors = 3;
inline constexpr int dreamWorldFunction = 130;

// A column and its twin "hard_...": what the story map has, and what the challenge map. 0 is none.
class PerMapKind {
 public:
  PerMapKind(const ConfigTable* table, const std::string& name)
      : story_(table, name), challenge_(table, "hard_" + name) {}
  std::array<int, 2> operator()(int id) const { return {story_(id), challenge_(id)}; }
  int operator()(int id, int mapType) const;

 private:
  Column<int> story_, challenge_;
};

class DreamWorldMapTable {
 public:
  DreamWorldMapTable();
  // Ids of the cell table, by grid from the bottom row up. Empty for a floor that there isn't.
  const std::vector<int>& getCells(int floor) const { return lookUp(floors_, floor); }
  int cellAt(int floor, int grid) const;

 private:
  std::map<int, std::vector<int>> floors_;
};

struct DreamWorldMapCellTable : ConfigTable {
  // Types above 0 may have events.
  static constexpr int door = -2, wall = -1, lastBox = 3, lastWithShadow = 5;
  Column<int> type{this, "type"};
  // By layer; the first is the ground.
  Column<std::vector<int>> resID{this, "resource_id"};
  Column<std::vector<double>> resScale{this, "resource_scale"};
  Column<std::vector<double>> resPosX{this, "resource_pos_x"}, resPosY{this, "resource_pos_y"};
  Column<int> model{this, "model"};
  Column<double> modelScale{this, "scale"};
  Column<std::string> modelDialogue{this, "model_dialogue"};
  Column<std::vector<int>> events{this, "events"};  // one after the other
  DreamWorldMapCellTable() { parse("dreamworld_map_cell"); }

  bool isBox(int id) const { return type(id) >= 1 && type(id) <= lastBox; }
  Passage passage(int id, bool hasEvent) const;
};

struct DreamWorldMapEventTable : ConfigTable {
  Column<int> cellID{this, "cell_id"};
  Column<int> eventType{this, "event_type"};  // of DreamWorldEventType
  PerMapKind battleID{this, "battle_id"}, giftID{this, "gift_id"};
  Column<int> dialogueID{this, "dialogue_id"};
  DreamWorldMapEventTable() { parse("dreamworld_map_event", "event_id"); }
};

// By floor, as column and row.
struct DreamWorldMapReplayTable : ConfigTable {
  Column<std::vector<int>> startPoint{this, "start_id"}, endPoint{this, "end_id"};
  DreamWorldMapReplayTable() { parse("dreamworld_map_replay"); }

  // Where the figure stands, by the base info's is_going.
  GridCell placeOf(int floor, int isGoing) const;
};

struct DreamWorldResourceTable : ConfigTable {
  // Variants; of a box, the closed and the open look.
  Column<std::vector<std::string>> path{this, "png_path"};
  DreamWorldResourceTable() { parse("dreamworld_map_resource"); }
};

// The lines of all dialogues.
struct DreamWorldStoryTable : ChoiceTalkTable {
  Column<int> trends{this, "trends"};
  // Whose favour the line wins, and how much.
  Column<std::vector<int>> favorCharacter{this, "favor_character"}, favorParam{this, "favor_param"};
  DreamWorldStoryTable() { parse("dreamworld_story"); }
};

// Dialogues that take another's place once characters have enough favour.
struct DreamWorldMapStoryBranchTable : ConfigTable {
  struct Branch {
    int replaceID;
    std::vector<int> characterID, favorMin;
  };
  DreamWorldMapStoryBranchTable() { parse("dreamworld_story_branch", "main_id"); }

  std::vector<Branch> getReplaceDialogueID(int mainID) const;
  // The first branch that fits, else the dialogue itself. `roles` is the favour by character.
  int choose(int mainID, const engine::Value& roles) const;

 private:
  Column<int> dialogue_{this, "dialogue_id"};
  Column<std::vector<int>> characters_{this, "favor_character"}, min_{this, "favor_min"};
};

struct DreamWorldDiaryTable : ConfigTable {
  Column<int> dialogueID{this, "dialogue_id"};
  DreamWorldDiaryTable() { parse("dreamworld_story_diary", "item_id"); }
};

struct DreamTaskColumns : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> taskNum{this, "task_num"};
  PerMapKind item{this, "item"}, itemNum{this, "item_num"}, title{this, "title"};
};

// The story's rows, read as tasks. No screen shows them.
struct DreamWorldMapMissionTable : DreamTaskColumns {
  DreamWorldMapMissionTable() { parse("dreamworld_story"); }
};

struct DreamWorldTaskTable : DreamTaskColumns {
  Column<std::string> desc{this, "desc"};
  Column<std::string> counts{this, "counts"};  // for the server: story, battle, chest or floor
  DreamWorldTaskTable() { parse("dreamworld_mission"); }
};

TABLE(DreamWorldMapTable, dreamWorldMapTable)
TABLE(DreamWorldMapCellTable, dreamWorldMapCellTable)
TABLE(DreamWorldMapEventTable, dreamWorldMapEventTable)
TABLE(DreamWorldMapReplayTable, dreamWorldMapReplayTable)
TABLE(DreamWorldResourceTable, dreamWorldMapResourceTable)
TABLE(DreamWorldStoryTable, dreamWorldStoryTable)
TABLE(DreamWorldMapStoryBranchTable, dreamWorldMapStoryBranchTable)
TABLE(DreamWorldDiaryTable, dreamWorldDiaryTable)
TABLE(DreamWorldMapMissionTable, dreamWorldMapMissionTable)
TABLE(DreamWorldTaskTable, dreamWorldTaskTable)

}  // namespace vyn
