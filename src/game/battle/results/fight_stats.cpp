#include "game/battle/results/fight_stats.h"

#include <cmath>

#include "game/state/player/self_player.h"

namespace vyn {
namespace {

void addRent(Value& request, const Fight& fight, const char* what, const char* whose) {
  const Value& given = fight.params["fightParams"];
  if (given[what]) request.set(what, given[what]).set(whose, given[whose]);
}

}  // namespace

int64_t BossDamage::total() const { return boss > 1 ? boss : Value(std::floor(harmSum)).integer(); }

BossDamage bossDamage(const Fight& fight) {
  BossDamage damage;
  for (const Fighter* fighter : fight.battle().team(TeamType::A)) damage.harmSum += fighter->harms;
  for (const Fighter* fighter : fight.battle().team(TeamType::B)) {
    if (!fighter->isBoss()) continue;
    damage.boss = Value(std::floor(fighter->getHpLimit() - fighter->getHp())).integer();
    damage.isKilled = fighter->getHp() < 1;
    break;
  }
  return damage;
}

Value petIDOf(const Fight& fight) {
  const Ref<Pet> pet = fight.pets(TeamType::A)[0].as<Pet>();
  return pet ? Value(pet->getPetID()) : Value();
}

Value ownPetIDOf(const Fight& fight) {
  const Value id = petIDOf(fight);
  return id.integer() != fight.params["rent_pet_id"].integer() ? id : Value();
}

void addRentHero(Value& request, const Fight& fight) {
  addRent(request, fight, "rent_formation", "rent_player_id");
}

void addRentPet(Value& request, const Fight& fight) {
  addRent(request, fight, "rent_pet_id", "rent_pet_player_id");
}

Value originFormation(const Fight& fight) {
  Value ids = Value::list();
  for (const Value& hero : fight.heroes(TeamType::A)) ids.add(hero.as<Unit>()->getFirstTableID());
  return ids;
}

Value heroStars(const Fight& fight) {
  Value stars = Value::list();
  for (const Value& hero : fight.heroes(TeamType::A)) stars.add(hero.as<Unit>()->getStar());
  return stars;
}

Value heroStatuses(const Fight& fight, int teamType, const StatusRule& rule) {
  auto told = [&](double amount) {
    if (rule.zeroOnTimeOut && fight.battle().isTimeOut()) return 0.0;
    return rule.roundsUp ? std::ceil(amount) : amount;
  };
  Value statuses = Value::list();
  for (const Fighter* fighter : fight.battle().team(teamType)) {
    if (!fighter->isHero()) continue;
    Value status{{"hero_id", fighter->record().heroID},
                 {"hp", told(fighter->getHp())},
                 {"mp", told(fighter->getEnergy())},
                 {"is_reborn", fighter->hasReborned() ? 1 : 0}};
    if (rule.withPlayer) {
      const Ref<Unit> hero = fighter->record().unit.as<Unit>();
      status.set("player_id",
                 hero && hero->getPlayerID() != 0 ? hero->getPlayerID() : selfPlayer().playerID);
    }
    statuses.add(std::move(status));
  }
  return statuses;
}

Value heroData(const Fight& fight, Value data) {
  for (const Fighter* fighter : fight.battle().team(TeamType::A)) {
    data.set(std::to_string(fighter->getTableID()),
             Value::list({fighter->harms, fighter->killCount}));
  }
  return data;
}

}  // namespace vyn
