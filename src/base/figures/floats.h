#pragma once

#include "base/vyn.h"
#include "engine/scene/action.h"

// What floats up from a fighter and is gone: damage, healing, "Miss", what an attribute has gained.
// How long all this takes stands in the table battle_config.
namespace vyn {

// Lets nodes float over another, one after the other. They start where they were placed, and each
// is removed at the end of its flight. `done` runs after the last one, or at once without nodes.
void playFloats(Node& over, const std::vector<Ref<Node>>& floats, const Action& flight,
                std::function<void()> done = {}, int z = 2);

// Flights: words rise and fade on their way; numbers pop up first, to the scale that they keep.
Action riseAndFade();
Action popAndRise(float scale = 1);

// A number to float, in a font of the table bmfont, with its middle on its place.
Ref<Node> floatingNumber(std::string_view text, std::string_view font, Point place);

}  // namespace vyn
