#pragma once

#include "base/windows/base_window.h"

// The library's windows as its model and its other windows know them.
namespace vyn {

class Hero;

// A place in which the player meets the param `hero`. Its layout has a node "container" with the
// placeholder "bg" in it, and "card_container" for the hero.
class HeroRoom : public BaseWindow {
 public:
  void setBG();  // shows the background that the player has chosen for the rooms
  void updateCardContainer();
  Ref<Node> backgroundSprite() const { return backgroundSprite_; }

 protected:
  // Takes the hero and shows the room. Throws without a hero.
  void enter(const Value& params);

  Ref<Hero> hero_;

 private:
  Ref<Node> backgroundSprite_;
};

// "tujian_herodetail"
class HeroBookScreen {
 public:
  virtual ~HeroBookScreen() = default;
  virtual void updateInfoScroll() = 0;
  virtual void updateAbilityScroll() = 0;
  virtual void updateLikability() = 0;

  Value partnerDialogs;  // by hero id: {open_dialog}, the talks that each has opened
};

// Fills in a host that includes windows/library/favor_meter.
void showFavorMeter(LayoutHost& host, const Hero& hero);

}  // namespace vyn
