#pragma once

#include <optional>
#include <vector>

#include "engine/scene/label.h"

namespace vyn {

// A picture or a rectangle of one colour.
struct Backdrop {
  const engine::Node* node;
  engine::Rect bounds;  // on the screen
};

// How well a text's letters stand out from their outline, or else from the backdrops that were
// drawn before them: from 1 for the same colour to 21 for black on white. Nothing where it stands
// on a picture of its window's own.
std::optional<float> contrastOf(engine::Label& label, const std::vector<Backdrop>& backdrops);
// Does what takes long ahead, for forks of this process.
void prepareContrasts();

}  // namespace vyn
