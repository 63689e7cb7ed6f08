#pragma once

#include <map>

#include "base/models/model.h"

namespace vyn {

// The rankings of the whole server. Load them before showing them:
//
//   ranks.loadRankList({SubRankType::ARENA_RANK}, true, ifOk([this] {
//     openWindow("new_rank_list", {{"rankData", ranks.getRankList()}});
//   }));
//
// A category is {type, title, subList}. Each of its rankings has a sub_type, a title and an
// info_text, and once it is loaded a rankList of players and the player's own place, myRank.
class RankList : public BaseModel {
 public:
  RankList();

  // The categories of the general list, by their RankType.
  const Value& getRankList() const { return rankList_; }
  // The same of any rows of the rank table.
  Value getRankData(const std::vector<int>& ids) const;
  // Adds a ranking to a category, or removes it. It is never listed twice. Positions count from 1;
  // without one it comes last.
  void resetSpecialSubList(int type, int subType, bool add, size_t position = SIZE_MAX);

  // Loads what isn't known yet. Rankings that change all the time are always loaded again, and with
  // `clearAll` every one is.
  void loadRankList(std::vector<int> subTypes, bool clearAll, Done done);
  // A ranking as it was loaded last.
  Value getRankInfoByType(int subType) const;
  void setRankInfoBySubType(int subType, Value info) { loaded_[subType] = std::move(info); }
  void delRankInfoByType(int subType) { loaded_.erase(subType); }
  void clearRealTimeInfo(bool clearAll);

  // An empty category, and one ranking; that is an empty record without a row in the table.
  static Value formationVal(int type, const std::string& title);
  static Value formationSubVal(int subType, const Value& myRank = {}, const Value& list = {});
  // The player's own place, which the server sends as a number or as a record.
  static Value getMyRank(int subType, const Value& told);

 private:
  Value rankList_;
  std::map<int, Value> loaded_;
};

}  // namespace vyn
