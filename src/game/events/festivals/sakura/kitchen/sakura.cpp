#include "game/events/festivals/sakura/kitchen/sakura.h"

#include "base/names/state_names.h"
#include "base/storage/small_records.h"
#include "base/tables/hero.h"
#include "base/text/text.h"
#include "game/battle/rules/battle_const.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {

MODEL(Sakura)
MODEL(Sakura2018)

Kitchen::Kitchen(int activity, int composeMid, const char* usedItems)
    : EventModel(activity),
      composeItem(
          *this, composeMid, {"item_id"},
          [this, usedItems](Ask& ask, int dish) {
            spendMaterials(ask, dish);
            noteRecipe(ask, dish, usedItems);
          },
          keeps("base_info", "buy_times"), grants),
      usedItems(*this, usedItems) {}

void Kitchen::spendMaterials(Ask& ask, int dish) const {
  for (int item : dishes().material(dish)) ask.spend(item, 1);
}

void Kitchen::noteRecipe(Ask& ask, int dish, const char* usedItems) {
  ask.onOk([this, dish, usedItems](const Value&) {
    if (isItemMaked(dish)) return;
    change([&](Value& details) {
      setField(details, usedItems, Value(fieldAt(details, usedItems)).add(dish));
    });
  });
}

Sakura::Sakura() : Kitchen(Activities::Sakura, mid::COMPOSE_SAKURA_ITEM, "used_items") {}
Sakura2018::Sakura2018()
    : Kitchen(Activities::Sakura2018, mid::SAKURA2018_COMPOSE_ITEM, "base_info.used_items") {}

void Sakura::fightResult(const Value& result, Done done) {
  const bool isWon = result["star"].toInt() > 0;
  ask(mid::SAKURA_FIGHT_RESULT, result)
      .accept(battleConst::errorIdFightExist)
      .onOk(isWon ? keeps("now_campaign_id", "passed_campaign_id") : keeps())
      .then(std::move(done));
}

void Sakura::getReward(Value params, Done done) {
  ask(mid::GET_ACTIVITY_REWARD, params.set("activity_id", activity))
      .accept(battleConst::errorIdFightExist)
      .onOk([this](const Value& reply) {
        activityList().setDetail(activity, "event_type", reply["event_type"].toInt());
      })
      .then(std::move(done));
}

// -- Rivals

namespace {

// Above the level of the last row, heroes wear everything.
bool isFullyDressed(int lev) {
  const ActivitySakura2MonsterTable& table = *tables::activitySakura2Monster;
  return table.level(static_cast<int>(table.ids().size())) < lev;
}

// A monster has a row for about every tenth level, whose id is the monster's plus that level. The
// monster's own id has no row.
int rowAtLevel(int monster, int lev) {
  for (int level = std::min(lev, 99); level > 0; --level) {
    if (tables::hero->has(monster + level)) return monster + level;
  }
  return monster;
}
bool isMonster(int tableID) { return !tables::hero->has(tableID); }

}  // namespace

std::vector<Ref<Hero>> Sakura::rivals(const std::vector<int>& tableIDs) {
  std::vector<Ref<Hero>> team;
  for (int id : tableIDs) {
    team.push_back(isMonster(id) ? Hero::fromTable(rowAtLevel(id, selfPlayer().lev))
                                 : populateMonsterWithTableID(id));
  }
  return team;
}

Ref<Hero> Sakura::populateMonsterWithTableID(int tableID) {
  constexpr int slots = 6;
  const int lev = selfPlayer().lev;
  const ActivitySakura2MonsterTable& table = *tables::activitySakura2Monster;
  const int color = table.getColorByLevel(lev);
  return Hero::fromTable(tableID, {{"level", lev},
                                   {"color", color},
                                   {"star", table.star(color)},
                                   {"equips", std::vector<int>(slots, isFullyDressed(lev))}});
}

Ref<Pet> Sakura::populatePetWithTableID(int tableID) {
  constexpr int slots = 3;
  const int lev = selfPlayer().lev;
  const ActivitySakura2MonsterTable& table = *tables::activitySakura2Monster;
  const int color = table.getColorByLevel(lev);
  std::vector<int> skills;
  for (int less : {0, 0, 20, 40, 60}) skills.push_back(std::max(lev - less, 0));
  return Pet::uncollected(tableID, {{"lev", lev},
                                    {"color", color},
                                    {"star", table.star(color)},
                                    {"skills", skills},
                                    {"equip", std::vector<int>(slots, isFullyDressed(lev))}});
}

// -- The last team

static std::vector<int> storedTeam(std::string_view name) {
  const Value stored = db::record<StateVariable>().getState(selfPlayer().playerID, name);
  return splitToNumber(stored.text(), '|');
}

void Sakura::setPreHerosFormation(const std::string& text) {
  db::record<StateVariable>().setState(selfPlayer().playerID, state::SAKURA_PRE_HEROS_FORMATION,
                                       text);
}
void Sakura::setPrePetFormation(int64_t petID) {
  db::record<StateVariable>().setState(selfPlayer().playerID, state::SAKURA_PRE_PET_FORMATION,
                                       std::to_string(petID));
}

std::vector<Ref<Hero>> Sakura::getPreHeros() const {
  std::vector<Ref<Hero>> heroes;
  for (int id : storedTeam(state::SAKURA_PRE_HEROS_FORMATION)) {
    if (const Ref<Hero> hero = selfPlayer().getHeroByID(id)) heroes.push_back(hero);
  }
  return heroes;
}
std::vector<Ref<Pet>> Sakura::getPrePet() const {
  std::vector<Ref<Pet>> pets;
  for (int id : storedTeam(state::SAKURA_PRE_PET_FORMATION)) {
    if (const Ref<Pet> pet = selfPlayer().getPetByID(id)) pets.push_back(pet);
  }
  return pets;
}

}  // namespace vyn
