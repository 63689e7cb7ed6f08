#pragma once

#include "game/social/chat/chat_message.h"
#include "server/world.h"

// Saying something in a chat room, for the features whose made-up players invite or share:
//
//   say(world, crossServerRoom, neighbour(4), toJson(invitation), ChatTextType::ILLUSION);
namespace server {

using vyn::crossServerRoom;

// The room of a region has the region's number, and that of a guild the guild's.
void say(World& world, int room, Value speaker, const std::string& text, int type = 0);
// From another player, to this one alone.
void whisper(World& world, const Value& playerID, const std::string& text, int type = 0);

// A feat of the player, for the ticker at the top of home. `kind` is a SystemBroadcast, or for the
// whole world a NoticeType. The player's name and region join the values.
void tellRegion(World& world, int kind, const Value& values);
void tellWorld(World& world, int kind, const Value& values);

// What the player says as a record: an invitation in a chat `room`, or words to the `receiver` in a
// team's room.
struct SaidRecord {
  Value payload;
  int room = 0;
  int64_t receiver = 0;
};
struct ChatListener {
  void (*hear)(World& world, const SaidRecord& said);
};
void tellChatListeners(World& world, const SaidRecord& said);
// Until `end`, or permanently with 0.
void grantBubble(Value& player, int bubble, int64_t end = 0);
// The player wears the title from now on, as long as its row says.
void grantTitle(Value& player, int title);

// Only a server that was started for it obeys what developers type into the chat. Such commands
// come by the numbers of content/tables/dev/gm_command.tsv.
void requireCommands(const Value& player);

}  // namespace server
