#pragma once

#include "engine/core/value.h"

// The others that play on this server. A number always means the same one.
namespace server {
using engine::Value;

Value otherPlayer(int number, int lev);
// The one who plays here, as others see this player.
Value asOthersSee(const Value& player);
Value otherGuild(int number);
// The player's guild; empty without one.
Value ownGuild(const Value& player);

}  // namespace server
