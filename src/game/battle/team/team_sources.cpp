#include "game/battle/team/team_sources.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"

namespace vyn {

template <class T>
static std::vector<Ref<T>> lentUnits(const Value& records) {
  std::vector<Ref<T>> units;
  for (const Value& record : records) {
    const Ref<T> unit = T::from(record);
    unit->notes.set("player_name", record["player_name"].text());
    for (const char* field : {"player_id", "rent_need_mana", "can_rent", "have_rent"}) {
      unit->notes.set(field, record[field]);
    }
    units.push_back(unit);
  }
  return units;
}

std::vector<Ref<Hero>> rentableHeros(const Value& records) { return lentUnits<Hero>(records); }
std::vector<Ref<Pet>> rentablePets(const Value& records) { return lentUnits<Pet>(records); }

bool isRented(const Unit& unit) { return unit.notes.has("player_name"); }

bool hasFlag(const Unit& unit, std::string_view flag) { return unit.notes[flag].number() != 0; }

Ref<Hero> checkHeroExit(const std::vector<Ref<Hero>>& team, int tableID) {
  for (const Ref<Hero>& hero : team) {
    if (hero->getTableID() == tableID || hero->getFirstTableID() == tableID) return hero;
  }
  return {};
}

void initRegionHeros(std::vector<Ref<Hero>>& team, const Value& awards, bool onlyMembers) {
  for (const Value& award : awards) {
    const int tableID = award["table_id"].toInt();
    Ref<Hero> hero = checkHeroExit(team, tableID);
    if (!hero) {
      if (onlyMembers || award["is_summon"].toInt() != 1) continue;
      hero = team.emplace_back(Hero::uncollected(tableID));
    }
    if (const int stars = award["add_star"].toInt(); stars > 0) {
      const int max = hero->isSuper() ? SUPER_HERO_TOTAL_STARS : MAX_STAR_LEVEL;
      hero->setStar(std::min(hero->getStar() + stars, max));
    }
    const int awakened = tables::hero->afterAwaken(tableID);
    if (award["is_awake"].toInt() == 1 && !hero->isAwaken() && awakened > 0) {
      hero->setTableID(awakened);
    }
  }
}

}  // namespace vyn
