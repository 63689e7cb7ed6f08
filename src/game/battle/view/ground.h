#pragma once

#include <string>

#include "engine/scene/node.h"

// The places where fights are held, as the column map_images names them.
namespace vyn {

std::string groundPicture(const std::string& name);
// Petals, snow, sparks: what drifts over that picture, in the middle of its node.
void addAmbientEffects(Node& ground, const std::string& picture);

}  // namespace vyn
