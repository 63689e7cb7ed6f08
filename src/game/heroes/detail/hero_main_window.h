#pragma once

#include "game/heroes/detail/hero_page.h"

namespace vyn {

class PosingFigure;

// The frame of the hero's detail screen: which hero is shown, which page is open, and the steps of
// the guide. Everything else is up to its pages.
class HeroMainWindow : public HeroScreen {
 public:
  enum class Panel { Detail, Skins, Books };
  enum class Tab { Main, Attributes, Skills, Breach, Inscriptions };

  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void willClose(const Value& params) override;
  void didClose(const Value& params) override;
  void showState() override;
  void playGuide() override;
  bool checkIfSatisfyGuide(int kind) override;

  const Ref<Hero>& hero() const override { return heros_.at(current_); }
  void refresh(unsigned parts) override;
  void updateCollectWindow() override;
  Ref<HeroAnimation> getHeroModel() override;
  void cheer(const std::map<int, double>& gains) override;
  std::map<int, double> getFloatAttrs(std::map<int, double> gains) const override;
  void playEatExpEffect() override;
  void playLevelUpEffect() override;
  void playEnhance(const Item& item, int levels) override;

  // -- For its pages

  void lastHero() { turn(-1); }
  void nextHero() { turn(1); }
  // The params with which another window pages through the same heroes.
  Value listParams() const { return {{"heros", heros_}, {"current", current_ + 1}}; }
  Panel panel() const { return panel_; }
  Tab tab() const { return tab_; }
  void showTab(Tab tab);
  void clickCardButton();
  void playOnFigure(const char* effect);

  // The look that is tried on; 0 for none.
  int trySkinModelID() const { return trySkinModelID_; }
  void trySkin(int modelID);
  // The hero has put on another look.
  void lookChanged();

  bool showsElements() const { return showsElements_; }
  void showElements(bool elements);

  bool isPlaySkillEndGuide = false;

 private:
  void takeHeroes(const Value& params);
  void addPages();
  void setupButtonClick();
  void listenForChanges();
  void turn(int step);
  void leaveHero();
  void takeOwnHero();
  void showPanel(Panel panel);
  void showTabs();
  void pointAtSkills(int step);
  void passSkillStep(int step);
  void endSkillLesson();

  std::vector<Ref<Hero>> heros_;
  size_t current_ = 0;
  std::vector<Ref<HeroPage>> pages_;
  std::map<Panel, Ref<HeroPage>> panelPages_;
  std::map<Tab, Ref<HeroPage>> tabPages_;
  Ref<HeroPage> equipment_, elements_, card_;
  Ref<PosingFigure> figure_;
  Panel panel_ = Panel::Detail;
  Tab tab_ = Tab::Main;
  bool isCardShow_ = false, showsElements_ = false;
  int trySkinModelID_ = 0, shownModelID_ = 0;
};

// Runs the action if the screen is open and shows this hero: a reply may come after the player has
// turned the page.
template <class Action>
void ifShown(const Ref<Hero>& hero, Action action) {
  withWindow<HeroMainWindow>("hero_main", [&](HeroMainWindow& screen) {
    if (screen.hero() == hero) action(screen);
  });
}

// Reopens the screen for this hero alone.
void showHeroAlone(const Ref<Hero>& hero);

}  // namespace vyn
