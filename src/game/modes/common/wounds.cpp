#include "game/modes/common/wounds.h"

#include "game/state/hero/hero.h"

namespace vyn {

void updateWounds(Value& wounds, const Value& statuses) {
  const auto keep = [&](const Value& id, const Value& status) {
    if (!id.maybeNumber()) return;
    Value& kept = wounds.edit(std::to_string(id.integer()));
    kept.set("health", status["health"].toInt(1)).set("is_reborn", status["is_reborn"].toInt());
    for (const char* gauge : {"hp", "mp"}) kept.set(gauge, std::max(status[gauge].number(), 0.0));
  };
  for (const Value& status : statuses) keep(status["hero_id"], status);
  for (const auto& [key, status] : statuses.fields()) {
    keep(status.has("hero_id") ? status["hero_id"] : Value(key), status);
  }
}

bool hasFallen(const Value& wounds, int64_t heroID) {
  const Value& kept = wounds[std::to_string(heroID)];
  return kept["health"].toInt() != 0 && kept["hp"].number() <= 0;
}

void applyWounds(const Value& heroes, const Value& wounds) {
  for (const Value& entry : heroes) {
    if (const Ref<Hero> hero = entry.as<Hero>()) {
      hero->notes.set("healthStatus", wounds[std::to_string(hero->getHeroID())]);
    }
  }
}

}  // namespace vyn
