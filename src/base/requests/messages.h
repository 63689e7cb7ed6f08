#pragma once

#include <optional>

#include "names/mid.h"

namespace vyn {

// Which road a message takes: a chat room's socket or the game masters' address. All others go to
// the web API.
constexpr bool isChatRoomMessage(int mid) { return (mid & 0x9000) == 0x8000; }
constexpr bool isGMOperation(int mid) { return (mid & 0x9000) == 0x9000; }

// Whether the reply to this message is a list. Any other reply must be a record.
bool isAnsweredWithList(int mid);

// The event that tells of a reply to this message, or of this message when a server sends it.
std::optional<int> eventOf(int mid);

}  // namespace vyn
