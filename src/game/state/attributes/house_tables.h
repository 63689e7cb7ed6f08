#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The houses in which heroes live.
struct DormHouseTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> key{this, "key"};
  Column<int> maintype{this, "maintype"};  // of DormType
  Column<int> areaLength{this, "area_length"}, areaWidth{this, "area_width"};
  Column<int> areaHeight{this, "area_height"};
  Column<double> scale{this, "scale", 0.5};
  Column<std::vector<int>> comfort{this, "comfort"};  // required for each level
  Column<int> type{this, "type"};                     // which growth of an expansion it gets
  Column<std::vector<std::string>> attr{this, "attr"};
  Column<std::string> house{this, "house"}, bg{this, "bg"};
  DormHouseTable() { parse("dorm_house"); }
  const std::vector<int>& getIds() const { return ids(); }

  // 0 below the first level.
  int getHouseLevByComfort(int id, int reached) const {
    int level = static_cast<int>(comfort(id).size());
    while (level > 0 && nth(comfort(id), level) > reached) --level;
    return level;
  }
  // The extra growth of each main attribute for the heroes who live there, in per cent.
  std::vector<double> getAttrsGrowByLev(int id, int level) const {
    std::vector<double> growth;
    readList(nth(attr(id), level), ',', growth);
    return growth;
  }
};

// The levels to which a villa can be expanded. They continue where the house's own levels end.
struct DormExpandTable : ConfigTable {
  Column<int> area{this, "area"}, comfort{this, "comfort"};
  Column<std::vector<std::string>> attr{this, "attr"};  // by the type of the house
  Column<std::vector<int>> costItems{this, "cost_items"}, costNums{this, "cost_nums"};
  Column<int> costTimes{this, "cost_times"};  // seconds
  Column<std::string> bg{this, "bg"}, houseExpand{this, "house_expand"}, brand{this, "brand"};
  DormExpandTable() { parse("dorm_expand"); }

  static constexpr int levels = 3;
  // The growth at the highest level, up to the given one, that the comfort allows; empty for none.
  std::vector<double> getAttrsGrowByLev(int type, int reached, int expandLev) const {
    int level = std::min(expandLev, static_cast<int>(size()));
    while (level > 0 && comfort(level) > reached) --level;
    std::vector<double> growth;
    readList(nth(attr(level), type), ',', growth);
    return growth;
  }
  std::vector<std::string> getAttrsByType(int type) const {
    std::vector<std::string> all;
    for (int level = 1; level <= levels; ++level) all.push_back(nth(attr(level), type));
    return all;
  }
  std::vector<int> getComforts() const {
    std::vector<int> all;
    for (int level = 1; level <= levels; ++level) all.push_back(comfort(level));
    return all;
  }
};

// The kinds of houses, by DormType.
struct DormHouseTypeTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> heroNum{this, "hero_num"};
  // Shown on the portraits of the heroes who live there.
  Column<std::string> icon{this, "icon"}, newIcon{this, "new_icon"};
  DormHouseTypeTable() { parse("dorm_house_type"); }
};

TABLE(DormHouseTable, dormHouse)
TABLE(DormExpandTable, dormExpand)
TABLE(DormHouseTypeTable, dormHouseType)

}  // namespace vyn
