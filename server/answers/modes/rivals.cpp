#include "server/answers/modes/rivals.h"

#include "engine/core/random.h"

namespace server {

int teamLevelOf(const Value& player) {
  std::vector<int> levels;
  for (const Value& hero : player["heros"]) levels.push_back(hero["lev"].toInt());
  std::ranges::sort(levels, std::greater());
  levels.resize(rivalIDs.size(), levels.empty() ? 1 : levels.back());
  return std::accumulate(levels.begin(), levels.end(), 0) / static_cast<int>(levels.size());
}

Value rivalHeroes(int level) {
  constexpr int firstHero = 10001001, kinds = 16, step = 3;  // 16 steps meet every kind once
  const int start = engine::dice().whole(0, kinds - 1);
  level = std::max(level, 1);
  Value heroes;
  for (int id : rivalIDs) {
    heroes.set(std::to_string(id), {{"table_id", firstHero + (start + id * step) % kinds},
                                    {"level", level},
                                    {"star", std::min(1 + level / 20, 5)},
                                    {"color", std::min(1 + level / 8, 7)}});
  }
  return heroes;
}

}  // namespace server
