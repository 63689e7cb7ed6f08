#include "game/events/specials/war_camp/war_camp.h"

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "game/events/specials/war_camp/war_camp_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/standards/arena_standard.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {

MODEL(WarCamp)

namespace {

const Value& recordIn(const Value& list, const char* field, int64_t id) {
  static const Value nothing;
  for (const Value& record : list) {
    if (record[field].integer() == id) return record;
  }
  return nothing;
}

bool isTaken(const Value& record, int64_t team) {
  const int64_t own = record["team_id"].integer();
  return own != 0 && own != team;
}

}  // namespace

WarCamp::WarCamp() : EventModel(Activities::WarCamp) {}

void WarCamp::loadSingleActivity(Done done) { load(done.onlyOk()); }

Period WarCamp::war() const {
  const WarCampTimelineTable& days = *tables::warCampTimeline;
  const int64_t start = period().start - OneDaySec;
  return {start + days.getOpenWarDay() * OneDaySec, start + days.getEndWarDay() * OneDaySec};
}

bool WarCamp::isWarDay() const { return tables::warCampTimeline->isWarDay(getDayCount()); }
bool WarCamp::isJoinDay() const {
  const WarCampTimelineTable& days = *tables::warCampTimeline;
  return days.isOpenJoin(days.rowOf(getDayCount())) == 1;
}

// -- The map

const Value& WarCamp::getMapInfoByMapID(int city) const {
  return warCamp::cityOf(mapInfos(), city);
}

bool WarCamp::isMyCampCity(int city) const {
  const Value& record = getMapInfoByMapID(city);
  return record && record["camp"].toInt() == getCampType();
}

bool WarCamp::canAttack(int city) const {
  return warCamp::canAttack(mapInfos(), city, getCampType(), getDayCount(),
                            serverTime().getServerTime());
}

// -- Teams, heroes and pets

const Value& WarCamp::getTeamById(int64_t team) const {
  return recordIn(teamInfos(), "team_id", team);
}

std::vector<Value> WarCamp::getTeamsByMapId(int city) const {
  std::vector<Value> there;
  std::ranges::copy_if(teamInfos(), std::back_inserter(there),
                       [city](const Value& team) { return team["map_id"].toInt() == city; });
  return there;
}

const Value& WarCamp::getHeroStatusByID(int64_t hero) const {
  return recordIn(details()["partner_infos"], "partner_id", hero);
}

const Value& WarCamp::getOldHeroStatus(int64_t hero) const {
  return recordIn(oldHeroes_, "partner_id", hero);
}

std::vector<int> WarCamp::getDieHeros() const {
  std::vector<int> fallen;
  for (const Value& hero : details()["partner_infos"]) {
    if (hero["health"].toInt() == warCamp::Fallen) fallen.push_back(hero["partner_id"].toInt());
  }
  return fallen;
}

int64_t WarCamp::fallenIn(int64_t team) const {
  const std::vector<int> fallen = getDieHeros();
  return std::ranges::count_if(getTeamById(team)["partner_ids"], [&fallen](const Value& hero) {
    return isInTable(fallen, hero.integer());
  });
}

bool WarCamp::checkHeroIsSelect(const Hero& hero, int64_t team) const {
  return isTaken(getHeroStatusByID(hero.getHeroID()), team);
}

bool WarCamp::checkPetIsSelect(const Pet& pet, int64_t team) const {
  return isTaken(recordIn(details()["pet_infos"], "pet_id", pet.getPetID()), team);
}

Value WarCamp::wounds() const {
  Value wounds = Value::record();
  for (const Value& hero : details()["partner_infos"]) wounds.set(hero["partner_id"].text(), hero);
  return wounds;
}

std::vector<Ref<Hero>> WarCamp::soldiers() {
  std::vector<Ref<Hero>> heroes;
  for (const Ref<Hero>& own : selfPlayer().getHeros()) heroes.push_back(soldier(*own));
  return heroes;
}

Ref<Hero> WarCamp::soldier(const Hero& own) {
  const Ref<Hero> hero = Hero::from(own.toParams());
  formatRegionArenaHeros({hero});
  return hero;
}

std::vector<Ref<Pet>> WarCamp::companions() {
  std::vector<Ref<Pet>> pets;
  for (const Ref<Pet>& own : selfPlayer().getPets()) {
    if (own->isBorn() == 1) pets.push_back(Pet::from(own->toParams()));
  }
  formatRegionArenaPets(pets);
  return pets;
}

// Lists that the reply lacks are empty, but a reply without any list changes nothing.
void WarCamp::applyWar(Value infos) {
  const auto lists = {"partner_infos", "team_infos", "map_infos", "pet_infos"};
  if (std::ranges::none_of(lists, [&](const char* list) { return infos.has(list); })) return;
  for (const char* list : lists) {
    if (!infos.has(list)) infos.set(list, Value::list());
  }
  keeps("partner_infos", "team_infos", "map_infos", "pet_infos")(infos);
  oldHeroes_ = details()["partner_infos"];
}

std::function<void(const Value&)> WarCamp::keepsChanges() {
  return [this](const Value& reply) {
    change([&](Value& details) {
      keepHeroes(details, reply["partner_infos"]);
      for (const Value& pet : reply["pet_infos"]) {
        warCamp::recordOf(details, "pet_infos", "pet_id", pet["pet_id"].integer()) = pet;
      }
      const Value& city = reply["map_info"];
      if (const Value old = warCamp::cityOf(details["map_infos"], city["map_id"].toInt())) {
        oldCity_ = old;
        warCamp::recordOf(details, "map_infos", "map_id", city["map_id"].integer()) = city;
      }
      Value teams = reply["team_infos"];
      if (reply["team_info"]) teams.add(reply["team_info"]);
      for (const Value& team : teams) {
        const int64_t id = team["team_id"].integer();
        const bool isGone = !team.has("map_id") && recordIn(details["team_infos"], "team_id", id);
        if (isGone) {
          dissolve(details, id);
        } else {
          warCamp::recordOf(details, "team_infos", "team_id", id) = team;
        }
      }
      update(details.edit("base_info"), reply["base_info"]);
    });
  };
}

void WarCamp::keepHeroes(Value& details, const Value& heroes) {
  if (heroes.empty()) return;
  oldHeroes_ = details["partner_infos"];
  for (const Value& hero : heroes) {
    const int64_t id = hero["partner_id"].integer();
    if (!getOldHeroStatus(id)) oldHeroes_.add(hero);
    warCamp::recordOf(details, "partner_infos", "partner_id", id) = hero;
  }
}

void WarCamp::dissolve(Value& details, int64_t team) {
  warCamp::dissolve(details, team);
  for (size_t place = 0; place < oldHeroes_.size(); ++place) {
    if (oldHeroes_[place]["team_id"].integer() == team) oldHeroes_.edit(place).set("team_id", 0);
  }
}

void WarCamp::delTeam(int64_t team, Done done) {
  ask(mid::WAR_CAMP_DEL_TEAM, {{"team_id", team}})
      .onOk([this, team](const Value&) {
        change([this, team](Value& details) { dissolve(details, team); });
      })
      .then(std::move(done));
}

void WarCamp::moveTeam(int64_t team, int city, Done done) {
  ask(mid::WAR_CAMP_MOVE_TEAM, {{"team_id", team}, {"map_id", city}})
      .onOk([this, team, city](const Value&) {
        if (!getTeamById(team)) return;
        change([team, city](Value& details) {
          warCamp::recordOf(details, "team_infos", "team_id", team).set("map_id", city);
        });
      })
      .then(std::move(done));
}

void WarCamp::rebornHero(int64_t hero, Done done) {
  ask(mid::WAR_CAMP_REBORN_HERO, {{"partner_id", hero}})
      .spend(tables::misc->campWarReviveItem, 1)
      .onOk(keepsChanges())
      .then(std::move(done));
}

void WarCamp::rebornTeam(int64_t team, Done done) {
  ask(mid::WAR_CAMP_REBORN_TEAM, {{"team_id", team}})
      .spend(tables::misc->campWarReviveItem, fallenIn(team))
      .onOk(keepsChanges())
      .then(std::move(done));
}

// -- Purchases

void WarCamp::buyReviveItem(Done done) {
  ask(mid::WAR_CAMP_BUY_REVIVE_ITEM)
      .grant(tables::misc->campWarReviveItem, 1, Show::AtOnce)
      .then(std::move(done));
}

void WarCamp::buyItem(int row, int count, Done done) {
  ask(mid::WAR_CAMP_BUY_ITEM, {{"id", row}, {"num", count}})
      .grant(tables::warCampShop->itemID(row), count, Show::AtOnce)
      .onOk(keeps(Kept{"", "base_info"}))
      .then(std::move(done));
}

// -- Fights

void WarCamp::fight(int mid, const Value& params, Done done) {
  const int city = params["map_id"].toInt();
  ask(mid, params)
      .onOk(keepsChanges())
      .onOk([this, city, life = getMapInfoByMapID(city)["hp"].integer(),
             score = getScore()](const Value& reply) {
        const bool isTaken = isMyCampCity(city);
        const int64_t left = isTaken ? 0 : getMapInfoByMapID(city)["hp"].integer();
        damageResult_ = {
            {"damage", life - left}, {"score", getScore() - score}, {"is_taken", isTaken}};
        keepResult(reply);  // others may have attacked since the map was loaded
      })
      .then(std::move(done));
}

void WarCamp::keepResult(const Value& report) {
  update(oldCity_, report["city"]);
  update(damageResult_, report["result"]);
}

void WarCamp::fightBoss(int64_t team, int city, Done done) {
  fight(mid::WAR_CAMP_FIGHT_BOSS, {{"team_id", team}, {"map_id", city}}, std::move(done));
}

void WarCamp::fightEnemy(int64_t team, int city, int enemy, Done done) {
  fight(mid::WAR_CAMP_FIGHT_ENEMY, {{"team_id", team}, {"map_id", city}, {"enemy_id", enemy}},
        std::move(done));
}

void WarCamp::getReport(int64_t id, Done done) {
  const std::string key = std::to_string(id);
  if (const Value& known = reports_[key]) {
    keepResult(known);
    return done(error::OK, known);
  }
  ask(mid::WAR_CAMP_FIGHT_REPORT, {{"id", id}})
      .onOk([this, key](const Value& reply) {
        reports_.set(key, reply);
        keepResult(reply);
      })
      .then(std::move(done));
}

}  // namespace vyn
