#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The posts that a player can make, by FBShareType.
struct FBShareTable : ConfigTable {
  Column<std::string> type{this, "type"}, title{this, "title"}, link{this, "link"};
  Column<std::string> content{this, "content", lines};
  Column<std::string> imgLink{this, "img_link"};  // takes the table id of the hero or pet
  FBShareTable() { parse("fb_share"); }
};
TABLE(FBShareTable, fbShare)

}  // namespace vyn
