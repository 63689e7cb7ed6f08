#pragma once

#include "game/heroes/classic_view/hero_view_pages.h"

namespace vyn {

// One of the two bodies of the window "hero": a player's heroes as cells, and four pages about the
// one that is selected. It shows nobody until it is refreshed.
class HeroViewLayer : public BaseNode {
 public:
  // Loads the heroes, or shows them as they are now.
  void refresh();
  // The hero at the selected place, even if the selected hero has left it; Hero::nobody in an empty
  // list.
  int64_t getNextHeroID() const;

 protected:
  HeroViewLayer(Ref<HeroView> view, int mode, std::string_view layout);

  virtual Player::HeroOrder order() const = 0;
  virtual size_t cellCount() const = 0;
  virtual size_t freePlaces() const = 0;  // up to which a cell without a hero is a free slot
  virtual void showSelectedHero() {}
  virtual bool takesTaps() const { return true; }  // on cells, and on all tabs but the last
  virtual void afterTabTap() {}

  const std::vector<Ref<Hero>>& heroes() const { return view_->player->getHeros(); }
  bool isLoaded() const { return isLoaded_; }
  static size_t slotLimit();
  static bool canBuySlots();
  void sortHeros();
  void showCells();

  Ref<HeroView> view_;

 private:
  void onLoaded();
  void showAll();
  void findSelection();
  void showSelection();
  void fillCell(LayoutHost& cell, size_t index);
  void showMarks(LayoutHost& cell, const Hero& hero) const;
  void touchHero(int64_t heroID);
  void touchTab(int page);
  void refreshDisplayOption();

  const int mode_;
  bool isLoaded_ = false;
  size_t selected_ = 0;
  std::vector<Ref<HeroViewPage>> pages_;
  Ref<LayerMultiplex> switcher_;
};

// The selected hero large, and all in a strip below.
class HeroSingleViewLayer : public HeroViewLayer {
 public:
  explicit HeroSingleViewLayer(const Ref<HeroView>& view);
  Ref<Hero> getSelectedHero() const { return view_->selectedHero(); }
  static bool isDuringHeroGuide();
  void playGuide();  // points at the last tab

 private:
  Player::HeroOrder order() const override;
  size_t cellCount() const override;
  size_t freePlaces() const override { return slotLimit(); }
  void showSelectedHero() override;
  void refreshHeroModel(const Hero& hero);
  void refreshHeroNameLayer(const Hero& hero);
  bool takesTaps() const override { return !isDuringHeroGuide(); }
  void afterTabTap() override;
};

// All heroes in a grid, in the order that the player chooses.
class HeroListViewLayer : public HeroViewLayer {
 public:
  explicit HeroListViewLayer(const Ref<HeroView>& view);
  void refreshSortType();

 private:
  Player::HeroOrder order() const override;
  size_t cellCount() const override;
  size_t freePlaces() const override { return std::max(slotLimit(), heroes().size()); }

  size_t columns_ = 1;
};

}  // namespace vyn
