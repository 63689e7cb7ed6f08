#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The rankings that the server keeps. Several belong to one category.
struct RankTable : ConfigTable {
  Column<std::string> title{this, "title"};
  Column<std::string> infoText{this, "info_text"};
  Column<std::string> scoreTitle{this, "score_title"};
  Column<int> isRealtime{this, "is_realtime"};  // 1: changes all the time
  Column<int> type{this, "type"};               // of RankType: its category
  Column<int> subType{this, "sub_type"};        // of SubRankType: which ranking it is
  Column<int> isShow{this, "is_show"};          // 1: stands in the general list
  RankTable() { parse("rank"); }

  const std::vector<int>& getSubsByType(int sub) const { return ofSubType_(sub); }
  // The first row of a ranking; 0 when there is none.
  int getIDBySubType(int sub) const {
    return getSubsByType(sub).empty() ? 0 : getSubsByType(sub).front();
  }

 private:
  Index<int> ofSubType_{&subType};
};

TABLE(RankTable, rank)

}  // namespace vyn
