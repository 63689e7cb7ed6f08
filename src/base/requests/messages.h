#pragma once

#include <optional>

#include "names/mid.h"

namespace vyn {

// Which route a message takes: a chat room's socket or the game masters' address. All others go to
// the web API.
constexpr bool isChatRoomMessage(int mid) { return (mid & 0x9000) == 0x8000; }
constexpr bool isGMOperation(int mid) { return (mid & 0x9000) == 0x9000; }

// It carries a file, as a form of several parts.
bool isUpload(int mid);
// It is long and goes out compressed.
bool isDeflated(int mid);
// The game repeats it until it succeeds, unnoticed by the player.
bool isInBackground(int mid);
// The server sends what this reply contains only once, so the reply mustn't be lost.
bool isToldOnlyOnce(int mid);

// Whether the reply to this message may be a list or a text. Any other reply must be a record.
bool isAnsweredPlainly(int mid);

// The event for a reply to this message, or for this message when a server sends it.
std::optional<int> eventOf(int mid);

}  // namespace vyn
