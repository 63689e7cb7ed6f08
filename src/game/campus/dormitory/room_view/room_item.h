#pragma once

#include "base/figures/hero_animation.h"
#include "game/campus/dormitory/room_view/room_art.h"

namespace vyn {

class Hero;

// One thing in a room. Its place, its z and its look all follow from what its key says.
class DormRoomItem : public Node {
 public:
  static constexpr int frontZ = 200000;  // of what a finger holds

  const FurnitureAttrs& attrs() const { return attrs_; }
  // A glide takes as long as a resident's step.
  void setKey(const FurnitureAttrs& attrs, bool glides = false);

 protected:
  explicit DormRoomItem(RoomGeometry geometry) : geometry_(geometry) { setCascadeOpacity(true); }
  virtual void updateContent() = 0;

  const RoomGeometry geometry_;

 private:
  FurnitureAttrs attrs_;
};

// A piece of furniture; those that stand on it are its children. An unknown one shows nothing.
class FurnitureNode : public DormRoomItem {
 public:
  FurnitureNode(RoomGeometry geometry, const FurnitureAttrs& attrs);

  // Empty for floors and wallpapers, which can't be touched.
  const Ref<Sprite>& picture() const { return picture_; }
  // In the middle of the picture and in front of it. It doesn't fade with the piece.
  Node& addPoint() const { return *addPoint_; }

  // For a bed.
  void setSleeping(bool sleeps);
  // For a dresser that has something to offer.
  void setDresserEffectVisible(bool visible);
  // It springs a little, as if it was just put down.
  void bounce();

  // Shows on which cells it would land, by DormItemState.
  void updatePieceRect(const std::vector<int>& states);
  void removePieceRect();

 private:
  void updateContent() override;
  bool isOnPicture(Point own) const;

  Ref<Sprite> picture_;
  Ref<Node> addPoint_, sleepEffect_, dresserEffect_;
  Ref<PieceRect> pieceRect_;
};

// A hero at home.
class ResidentNode : public DormRoomItem {
 public:
  ResidentNode(RoomGeometry geometry, const Hero& hero);

  Node& touchNode() const { return *touchNode_; }
  // By DormGirlState. A sleeper isn't seen: its bed shows it.
  void setHeroState(int state);
  void startle();  // as it is picked up
  // The next of the things that it can show.
  void resetModelState();
  void playExpression();
  void playExpEffect(int64_t gain);
  void playLevelUpEffect();

 private:
  void updateContent() override;
  float height() const;
  void rise(const Ref<Node>& node, float from, double seconds);

  const int modelID_;
  Ref<HeroAnimation> figure_;
  Ref<Node> touchNode_;
  int modelState_ = 0;
};

}  // namespace vyn
