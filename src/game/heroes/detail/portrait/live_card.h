#pragma once

#include <functional>

namespace vyn {

class HeroMainWindow;

// Whether the player chooses if a model's card moves.
bool hasLiveSwitch(int modelID);
// Switches that card of the shown hero on or off, or offers to unlock it. `changed` is called
// afterwards, if the screen still shows that hero.
void toggleLiveCard(HeroMainWindow& screen, int modelID, std::function<void()> changed);

}  // namespace vyn
