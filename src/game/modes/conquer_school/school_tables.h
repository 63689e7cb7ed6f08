#pragma once

#include "base/data/config_table.h"
#include "game/state/attributes/conquer_tables.h"

namespace vyn {

struct BattleSetup;

constexpr int inspireBuff = 1, maxConquerPurchases = 10;

// The first row is the player's inspiration; the others are what a stage's buff_id names.
struct ConquerSchoolBuffTable : ConfigTable {
  Column<std::vector<int>> buff{this, "buff"};
  Column<std::string> buffDesc{this, "buff_desc"}, buffIcon{this, "buff_icon"};
  ConquerSchoolBuffTable() { parse("conquer_school_buff"); }
};

// Each time round the ladder its defenders are stronger.
struct ConquerSchoolLoopTable : ConfigTable {
  Column<double> ratio{this, "ratio"};
  Column<int> rewardItem{this, "reward_item"}, rewardItemNum{this, "reward_item_num"};
  ConquerSchoolLoopTable() { parse("conquer_school_loop", "loop_id"); }
};

TABLE(ConquerSchoolBuffTable, conquerSchoolBuff)
TABLE(ConquerSchoolLoopTable, ConquerSchoolLoop)

// How many enemy teams a stage has.
int conquerTeamCount(int stage);
void scaleDefenders(BattleSetup& setup, int loopID);

}  // namespace vyn
