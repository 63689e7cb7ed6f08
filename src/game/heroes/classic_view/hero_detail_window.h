#pragma once

#include "base/windows/base_window.h"

namespace vyn {

class Hero;
class TipsMenu;

// The window "hero_detail": a small card of one hero, which explains a skill while it is pressed.
// It opens empty, and its opener sets the hero.
class HeroDetailWindow : public BaseWindow {
 public:
  HeroDetailWindow();
  ~HeroDetailWindow() override;

  void setHero(const Ref<Hero>& hero);
  void setHero(int tableID, int star, int level = 1);

 private:
  void willOpen(const Value& params) override;
  void showSkills(const Hero& hero);

  Ref<TipsMenu> menu_;
};

// Opens it for a hero.
void showHeroDetail(const Ref<Hero>& hero);
void showHeroDetail(int tableID, int star);
// Fills in a host that includes windows/classic_view/hero_numbers.
void showHeroNumbers(LayoutHost& host, const Hero& hero);

}  // namespace vyn
