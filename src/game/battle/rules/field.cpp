#include "game/battle/rules/field.h"

namespace vyn {

Field::Field(const BattleRules& rules, uint32_t seed, bool isWatched)
    : rules(rules), isWatched(isWatched), autoA(rules.autoA) {
  dice.setSeed(seed);
}

Fighter& Field::newFighter(FighterRecord record, int teamType) {
  const int id = static_cast<int>(fighters.size()) + 1;
  return *fighters.emplace_back(std::make_unique<Fighter>(*this, id, std::move(record), teamType));
}

Fighter& Field::join(FighterRecord record, int teamType, Spot at) {
  Fighter& fighter = newFighter(std::move(record), teamType);
  team(teamType).push_back(&fighter);
  yOrder.push_back(&fighter);
  fighter.fighterIndex = fighterKey(teamType, team(teamType).size());
  fighter.position = at;
  tell(battleEvent::Joined{&fighter});
  return fighter;
}

std::string fighterKey(int teamType, size_t place) {
  return (teamType == TeamType::A ? "A|" : "B|") + std::to_string(place);
}

}  // namespace vyn
