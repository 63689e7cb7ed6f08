#pragma once

#include "server/game.h"

// Saying something in a chat room, for the features whose made-up players invite or share:
//
//   say(game, crossServerRoom, otherPlayer(4, 30), toJson(invitation), ChatTextType::ILLUSION);
namespace server {

constexpr int crossServerRoom = 99999;

// The room of a region has the region's number, and that of a guild the guild's.
void say(Game& game, int room, Value speaker, const std::string& text, int type = 0);
// Until `end`, or for good with 0.
void grantBubble(Value& player, int bubble, int64_t end = 0);

}  // namespace server
