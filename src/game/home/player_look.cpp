#include "game/home/player_look.h"

#include "engine/clip.h"
#include "engine/files.h"

namespace vyn {
namespace {

std::string pictureOf(int64_t avatar) {
  return "images/avatars/" + std::to_string(avatar) + ".png";
}

Ref<Sprite> inMiddle(const std::string& picture, float size, Point middle) {
  Ref<Sprite> sprite = make<Sprite>(picture);
  sprite->setContentSize({size, size});
  sprite->setAnchor(0.5f, 0.5f);
  sprite->setPosition(middle);
  return sprite;
}

}  // namespace

Ref<Node> playerFace(const SelfPlayer& player, float width) {
  constexpr int64_t somebody = 10001001;
  constexpr float ringToFace = 1.24f;  // the ring's picture reaches beyond the ring
  const Point middle{width / 2, width / 2};
  const std::string picture =
      pictureOf(files().exists(pictureOf(player.avatarId)) ? player.avatarId : somebody);

  // The mask's corners are opaque, so the face shows where it isn't.
  Ref<ClipNode> clip = make<ClipNode>(inMiddle("images/icon_mask.png", width, middle));
  clip->setInverted(true);
  clip->setAlphaThreshold(0.5f);
  clip->addChild(inMiddle(picture, width - 2, middle));

  Ref<Node> face = make<Node>();
  face->setContentSize({width, width});
  face->addChild(clip);
  face->addChild(inMiddle("images/avatar_frames/120001001.png", width * ringToFace, middle));
  return face;
}

void fillExpBar(Sprite& bar, float whole, const SelfPlayer& player) {
  const int total = player.getLevExpTotal();
  const float share =
      total > 0 ? static_cast<float>(player.getLevExp()) / static_cast<float>(total) : 1;
  const float height = bar.contentSize().height;
  bar.setVisible(share > 0);
  // No shorter than its round ends.
  bar.setContentSize({std::clamp(share * whole, height * 1.2f, whole), height});
}

std::string energyText(SelfPlayer& player) {
  return std::to_string(player.getEnergy()) + "/" + std::to_string(player.getEnergyLimit());
}

}  // namespace vyn
