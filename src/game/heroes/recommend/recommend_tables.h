#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The groups in which heroes are ranked, one for each kind of fight.
struct HeroRecommendTypeTable : ConfigTable {
  static constexpr int illusions = 4, chapters = 5;  // have a team for each of several stages

  Column<std::string> name{this, "name"};
  Column<std::string> nameIcon1{this, "name_icon1"};  // the name as a picture, beside its row
  Column<std::string> nameIcon2{this, "name_icon2"};  // and on the card of a team
  Column<std::string> icon{this, "icon"};
  HeroRecommendTypeTable() { parse("hero_recommend_type", "id"); }
};
TABLE(HeroRecommendTypeTable, heroRecommendType)

}  // namespace vyn
