#pragma once

#include <array>

#include "base/pictures/effect.h"
#include "base/windows/layout_host.h"
#include "game/battle/view/bar_motion.h"

namespace vyn {

class Unit;

// What the places of a hero and of the pet at the bottom of the battle have in common: a face to
// tap, the energy that fills, and the glow when it is full.
class AvatarSlot : public LayoutHost {
 public:
  using Done = std::function<void()>;

  Ref<Node> avatar() const { return avatar_; }
  Ref<Gauge> mpBar() const { return node<Gauge>("mp"); }
  void setMPProgress(double fraction, BarMotion motion, Done done = {});
  void showReady(bool on) { showEffect(ready_, on); }
  void playCast();

 protected:
  AvatarSlot(const char* layout, const std::string& avatarName);
  // Hidden until it is used. Empty when its files are missing.
  static Ref<SpineEffect> addEffect(Node& place, const std::string& name);
  static void showEffect(const Ref<SpineEffect>& effect, bool on);

  Ref<Node> avatar_;
  Ref<SpineEffect> ready_, cast_;
};

// A hero's place, with the hit points below and the buffs above. Its position is the slot's point.
class HeroSlot : public AvatarSlot {
 public:
  static constexpr int buffKinds = 32;
  HeroSlot(const Unit& hero, int slot);

  Ref<Gauge> hpBar() const { return node<Gauge>("hp"); }
  void setHPProgress(double fraction, BarMotion motion, Done done = {});
  void hpRedEffect(bool on) { showEffect(warning_, on); }
  void showCharging(bool on);
  void updateBuffIconShow(const std::vector<int>& kinds, const std::vector<int>& deltas,
                          bool nextPage, bool reset);
  void hideBar();

 private:
  Ref<SpineEffect> warning_, charging_;
  std::array<int, buffKinds + 1> buffIconCounts_{};
  int nowRound_ = 1;  // the page of icons
};

// The pet's place, whose energy fills a ring. Its position is its lower left corner.
class PetSlot : public AvatarSlot {
 public:
  explicit PetSlot(const Unit& pet);
};

}  // namespace vyn
