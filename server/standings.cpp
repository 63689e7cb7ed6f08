#include "server/standings.h"

#include <algorithm>
#include <cmath>

namespace server {

double elapsedFraction(int64_t from, int64_t until, int64_t now) {
  if (until <= from) return 1;
  return std::clamp(static_cast<double>(now - from) / static_cast<double>(until - from), 0., 1.);
}

// Rival 0 ends first, and each is on its way at a pace of its own.
int64_t Standings::scoreOf(int number) const {
  const uint64_t chance = mixed(static_cast<uint64_t>(seed), static_cast<uint64_t>(number));
  const double half = std::max(rivals / 2 - 1, 1);
  const double place = number == 0 ? 0 : number - static_cast<double>(chance % 90) / 100;
  const auto first = static_cast<double>(best), typical = static_cast<double>(middle);
  double score = first + (typical - first) * place / half;
  if (!isRace()) {
    const double fall = typical > 0 ? (first / typical - 1) / half : 1;
    const double pace = 0.7 + static_cast<double>(chance / 100 % 70) / 100;
    score = first / (1 + fall * place) * std::pow(grown, pace);
  }
  return static_cast<int64_t>(score) / unit * unit;
}

std::vector<Standings::Rival> Standings::inOrder() const {
  std::vector<Rival> order;
  const bool areHelped = given && !given->empty();
  for (int number = 0; number < rivals; ++number) {
    int64_t score = scoreOf(number);
    if (areHelped) score += (*given)[person(number)["player_id"].text()].integer();
    if (score > 0) order.push_back({number, score});
  }
  std::ranges::stable_sort(order, [this](const Rival& one, const Rival& other) {
    return isRace() ? one.score < other.score : one.score > other.score;
  });
  return order;
}

int Standings::rankAmong(const std::vector<Rival>& order, int64_t own) const {
  if (own <= 0) return 0;
  const auto ahead = std::ranges::count_if(order, [&](const Rival& rival) {
    return isRace() ? rival.score <= own : rival.score >= own;
  });
  return static_cast<int>(ahead) + 1;
}

// The better have the higher levels. Eight places at most share one, so nobody comes twice.
Value Standings::person(int number) const {
  const int span = std::max(highestLevel - lowestLevel, rivals / 8);
  const int level = highestLevel - number * span / std::max(rivals, 1);
  const int turn = static_cast<int>(mixed(static_cast<uint64_t>(seed), 0) % 8) + number;
  return neighbourOfLevel(level, turn);
}

Value Standings::record(const Rival& rival) const {
  return person(rival.number).set(field, rival.score);
}

int Standings::rank(int64_t own) const { return rankAmong(inOrder(), own); }

Value Standings::list(const Value& player, int64_t own, int count, int first) const {
  const std::vector<Rival> order = inOrder();
  const int ownRank = rankAmong(order, own);
  const int places = static_cast<int>(order.size()) + (ownRank > 0 ? 1 : 0);
  Value list = Value::list();
  for (int place = std::max(first, 1); place <= places && std::ssize(list) < count; ++place) {
    const bool isBehind = ownRank > 0 && place > ownRank;
    Value who = place == ownRank ? asOthersSee(player).set(field, own)
                                 : record(order[static_cast<size_t>(place - (isBehind ? 2 : 1))]);
    list.add(who.set("rank", place));
  }
  return list;
}

Value Standings::around(const Value& player, int64_t own, int before, int behind) const {
  const int first = std::max(rank(own) - before, 1);
  return list(player, own, before + 1 + behind, first);
}

Value Standings::above(int64_t own) const {
  const std::vector<Rival> order = inOrder();
  const int ownRank = rankAmong(order, own);
  if (ownRank <= 1) return {};
  return record(order[static_cast<size_t>(ownRank - 2)]).set("pre_rank", ownRank - 1);
}

int64_t Standings::total() const {
  int64_t sum = 0;
  for (int number = 0; number < rivals; ++number) sum += scoreOf(number);
  return sum;
}

int64_t Standings::scoreAt(int place) const {
  const std::vector<Rival> order = inOrder();
  return place < 1 || place > std::ssize(order) ? 0 : order[static_cast<size_t>(place - 1)].score;
}

}  // namespace server
