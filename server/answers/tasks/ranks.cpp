#include "server/answers/tasks/ranks.h"

#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/tasks/achievements.h"
#include "server/standings.h"

namespace server {
using vyn::mid;
using vyn::SubRankType;

Value rankingByScore(const Value& player, int subType, int64_t own, int64_t best) {
  const Standings standings{
      .seed = subType, .rivals = 50, .best = best, .middle = std::max<int64_t>(best / 2, 1)};
  return {{"my_rank", {{"rank", standings.rank(own)}, {"score", own}}},
          {"rank_info", standings.list(player, own)}};
}

static const Registered<OwnRanking> byAchievements{
    {SubRankType::ACHIEVEMENT_POINT, achievementRanking}};

ANSWER(mid::LOAD_RANK_LIST) {
  const auto& rankings = Registered<OwnRanking>::all();
  Value list = Value::list();
  for (int subType : request["rank_types"].integers()) {
    const auto ranking = std::ranges::find(rankings, subType, &OwnRanking::subType);
    if (ranking == rankings.end()) throw Refusal{notPossible};
    list.add({{"rank_type", subType}, {"rank_info", ranking->of(player)}});
  }
  return {{"rank_list", list}};
}

}  // namespace server
