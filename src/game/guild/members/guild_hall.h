#pragma once

#include "base/registered.h"
#include "base/windows/base_window.h"

// What the guild's features have in common: the way in, and the way out when the guild is lost.
namespace vyn {

// A button in the guild's hall, the window "team". It is registered in the feature's own .cpp:
//
//   static const Registered<GuildButton> war{{.id = "guild_war", .order = 20, .text = "GUILD_WAR",
//                                             .picture = "images/icon/function/arena.png"}};
struct GuildButton {
  std::string id;  // its name for walks, and the Feature or window that it opens
  int order = 0;
  std::string text, picture;  // the key of its name, and its icon
  Value params = {};
  // Whether it has a red mark, which the guild's isle then has too. Asked again with each
  // DRINK_NOTIF.
  std::function<bool()> hasNews = {};
};

// The `refusal` of a Feature that is only for members.
std::string guildRefusal();

// Closes the window with all that was opened over it.
void closeWithAllAbove(BaseWindow& window);
// A member may be thrown out at any time. The window then closes with all that is over it.
void closeOnGuildLoss(BaseWindow& window);

// Fills the place with a guild's emblem. A name that isn't plain gives the first one.
void showGuildIcon(Node& place, const std::string& icon);

}  // namespace vyn
