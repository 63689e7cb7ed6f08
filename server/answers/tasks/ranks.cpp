#include "server/answers/tasks/ranks.h"

#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/tasks/achievements.h"
#include "server/belongings.h"
#include "server/people.h"

namespace server {
using vyn::mid;
using vyn::SubRankType;

Value rankingByScore(const Value& player, int subType, int64_t own, int64_t best) {
  constexpr int places = 50;
  Value::List list;
  for (int place = 1; place <= places; ++place) {
    const int64_t score = std::max<int64_t>(best * (places + 1 - place) / places, 1);
    list.push_back(neighbour(place + places * subType).set("score", score));
  }
  const auto beaten =
      std::ranges::find_if(list, [own](const Value& one) { return one["score"].integer() < own; });
  const int64_t rank = beaten - list.begin() + 1;
  list.insert(beaten, asOthersSee(player).set("score", own));
  list.pop_back();
  return {{"my_rank", {{"rank", rank}, {"score", own}}}, {"rank_info", list}};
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
