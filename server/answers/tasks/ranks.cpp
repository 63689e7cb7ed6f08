#include "server/answers/tasks/ranks.h"

#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/tasks/achievements.h"
#include "server/belongings.h"
#include "server/people.h"

namespace server {
using vyn::mid;
using vyn::SubRankType;

namespace {

constexpr int places = 50, ownPlace = 17;

int scoreOf(int place) { return 9000 - 137 * place; }

Value rankingBy(const RankedScore& ranked, const Value& player) {
  const int64_t own = ranked.of(player);
  Value::List list;
  for (int place = 1; place <= places; ++place) {
    list.push_back(neighbour(place + places * ranked.subType)
                       .set("score", ranked.best * (places + 1 - place) / places));
  }
  const auto beaten =
      std::ranges::find_if(list, [own](const Value& one) { return one["score"].integer() < own; });
  const int64_t rank = beaten - list.begin() + 1;
  list.insert(beaten, asOthersSee(player).set("score", own));
  list.pop_back();
  return {{"my_rank", {{"rank", rank}, {"score", own}}}, {"rank_info", list}};
}

Value ranking(int subType, const Value& player) {
  if (subType == SubRankType::ACHIEVEMENT_POINT) return achievementRanking(player);
  for (const RankedScore& ranked : Registered<RankedScore>::all()) {
    if (ranked.subType == subType) return rankingBy(ranked, player);
  }
  for (const OwnRanking& kept : Registered<OwnRanking>::all()) {
    if (kept.subType == subType) return kept.of(player);
  }
  Value list = Value::list();
  for (int place = 1; place <= places; ++place) {
    Value one = place == ownPlace ? asOthersSee(player) : neighbour(place + places * subType);
    list.add(one.set("score", scoreOf(place)));
  }
  const bool isTower = subType == SubRankType::SKYCITY_SUB_RANK;
  const Value own{{"rank", ownPlace}, {isTower ? "my_floor" : "score", scoreOf(ownPlace)}};
  return {{"my_rank", own}, {"rank_info", list}};
}

}  // namespace

ANSWER(mid::LOAD_RANK_LIST) {
  Value list = Value::list();
  for (int subType : request["rank_types"].integers()) {
    list.add({{"rank_type", subType}, {"rank_info", ranking(subType, player)}});
  }
  return {{"rank_list", list}};
}

}  // namespace server
