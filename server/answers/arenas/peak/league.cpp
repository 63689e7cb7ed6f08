#include "server/answers/arenas/peak/league.h"

#include "engine/core/random.h"
#include "game/arenas/peak/best_of_three.h"
#include "game/arenas/peak/peak_tables.h"
#include "server/belongings.h"
#include "server/people.h"

namespace server {
namespace {

constexpr int pointsPerRank = 10, peakRivalGone = 74'601;

}  // namespace

Value PeakLeague::beginning() const { return ladder.beginning().set("points", firstPoints); }

int PeakLeague::pointsOf(int number) const {
  return firstPoints == 0 ? 0 : firstPoints + (ladder.size + 1 - number) * pointsPerRank;
}

int PeakLeague::rank(const Value& player) const {
  if (firstPoints == 0) return ladder.rank(player);
  int rank = 1;
  while (rank <= ladder.size && pointsOf(rank) >= points(player)) ++rank;
  return rank;
}

int PeakLeague::rankOf(const Value& player, int number) const {
  if (firstPoints == 0) return ladder.rankOf(player, number);
  return number < rank(player) ? number : number + 1;
}

RoundTeams PeakLeague::teams(int number) const {
  RoundTeams all;
  for (int round = 0; round < vyn::BestOfThree::maxRounds; ++round) {
    all.push_back(ladder.team(number, round));
  }
  return all;
}

std::vector<int> PeakLeague::offered(Value& player) const {
  if (firstPoints == 0 || player[ladder.key].has("offered")) return ladder.offered(player);
  constexpr int reach = 8;
  const int best = std::clamp(rank(player) - reach, 1, ladder.size + 1 - reach);
  std::vector<int> near;
  for (int number = best; number < best + reach; ++number) near.push_back(number);
  near = engine::dice().draw(near, 3);
  std::ranges::sort(near);
  player.edit(ladder.key).set("offered", near);
  return near;
}

int PeakLeague::offeredRival(const Value& player, const Value& id) const {
  for (const int number : player[ladder.key]["offered"].integers()) {
    if (ladder.person(number)["player_id"].integer() == id.integer()) return number;
  }
  throw Refusal{peakRivalGone};
}

void PeakLeague::settle(Value& player, int number, bool playerWon) const {
  if (firstPoints == 0) return ladder.settle(player, number, playerWon);
  // The more of a surprise, the more it counts.
  constexpr int usual = 20;
  const int edge = std::clamp((pointsOf(number) - points(player)) / pointsPerRank, -15, 15);
  const int after = points(player) + edge + (playerWon ? usual : -usual);
  player.edit(ladder.key).set("points", std::max(after, 0));
}

int PeakLeague::dueAttacker(Value& player, int64_t now) const {
  if (firstPoints == 0) return ladder.dueAttacker(player, now);
  const int64_t due = player[ladder.key]["attack_at"].integer();
  if (due == 0 || now < due) return 0;
  ladder.scheduleAttack(player, now);
  return std::min(rank(player) + engine::dice().whole(0, 7), ladder.size);
}

Value PeakLeague::ranking(const Value& player) const {
  constexpr int shown = 50;
  const int own = rank(player);
  Value list = Value::list();
  for (int place = 1; place <= shown; ++place) {
    const int number = firstPoints == 0 ? ladder.holderOf(player, place) : place - (place > own);
    list.add(place == own ? asOthersSee(player).set("score", points(player))
                          : ladder.person(number).set("score", pointsOf(number)));
  }
  return {{"rank_list", list}, {"my_rank", {{"rank", own}, {"score", points(player)}}}};
}

void requirePeak(const Value& player) {
  if (!isInTable(openFunctions(player), vyn::peakFunction)) throw Refusal{notPossible};
}

}  // namespace server
