#pragma once

#include "base/data/config_table.h"

namespace vyn {

constexpr int marchStages = 15, marchExtraChestStage = 9;

// How many stages may be swept from a level on: for each power of rateValue, the number at its
// place in sweepNum.
struct MarchAdvancedTable : ConfigTable {
  Column<std::vector<double>> rateValue{this, "rate_fight"};
  Column<std::vector<std::string>> sweepNum{this, "clean_numb"};
  MarchAdvancedTable() { parse("march_advance", "college_level"); }
};

// Where the stages and their boxes stand on the map.
struct MarchRoadTable : ConfigTable {
  Column<float> x{this, "x"}, y{this, "y"}, bx{this, "bx"}, by{this, "by"};
  Column<std::string> icon{this, "icon"};
  MarchRoadTable() { parse("march_road"); }
};

TABLE(MarchAdvancedTable, marchAdvanced)
TABLE(MarchRoadTable, marchRoad)

}  // namespace vyn
