#include "game/ui/icons/player_look.h"

#include "game/ui/icons/player_icon.h"

namespace vyn {

void showFace(Node& place, SelfPlayer& player) {
  setPlayerAvatar(place, {.avatarId = static_cast<int>(player.getMyCurrentAvatarID()),
                          .avatarFrameId = static_cast<int>(player.avatarFrame)});
}

void fillBar(Sprite& bar, float whole, float share) {
  const float height = bar.contentSize().height;
  bar.setVisible(share > 0);
  // No shorter than its round ends.
  bar.setContentSize({std::clamp(share * whole, height * 1.2f, whole), height});
}

void fillExpBar(Sprite& bar, float whole, const SelfPlayer& player) {
  const int total = player.getLevExpTotal();
  const float share =
      total > 0 ? static_cast<float>(player.getLevExp()) / static_cast<float>(total) : 1;
  fillBar(bar, whole, share);
}

}  // namespace vyn
