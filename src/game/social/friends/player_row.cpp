#include "game/social/friends/player_row.h"

#include "game/social/friends/social_system.h"
#include "game/ui/icons/player_icon.h"

namespace vyn {

void showPlayerRow(LayoutHost& row, const Value& record, const PlayerRow& looks) {
  PlayerAvatar avatar = PlayerAvatar::of(record);
  avatar.isGray = looks.isGrayOffline && record["is_online"].toInt() == 0;
  if (!looks.opensCard) avatar.playerInfo = {};
  setPlayerAvatar(*row.node("avtar_container"), avatar);
  SocialSystem::setNameBg(*row.node("name_bg"), record);
  SocialSystem::setOnlineState(*row.label("friend_state_txt"), record);
}

}  // namespace vyn
