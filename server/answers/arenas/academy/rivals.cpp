#include <deque>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "engine/core/random.h"
#include "server/answers/arenas/academy/war.h"

namespace server::academy {
namespace {

constexpr size_t smallestTeam = 4;

void recruitTeams(const War& war, Seat& seat) {
  std::vector<int> pool = vyn::tables::academyArenaHero->ids();
  engine::dice().shuffle(pool);
  for (int id : pool) {
    if (war.mayRecruit(seat, id)) war.recruit(seat, id);
  }
  std::vector<int> idle;
  for (const auto& [id, recruit] : seat.recruits) idle.push_back(id);
  for (const Team& team : seat.teams) {
    for (int id : team.heroes) std::erase(idle, id);
  }
  if (idle.size() < smallestTeam) return;
  idle.resize(std::min<size_t>(idle.size(), vyn::MAX_TEAM_MEMBER_NUM));
  std::ranges::stable_sort(idle, {}, [](int id) { return vyn::tables::hero->distance(id); });
  War::saveTeams(seat, {{.heroes = idle}});
}

bool needsRest(const Seat& seat, const Team& team) {
  double life = 0;
  for (int id : team.heroes) life += seat.recruits.at(id).life;
  return life < 0.6 * static_cast<double>(team.heroes.size());
}

// How many steps each land is from one that could be taken.
std::map<int, int> stepsToFront(const vyn::AcademyLands& lands, int64_t owner) {
  const vyn::AcademyArenaMapTable& table = *vyn::tables::academyArenaMap;
  std::map<int, int> steps;
  std::deque<int> reached;
  for (const auto& [id, land] : lands) {
    if (land.owner == owner || table.manor(id) > 0) continue;
    steps[id] = 0;
    reached.push_back(id);
  }
  for (; !reached.empty(); reached.pop_front()) {
    for (int next : table.adj(reached.front())) {
      if (steps.try_emplace(next, steps[reached.front()] + 1).second) reached.push_back(next);
    }
  }
  return steps;
}

// The best first: free lands, then weakly held ones, then own ones that are nearer to the front.
std::vector<int> targetsFrom(int from, const vyn::AcademyLands& lands, int64_t owner) {
  const vyn::AcademyArenaMapTable& table = *vyn::tables::academyArenaMap;
  std::map<int, int> steps = stepsToFront(lands, owner);
  std::vector<int> targets = table.move(from);
  std::erase_if(targets, [&](int land) { return steps[land] >= steps[from]; });
  engine::dice().shuffle(targets);
  std::ranges::stable_sort(targets, {}, [&](int id) {
    const vyn::AcademyLand& land = lands.at(id);
    return std::tuple(steps[id], land.owner != 0, land.teams, -table.buff(id));
  });
  return targets;
}

}  // namespace

void planRound(War& war, Seat& seat) {
  recruitTeams(war, seat);
  const vyn::AcademyLands lands = war.lands();
  for (const Team& team : seat.teams) {
    // Some stay where they are, so that not every land lies open.
    const bool keepsWatch = team.land != seat.base && engine::dice().chance(0.35);
    if (keepsWatch || (needsRest(seat, team) && lands.at(team.land).hasV)) continue;
    for (int target : targetsFrom(team.land, lands, seat.base)) {
      const AcademyCommand command{team.land, target, {team.id}};
      const bool isAimedAt = isInTable(seat.commands, target, &AcademyCommand::to);
      if (isAimedAt || war.objection(seat, command) != 0) continue;
      war.order(seat, command);
      break;
    }
  }
}

}  // namespace server::academy
