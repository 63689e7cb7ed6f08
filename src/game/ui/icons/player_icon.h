#pragma once

#include <optional>
#include <string>

#include "base/registered.h"
#include "base/requests/ask.h"
#include "engine/scene/touch.h"

// How players show themselves to each other: a round face in a frame, a level, a title.
namespace vyn {

// setPlayerAvatar(*slot, {.avatarId = 10001001, .level = 12, .showLevel = true});
struct PlayerAvatar {
  int avatarId = 0;             // the number of the picture; 0 for the usual one
  int avatarFrameId = 0;        // a row of the avatar table; 0 for the usual one
  std::string avatarPath = {};  // any picture, in place of the number
  int level = 0, conquerLev = 0;
  std::optional<int> conquerLoopID = {};
  bool showLevel = false;  // a conquer level is always shown
  bool isNew = false;      // in the newer look
  bool isGray = false;
  bool isFlipX = false;
  TouchHandler callback = {};  // called for touches
  Value playerInfo = {};       // without a callback, a tap opens this player's card

  // From a player's record. A tap opens this player's card.
  static PlayerAvatar of(const Value& record);
};
// The face with the level or the conquest badge, from a record with `level` or `lev`. It takes no
// taps.
PlayerAvatar playerBadge(const Value& record, bool isNew = false);
// Adds the node "avatar".
void setPlayerAvatar(Node& container, const PlayerAvatar& avatar);

// The face alone, round; grey in the state 6.
void setAvatarClip(Node& container, int avatarId, int state = 0);
// The same for any picture. False when there is no such file.
bool setCircleClip(Node& container, const std::string& picture, int state = 0);

// Adds the title's plate as the node "node", as high as the container. Returns the size in which it
// is shown; nothing for title 0.
std::optional<Size> setPlayerTitle(Node& container, int titleId, int64_t uniqueId = 0);

// A player in a row of a list. The names are those of the nodes in the row's layout; those that it
// lacks are left out.
struct PlayerPlate {
  std::string avatar = "avtar_container";
  std::string conquerBadge = "conquer_lev", levelBg = "level_bg", level = "lev_txt";
  std::string name = "name_txt";
  std::string region = {};  // "S" and the number of the player's server
  bool isGray = false;      // offline
  bool opensCard = true;    // when the face is tapped
};
// Takes the player's record as servers send it.
void setPlayerInfoContainer(Node& plate, const Value& player, const PlayerPlate& looks = {});

// -- The card of a player who was tapped

// Opens it, whatever record of the player the caller has. From a card the player can go on to
// another one, but no further.
void openPersonDisplayWindow(const Value& player);
// The same from a line of the chat: an open list of praise stays.
void playerAvatarTouchEvent(const Value& player);
// Provides what the window "person_display" shows. If none is registered, no card opens.
struct PlayerCards {
  std::function<bool()> mayOpen;
  // Gets to_player_id, sub_type (PlayerCardButtonStyle), isRobot and player_info. Only the caller
  // knows a robot, so its card shows the player_info.
  std::function<void(const Value& request, Done done)> load;
  std::function<void()> opened;
};
// Opens it when the node is tapped; a finger that moves more than 5 units is dragging.
void setPlayerAvatarTouch(Node& node, const Value& player, Size size);

}  // namespace vyn
