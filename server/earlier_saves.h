#pragma once

#include "engine/core/value.h"

namespace server {
using engine::Value;

// In saves of earlier versions the others live in region 3, wherever one plays. Now they are found
// in the player's own region, which all that has come since knows from its beginning.
void bringOthersAlong(Value& player);

}  // namespace server
