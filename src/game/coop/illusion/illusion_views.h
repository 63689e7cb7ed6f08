#pragma once

#include "base/windows/base_window.h"
#include "game/battle/modes/fight.h"

// What the week's illusion and that of the adventure share.
namespace vyn {

// Fills the nodes of windows/illusion/boss: its figure, name, story and skills.
void showIllusionBoss(LayoutHost& host, int boss);

// star, total_damage, formation and those who were hired, of a fight that the player has fought
// alone.
Value illusionFightRequest(const Fight& fight);

// The end of a fight: the damage, and the buttons "data_btn" and "continue_btn".
class IllusionEndWindow : public BaseWindow {
 protected:
  void willOpen(const Value& params) override;
};

}  // namespace vyn
