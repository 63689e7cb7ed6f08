#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// Maps are runs of stages, and most follow one another in a chain. A map's id is a multiple of
// 1000, and its stages lie in that thousand.
class MapTable : public ConfigTable {
 public:
  struct DropHero {
    std::optional<int> tableID, star, level;
  };
  struct DropNote {
    std::string icon, desc;
  };
  using Number = Column<std::optional<int>>;
  using Text = Column<std::optional<std::string>>;

  MapTable() { parse("map"); }

  Text name{this, "name"}, icon{this, "icon"}, sceneBackground{this, "scene_map"};
  Column<std::string> music{this, "music"};
  Number prevMapID{this, "prev_id"}, nextMapID{this, "next_id"}, firstStage{this, "first_stage"};
  Number mapType{this, "type"}, dungeonType{this, "dungeon_type"};
  Number dropRune{this, "drop_rune"}, dropEssence{this, "drop_essence"};
  Number openStoryID{this, "open_story_id"};
  Column<engine::Color> waterColor{this, "water_color", white},
      fireColor{this, "fire_color", white};
  Column<engine::Color> windColor{this, "wind_color", white}, godColor{this, "god_color", white};
  Column<engine::Color> devilColor{this, "devil_color", white};
  std::vector<DropHero> dropHero(int id) const;
  std::vector<DropNote> dropInfo(int id) const;

  // The chain. Its places count from 1.
  std::optional<int> firstInstance() const;
  const std::vector<int>& instances() const;
  std::optional<int> instanceAtIdx(int index) const;
  bool isOpenMapStory(int storyID) const;

 private:
  static constexpr engine::Color white{255, 255, 255, 255};

  Column<std::vector<std::string>> dropPartner_{this, "drop_partner"};
  NumberedColumn<std::string> dropIcon_{this, "drop_icon_", 3};
  NumberedColumn<std::string> dropDesc_{this, "drop_desc_", 3, {}, lines};
  mutable std::optional<std::vector<int>> chain_;
};

// The stages of maps that are cleared one after the other, such as the dungeons.
class StageTable : public ConfigTable {
 public:
  StageTable() { parse("stage"); }

  Column<int> mapID{this, "map_id"};
  Column<int> lev{this, "level"};  // of StageLevel
  Column<int> nextStageID{this, "next_id"};
  Column<int> getDropHeroID{this, "drop_hero"};  // who may be found there
  bool hasStage(int id) const { return has(id); }
  std::vector<int> stages(int map, int level) const;
  int lastStageAtLevel(int map, int level) const;  // 0 when it has none

 private:
  Index<int> ofMap_{&mapID};
};

// How far a map has been cleared.
struct MapProgress {
  int passed_stage_id = 0, current_stage_id = 0;

  // Moves on past a won stage, unless that or a later one was passed before. The run ends with the
  // map's last stage of that level.
  bool pass(int stage, int lastLevel);
};

TABLE(MapTable, map)
TABLE(StageTable, stage)

}  // namespace vyn
