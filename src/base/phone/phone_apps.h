#pragma once

#include <string>

#include "base/vyn.h"

// What other programs of the phone do for the game: photos, a post to friends, help for players.
// Where the phone has no such thing, nothing happens.
namespace vyn {

// The player picks a photo or takes one. `callback` gets the answer of the phone's own side.
void sdkPickupGallery(Value callback);
void sdkTakePhoto(Value callback);

// A post on the social network, for the player to send.
struct Post {
  std::string type, title, desc, link, imageUrl;
};
void fbShare(const Post& post);

// The pages of the customer service. Only Android has them.
void showAiHelp();
void showAiHelpFAQ();
void showAiHelpActivity();
void showAiHelpQuery();

// No build has the view for layered portraits, so screens show a hero's card in their place.
constexpr bool isLive2dCanUse() { return false; }

}  // namespace vyn
