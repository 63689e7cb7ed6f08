#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What a hero's page of the album gives to all heroes, by the hero's id before awakening. A page
// has stages for colours and for stars; the last one claimed of each counts.
struct AlbumNormalCollectTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> attrType{this, "attr"};  // 0: it has no page
  Column<double> maxAttr{this, "max_num"};
  Column<std::vector<int>> qualityStages{this, "quality"}, starStages{this, "star"};
  Column<std::vector<double>> qualityAttr{this, "num"}, starAttr{this, "star_attr"};
  AlbumNormalCollectTable() { parse("collect_normal"); }
};

// Heroes who belong together, and what having all of them gives. The rows count from 1.
struct AlbumSpecialCollectTable : ConfigTable {
  static constexpr int givesAttribute = 1;

  Column<std::vector<int>> partnerId{this, "partner_id"};
  Column<std::string> title{this, "title"}, desc{this, "dec"}, icon{this, "image"};
  Column<int> type{this, "type", givesAttribute};
  Column<int> reward{this, "content"};
  Column<double> num{this, "num"};
  AlbumSpecialCollectTable() { parse("collect_special"); }
};

TABLE(AlbumNormalCollectTable, albumNormalCollectTable)
TABLE(AlbumSpecialCollectTable, albumSpecialCollectTable)

}  // namespace vyn
