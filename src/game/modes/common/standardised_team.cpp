#include "game/modes/common/standardised_team.h"

#include "base/data/lists.h"
#include "game/battle/team/formation.h"
#include "game/state/player/self_player.h"

namespace vyn {

void StandardisedSelectTeam::readParams(const Value& params) {
  SelectTeamWindow::readParams(params);
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    roster_.push_back(Hero::from(hero->toParams()));
  }
  for (const Ref<Pet>& pet : selfPlayer().getPets()) {
    if (pet->isBorn() == 1) pets_.push_back(Pet::from(pet->toParams()));
  }
  standard_.applyToAll(roster_);
  standard_.applyToAll(pets_);

  std::vector<std::vector<int>> last = db::record<Formation>().getFormationData(campaignType);
  last.resize(2);
  for (int id : last[0]) {
    for (const Ref<Hero>& hero : roster_) {
      if (hero->getHeroID() == id && preHeros_.size() < maxHeroes_) preHeros_.push_back(hero);
    }
  }
  for (const Ref<Pet>& pet : pets_) {
    if (isInTable(last[1], pet->getPetID())) prePet_ = {pet};
  }
}

}  // namespace vyn
