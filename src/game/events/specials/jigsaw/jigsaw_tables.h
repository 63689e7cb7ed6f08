#pragma once

#include "game/activities/centre/activity.h"
#include "game/tasks/missions/goal_columns.h"
#include "names/Activities.h"

// The two torn pictures. Their pieces are found by what the player does: those of one type share a
// count, and each is there once it has reached the piece's amount.
namespace vyn {

struct ActivityAnniJigsawTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<int> type{this, "type"}, amount{this, "amount"};
  GoalColumns goal{this};  // what counts for the type
  explicit ActivityAnniJigsawTable(const std::string& file = "activity_anniversary_jigsaw") {
    parse(file);
  }
};
TABLE(ActivityAnniJigsawTable, ActivityJigsaw)
struct ActivityAnniJigsaw2Table : ActivityAnniJigsawTable {
  ActivityAnniJigsaw2Table() : ActivityAnniJigsawTable("activity_anniversary_jigsaw2") {}
};
TABLE(ActivityAnniJigsaw2Table, ActivityJigsaw2)

// What the pieces of a type ask for.
struct ActivityJigsawTypeTable : ConfigTable {
  Column<std::string> icon{this, "icon"};
  Column<std::string> feature{this, "feature"};  // where it is done; empty for what takes days
  ActivityJigsawTypeTable() { parse("activity_jigsaw_type"); }
};
TABLE(ActivityJigsawTypeTable, activityJigsawType)

// The prize for some pieces, once all of them are in their places.
struct ActivityAnniJigsawRewardTable : ConfigTable {
  Column<std::vector<int>> pieceIds{this, "piece_id"};
  Column<std::string> desc{this, "desc"};
  Column<int> gift{this, "gift_id"};
  explicit ActivityAnniJigsawRewardTable(const std::string& file = "activity_anni_jigsaw_reward") {
    parse(file);
  }
};
TABLE(ActivityAnniJigsawRewardTable, activityJigsawReward)
struct ActivityAnniJigsaw2RewardTable : ActivityAnniJigsawRewardTable {
  ActivityAnniJigsaw2RewardTable()
      : ActivityAnniJigsawRewardTable("activity_anni_jigsaw2_reward") {}
};
TABLE(ActivityAnniJigsaw2RewardTable, activityJigsaw2Reward)

namespace jigsaw {

constexpr int pieces = 20, columns = 5;

inline const ActivityAnniJigsawTable& table(int activity) {
  if (activity == Activities::Jigsaw2) return *tables::ActivityJigsaw2;
  return *tables::ActivityJigsaw;
}
inline const ActivityAnniJigsawRewardTable& rewards(int activity) {
  if (activity == Activities::Jigsaw2) return *tables::activityJigsaw2Reward;
  return *tables::activityJigsawReward;
}

// An entry of jig_infos: {jigsaw_id, count, is_put}. Without a count the piece isn't ready.
inline bool isPut(const Value& piece) { return piece["is_put"].toInt() != 0; }
inline bool isReady(int activity, const Value& piece) {
  const Value& count = piece["count"];
  return !isPut(piece) && !count.isNothing() &&
         count.integer() >= table(activity).amount(piece["jigsaw_id"].integer());
}

}  // namespace jigsaw
}  // namespace vyn
