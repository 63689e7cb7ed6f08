#pragma once

#include "base/vyn.h"

namespace vyn {

class BaseWindow;

// Boards on which the player chooses who walks to the lighthouse: their own heroes, and those whom
// friends lend.
void chooseParty(BaseWindow& asker);
void choosePet(BaseWindow& asker);
void chooseFriend(BaseWindow& asker);  // one more, who was met on the road

}  // namespace vyn
