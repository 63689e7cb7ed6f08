#include "game/arenas/region/region_rules.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/arenas/region/region_tables.h"
#include "game/battle/team/team_sources.h"
#include "game/state/hero/standards/arena_standard.h"

namespace vyn {

static constexpr int64_t seasonLength = 14 * OneDaySec;

int regionArenaLevel() { return tables::misc->getValue("region_arena_open_level").toInt(); }

RegionSeason::RegionSeason(int64_t now) : now_(now) {
  const int64_t firstBegin = tables::playoffTime->time(PlayoffStage::Over) - seasonLength;
  number_ = static_cast<int>(std::max<int64_t>(now - firstBegin, 0) / seasonLength) + 1;
}

int64_t RegionSeason::start() const { return timeOf(PlayoffStage::Over) - seasonLength; }

int RegionSeason::day() const { return static_cast<int>((now_ - start()) / OneDaySec) + 1; }

int64_t RegionSeason::timeOf(int stage) const {
  return tables::playoffTime->time(stage) + (number_ - 1) * seasonLength;
}

std::vector<Ref<Hero>> regionRoster(const std::vector<Ref<Hero>>& own, const Value& awards) {
  std::vector<Ref<Hero>> roster;
  for (const Ref<Hero>& hero : own) {
    roster.push_back(Hero::from(hero->toParams()));
    roster.back()->ownersAlbum = hero->ownersAlbum;
  }
  initRegionHeros(roster, awards, false);
  for (const Ref<Hero>& hero : roster) {
    if (hero->getHeroID() == Hero::nobody) hero->setHeroID(hero->getFirstTableID());
  }
  formatRegionArenaHeros(roster);
  return roster;
}

Ref<Pet> regionPet(const Pet& own) {
  const Ref<Pet> pet = Pet::from(own.toParams());
  formatRegionArenaPets({pet});
  return pet;
}

std::vector<Ref<Hero>> pickByIDs(const std::vector<Ref<Hero>>& roster,
                                 const std::vector<int>& ids) {
  std::vector<Ref<Hero>> picked;
  for (int id : ids) {
    const auto found = std::ranges::find(roster, id, [](auto& hero) { return hero->getHeroID(); });
    if (found != roster.end()) picked.push_back(*found);
  }
  return picked;
}

Ref<Hero> regionHeroOf(const Value& record) {
  const Ref<Hero> hero = Hero::uncollected(record["table_id"].toInt(), {{"star", record["star"]}});
  hero->setHeroID(record["partner_id"].integer(Hero::nobody));
  formatRegionArenaHeros({hero});
  return hero;
}

std::vector<Ref<Hero>> regionHeroesOf(const Value& team) {
  std::vector<Ref<Hero>> heroes;
  for (const Value& record : team) {
    if (heroes.size() < MAX_TEAM_MEMBER_NUM && tables::hero->has(record["table_id"].toInt())) {
      heroes.push_back(regionHeroOf(record));
    }
  }
  return heroes;
}

Ref<Pet> regionPetOf(const Value& record) {
  if (!tables::hero->has(record["table_id"].toInt())) return {};
  const Ref<Pet> pet = Pet::uncollected(record["table_id"].toInt(), {{"star", record["star"]}});
  formatRegionArenaPets({pet});
  return pet;
}

}  // namespace vyn
