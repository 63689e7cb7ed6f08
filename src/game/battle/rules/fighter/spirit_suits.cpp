#include "game/battle/rules/fighter/spirit_suits.h"

#include "game/battle/rules/field.h"
#include "game/state/hero/spirit_tables.h"
#include "names/HunqiSuitID.h"

namespace vyn {
namespace {

double rateOfSuit(const Fighter& fighter, int suit) {
  return fighter.record().spiritSuit == suit ? tables::spiritSuit->attr4Rate(suit) : 0;
}

}  // namespace

double armourPenetration(const Fighter& attacker) {
  return rateOfSuit(attacker, HunqiSuitID::CHUANTOU);
}

double regrownHp(const Fighter& fighter) {
  const double missing = std::max(fighter.getHpLimit() - fighter.getHp(), 0.0);
  return std::min(rateOfSuit(fighter, HunqiSuitID::RECOVER) * fighter.getHpLimit(), missing);
}

std::optional<Buff> rollHold(Field& field, Fighter& attacker, Fighter& target) {
  const double chance = rateOfSuit(attacker, HunqiSuitID::KONGCHANG);
  if (chance <= 0 || &target == &attacker || !field.dice.chance(chance)) return {};
  Buff hold(tables::spiritSuit->attr4Buff(HunqiSuitID::KONGCHANG), field.frame, attacker.getLevel(),
            0, &attacker, &target);
  hold.setShowEffect();
  return hold;
}

}  // namespace vyn
