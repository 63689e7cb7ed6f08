#pragma once

#include <optional>

#include "engine/core/value.h"

// The others that play on this server. A number always means the same one.
namespace server {
using engine::Value;

Value otherPlayer(int number, int lev);
// The same on the level that he or she has among friends and in the chat.
Value neighbour(int number);
std::optional<int> numberOfOther(const Value& playerID);
// The one who plays here, as others see this player.
Value asOthersSee(const Value& player);
Value otherGuild(int number);
// The player's guild; empty without one.
Value ownGuild(const Value& player);

}  // namespace server
