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
  Column<std::vector<int>> comfort{this, "comfort"};  // that each level of the house needs
  Column<int> type{this, "type"};
  Column<std::vector<std::string>> attr{this, "attr"};
  Column<std::string> house{this, "house"}, bg{this, "bg"};
  DormHouseTable() { parse("dorm_house"); }
};

// The kinds of houses, by DormType.
struct DormHouseTypeTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> heroNum{this, "hero_num"};
  // Stands on the faces of those who live there.
  Column<std::string> icon{this, "icon"}, newIcon{this, "new_icon"};
  DormHouseTypeTable() { parse("dorm_house_type"); }
};

TABLE(DormHouseTable, dormHouse)
TABLE(DormHouseTypeTable, dormHouseType)

}  // namespace vyn
