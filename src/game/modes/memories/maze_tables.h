#pragma once

#include "base/data/config_table.h"
#include "game/modes/common/fog_grid.h"

// The mazes of the memories of school: whose they are, their floors, and who guards them.
namespace vyn {

inline constexpr int memoriesFunction = 131;
inline constexpr int finalMazeFloor = 3;

// Kinds of grids besides those of MazeType.
inline constexpr int mazeMonster = 1, mazeRival = 7, mazeWall = 8;

FogGrid mazeGrid();
Passage mazePassage(int kind);
int mazeKeyOf(int kind);  // the item that opens a closed box; 0 for all else

// By the heroine's id.
struct MazePartnerCampaignTable : ConfigTable {
  using Groups = std::vector<std::vector<int>>;  // a group for each floor
  Column<Groups> monsterBattleIDs{this, "monster_battle_id"};
  Column<std::vector<int>> awards{this, "award_show"}, banList{this, "ban_hero_id"};
  MazePartnerCampaignTable() { parse("maze_partner_campaign"); }

  int monsterDisplay(int battleID) const;  // who stands for it on the map; 0 for none
  int campaignDesc(int) const { return 0; }

 private:
  Column<Groups> displays_{this, "monster_display"};
};

// The guardians.
struct MazeCampaignTable : ConfigTable {
  Column<int> bossName{this, "name"};
  Column<std::string> campaignDesc{this, "campaign_des"};
  Column<int> fightID{this, "fight_id"}, modelID{this, "model_id"}, tableID{this, "monster_id"};
  MazeCampaignTable() { parse("maze_campaign", "boss_id"); }

  std::vector<int> skills(int id) const;

 private:
  NumberedColumn<int> skill_{this, "skill", 4};
};

struct MazeFloorTable : ConfigTable {
  Column<int> arenaPlayerModel{this, "arena_player_display"};
  Column<std::vector<int>> tiliCost{this, "energy_cost"};  // monsters, the guardian, a rival
  Column<int> tableID{this, "table_id"};                   // its guardian
  MazeFloorTable() { parse("maze_floor"); }

  int costOf(int floor, int kind) const;
};

TABLE(MazePartnerCampaignTable, mazePartnerCampaign)
TABLE(MazeCampaignTable, mazeCampaign)
TABLE(MazeFloorTable, mazeFloor)

// Crystals for the next revival of a walk.
int mazeRevivalCost(int timesBefore);

}  // namespace vyn
