#include "game/social/friends/player_row.h"

#include "base/pictures/placing.h"
#include "game/social/friends/social_system.h"
#include "game/state/player/self_player.h"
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

void setRedPoint(Node& button, bool isShown) {
  if (!button.childByName("red_point")) {
    const Size size = button.contentSize();
    addPicture(button, "images/ui/red_point.png", {0.5f, 0.5f}, {size.width - 10, size.height - 10},
               5)
        .setName("red_point");
  }
  button.childByName("red_point")->setVisible(isShown);
}

}  // namespace vyn
