#pragma once

#include "engine/core/value.h"

namespace server {
using engine::Value;

// In saves of earlier versions the others live in region 3, wherever one plays. Now they are found
// in the player's own region, which all that has come since knows from its beginning.
void bringOthersAlong(Value& player);

// What a piece of spirit equipment is worth is kept with it. It follows the tables of today.
void renewSpirits(Value& player);

}  // namespace server
