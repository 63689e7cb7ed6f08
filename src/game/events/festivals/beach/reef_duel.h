#pragma once

#include "base/figures/hero_animation.h"

namespace vyn {

// The player's hero and the boss, face to face. Every stroke of the board becomes a bubble that
// flies across.
class ReefDuel : public Node {
 public:
  explicit ReefDuel(Size size);

  // Does nothing when that boss stands there already.
  void showBoss(int boss);

  struct Blow {
    int fish = 0;  // its kind
    int damage = 0;
    bool isCritical = false, isLast = false;  // the boss is gone
  };
  // Calls back when it lands; the boss may still be reacting.
  void strike(const Blow& blow, std::function<void()> landed);

  // A chest falls from the boss, and waits to be tapped. `opened` is called once it has opened.
  void dropChest(std::function<void()> tapped, std::function<void()> opened);

 private:
  void throwBubble(const Blow& blow, std::function<void()> landed);
  void hit(const Blow& blow, Point place);
  void openChest(Node& chest, std::function<void()> opened);

  Ref<HeroAnimation> hero_, boss_;
  int bossID_ = 0;
  Timer striking_, reacting_;
};

}  // namespace vyn
