#pragma once

#include <map>

#include "base/windows/window_manager.h"

namespace vyn {

class Hero;
class HeroAnimation;
class Item;

// What the detail screen shows of a hero. Several are joined by "|".
struct HeroPart {
  enum : unsigned {
    Power = 1 << 0,
    Exp = 1 << 1,
    Stars = 1 << 2,
    Name = 1 << 3,
    Portrait = 1 << 4,  // the large picture
    Figure = 1 << 5,    // the one that moves
    Card = 1 << 6,
    Favor = 1 << 7,
    Like = 1 << 8,
    Shortcuts = 1 << 9,
    Tabs = 1 << 10,
    Equipment = 1 << 11,
    Elements = 1 << 12,
    Actions = 1 << 13,  // the buttons that raise it, and their glow
    Attributes = 1 << 14,
    Skills = 1 << 15,
    Courses = 1 << 16,
    Breach = 1 << 17,
    Inscriptions = 1 << 18,
    Skins = 1 << 19,
    Books = 1 << 20,

    All = (1 << 21) - 1,
    // What a step of growth can change. The card is left out, as each refresh turns it over.
    Growth =
        Power | Exp | Stars | Name | Shortcuts | Equipment | Actions | Attributes | Skills | Breach,
  };
};

// The window "hero_main" as other windows know it. After changing the hero, refresh it:
//
//   withHeroScreen([](HeroScreen& screen) { screen.refresh(HeroPart::Growth); });
//
// It is opened with `heros`, the list to page through, and `current`, counted from 1. Pages that
// the player hasn't looked at yet ignore a refresh.
class HeroScreen : public BaseWindow {
 public:
  virtual const Ref<Hero>& hero() const = 0;
  virtual void refresh(unsigned parts) = 0;

  void update() { refresh(HeroPart::All); }
  void updateAttrScore() { refresh(HeroPart::Power); }
  void updateExp() { refresh(HeroPart::Exp); }
  void updateHeroStar() { refresh(HeroPart::Stars | HeroPart::Actions); }
  void updateNameLabel() { refresh(HeroPart::Name); }
  void updateCard() { refresh(HeroPart::Card); }
  void updateFavorContainer() { refresh(HeroPart::Favor); }
  void updateBtnShow() { refresh(HeroPart::Tabs | HeroPart::Actions); }
  void updateEquip() { refresh(HeroPart::Equipment); }
  void CheckOneClick() { refresh(HeroPart::Actions); }
  void updateSuperHero() { refresh(HeroPart::Stars | HeroPart::Actions); }
  void updateAttrLabels() { refresh(HeroPart::Attributes); }  // with chart, score and texts
  void setSkillContainer() { refresh(HeroPart::Skills); }
  void updateEquipInfoContainer() { refresh(HeroPart::Skins); }
  // Tells an open roster that the hero has changed.
  virtual void updateCollectWindow() = 0;

  // -- Shows on the figure

  virtual Ref<HeroAnimation> getHeroModel() = 0;
  // Its pose of victory, during which it ignores taps, and the gains floating up, by AttributeType.
  virtual void cheer(const std::map<int, double>& gains) = 0;
  // Gains of strength, wisdom and agility, together with what they bring the hero.
  virtual std::map<int, double> getFloatAttrs(std::map<int, double> gains) const = 0;
  virtual void playEatExpEffect() = 0;
  virtual void playLevelUpEffect() = 0;
  // A super hero's item was enhanced by `levels`.
  virtual void playEnhance(const Item& item, int levels) = 0;
};

// Runs the action if the screen is open.
template <class Action>
bool withHeroScreen(Action action) {
  return withWindow<HeroScreen>("hero_main", action);
}

}  // namespace vyn
