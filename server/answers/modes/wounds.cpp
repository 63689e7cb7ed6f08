#include "server/answers/modes/wounds.h"

#include <cmath>
#include <sstream>

#include "server/belongings.h"

namespace server {

std::vector<int> heroIDsOf(const Value& formation) {
  std::vector<int> ids = formation.integers();
  std::istringstream pieces{std::string(formation.view())};
  for (std::string id; std::getline(pieces, id, '|');) ids.push_back(Value(id).toInt());
  return formation.isNumber() ? std::vector{formation.toInt()} : ids;
}

Value takeWounds(Value& wounds, const Value& statuses, const std::vector<int>& fought) {
  Value changed = Value::record();
  for (const Value& status : statuses) {
    const int id = status["hero_id"].toInt();
    if (!isInTable(fought, id)) continue;
    if (vyn::hasFallen(wounds, id) && status["hp"].number() > 0) throw Refusal{implausibleResult};
    vyn::updateWounds(changed, Value::list({Value(status).set("health", 1)}));
  }
  vyn::updateWounds(wounds, changed);
  return changed;
}

void refuseFallen(const Value& wounds, const std::vector<int>& team) {
  for (int id : team) {
    if (vyn::hasFallen(wounds, id)) throw Refusal{notPossible};
  }
}

void restoreWounds(vyn::FighterRecord& fighter, const Value& wounds) {
  fighter.hp = wounds["hp"].maybeNumber();
  fighter.energy = wounds["mp"].number(fighter.energy);
  fighter.hasReborn = wounds["is_reborn"].toInt() > 0;
}

void noteWounds(Value& wounds, const vyn::Fighter& fighter) {
  wounds.set("hp", std::max(std::ceil(fighter.getHp()), 0.0))
      .set("mp", std::floor(fighter.getEnergy()))
      .set("is_reborn", fighter.hasReborned() ? 1 : 0);
}

}  // namespace server
