#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

namespace {

constexpr int rankedPlayers = 50, ownPlace = 17;

// The others that play on this server, the best first.
Value otherPlayer(int place, int subType) {
  constexpr const char* first[] = {"Lantern", "Silver", "Quiet", "Brave",
                                   "Misty",   "Amber",  "North"};
  constexpr const char* second[] = {"fox", "moth", "river", "owl", "spark"};
  const int number = place * 7 + subType;
  return {{"player_id", 300'000'000 + number},
          {"player_name", std::string(first[number % 7]) + " " + second[place % 5]},
          {"region", 3},
          {"lev", 60 - place},
          {"avatar_id", 10001001 + number % 12}};
}

Value ranking(int subType, const Value& player) {
  const bool hasScore = subType != vyn::SubRankType::ARENA_RANK;
  Value players = Value::list();
  for (int place = 1; place <= rankedPlayers; ++place) {
    Value ranked = place == ownPlace ? player : otherPlayer(place, subType);
    if (hasScore) ranked.set("score", 9000 - 137 * place);
    players.add(ranked);
  }
  Value own = ownPlace;
  if (hasScore) own = {{"rank", ownPlace}, {"score", 9000 - 137 * ownPlace}};
  return {{"my_rank", own}, {"rank_info", players}};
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
