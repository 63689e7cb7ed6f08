#pragma once

#include "game/battle/team/select_team_window.h"
#include "game/state/hero/standards/hero_standard.h"

namespace vyn {

// The choice of a team where all are equally strong: it offers copies of the player's heroes and
// pets as the standard makes them. The server has to fight with the same (server/fights.h).
class StandardisedSelectTeam : public SelectTeamWindow {
 protected:
  void readParams(const Value& params) override;
  Heroes getHeros() const override { return roster_; }
  Pets getPets() const override { return pets_; }

  HeroStandard standard_;
  size_t maxHeroes_ = SIZE_MAX;  // how many of the last team are preselected

 private:
  Heroes roster_;
  Pets pets_;
};

}  // namespace vyn
