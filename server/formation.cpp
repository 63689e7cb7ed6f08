#include "server/formation.h"

#include <set>

#include "base/text/text.h"
#include "server/belongings.h"
#include "server/growth.h"

namespace server {

static std::vector<std::string> formationIDs(const Value& formation) {
  std::vector<std::string> ids =
      formation.isList() ? formation.texts() : vyn::split(formation.text());
  if (!ids.empty() && ids.back().empty()) ids.pop_back();
  return ids;
}

// Only once: a rented hero may have the id of an own one.
static void leaveOut(std::vector<std::string>& ids, const std::string& id) {
  if (const auto found = std::ranges::find(ids, id); found != ids.end()) ids.erase(found);
}

Team checkFormation(Value& player, const Value& request, const TeamRules& rules) {
  std::vector<std::string> ids = formationIDs(request["formation"]);
  const std::vector<std::string> rented = formationIDs(request["rent_formation"]);
  const bool rentsPet = request["rent_pet_id"].integer() != 0;
  const int64_t petID = request["pet_id"].integer();
  if (ids.size() > rules.max || rented.size() + rentsPet > (rules.allowsRent ? 1u : 0u) ||
      (rentsPet && petID > 0)) {
    throw Refusal{notPossible};
  }
  for (const std::string& id : rented) leaveOut(ids, id);
  if (rules.allowsGuest) leaveOut(ids, std::to_string(Hero::nobody));
  if (ids.empty() || ids.size() + rented.size() > rules.max) throw Refusal{notPossible};

  Team team;
  std::set<int> kinds;
  for (const std::string& id : ids) {
    team.heroes.push_back(loadHero(player, Value(id).integer()));
    if (!kinds.insert(team.heroes.back()->getFirstTableID()).second) throw Refusal{notPossible};
  }
  if (petID > 0) {
    team.pet = loadPet(player, petID);
    if (team.pet->isBorn() != 1) throw Refusal{notPossible};
  }
  return team;
}

std::vector<int> stillOwned(const Value& player, std::vector<int> heroes) {
  std::erase_if(heroes, [&player](int id) {
    return std::ranges::none_of(
        player["heros"], [id](const Value& hero) { return hero["partner_id"].toInt() == id; });
  });
  return heroes;
}

}  // namespace server
