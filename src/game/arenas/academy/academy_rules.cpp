#include "game/arenas/academy/academy_rules.h"

#include "game/state/hero/standards/arena_standard.h"

namespace vyn {

int AcademyCommand::price() const {
  return static_cast<int>(teams.size()) * tables::academyArenaMap->cost(to);
}

std::vector<AcademyCommand> AcademyCommand::listFrom(const Value& list) {
  std::vector<AcademyCommand> commands;
  for (const Value& told : list) {
    commands.push_back({told["from_id"].toInt(), told["to_id"].toInt(), told["teams"].integers()});
  }
  return commands;
}

Value AcademyCommand::toList(const std::vector<AcademyCommand>& commands) {
  Value list = Value::list();
  for (const AcademyCommand& command : commands) {
    list.add({{"from_id", command.from}, {"to_id", command.to}, {"teams", command.teams}});
  }
  return list;
}

void markLinkedLands(AcademyLands& lands, int64_t owner, int from) {
  const auto land = lands.find(from);
  if (land == lands.end() || land->second.owner != owner || land->second.hasV) return;
  land->second.hasV = true;
  for (int next : tables::academyArenaMap->adj(from)) markLinkedLands(lands, owner, next);
}

std::set<int> heldRegions(const AcademyLands& lands, int64_t owner) {
  std::set<int> held;
  for (int type = 1; type < AcademyArenaMapTable::firstHomeRegion; ++type) held.insert(type);
  for (const auto& [id, land] : lands) {
    if (land.owner != owner) held.erase(tables::academyArenaMap->type(id));
  }
  return held;
}

AcademyYield yieldOfLand(int kind, bool isRegionHeld) {
  const AcademyArenaResourceTable& table = *tables::academyArenaResource;
  const int factor = isRegionHeld ? 2 : 1;
  return {table.actionPoint(kind) * factor, table.summonPoint(kind) * factor,
          table.agilityPoint(kind) * factor};
}

AcademyYield yieldOfLands(const AcademyLands& lands, int64_t owner) {
  const std::set<int> held = heldRegions(lands, owner);
  AcademyYield sum;
  for (const auto& [id, land] : lands) {
    if (land.owner != owner || !land.produces) continue;
    const AcademyYield one =
        yieldOfLand(land.kind, held.contains(tables::academyArenaMap->type(id)));
    sum = {sum.action + one.action, sum.summon + one.summon, sum.agility + one.agility};
  }
  return sum;
}

std::pair<int, int> standingOf(const AcademyLands& lands, int64_t owner) {
  std::pair<int, int> countAndScore;
  for (const auto& [id, land] : lands) {
    if (land.owner != owner) continue;
    ++countAndScore.first;
    countAndScore.second += tables::academyArenaMap->score(id);
  }
  return countAndScore;
}

int countBuffLands(const AcademyLands& lands, int64_t owner) {
  return static_cast<int>(std::ranges::count_if(lands, [owner](const auto& entry) {
    return entry.second.owner == owner && tables::academyArenaMap->buff(entry.first) > 0;
  }));
}

Ref<Hero> academyHero(int tableID, const Ref<Hero>& own) {
  const Ref<Hero> hero = Hero::uncollected(tableID);
  if (own) {
    hero->setStar(own->getStar());
    hero->setAwakeTwiceStage(own->awakeTwiceStage());
  }
  formatAcademyArenaHero(*hero);
  return hero;
}

}  // namespace vyn
