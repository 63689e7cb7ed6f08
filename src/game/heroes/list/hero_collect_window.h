#pragma once

#include <array>

#include "game/heroes/list/guided_roster.h"

namespace vyn {

class CollectCell;
class Hero;

// The window "hero_collect": the whole collection as one strip of tall cards. Heroes that are owned
// or can be summoned come first, then a dividing line, then those that are still to be found.
class HeroCollectWindow : public GuidedRoster {
 public:
  HeroCollectWindow();
  ~HeroCollectWindow() override;

  // To one of the player's heroes, near the middle of the strip.
  void scrollToHero(int64_t heroID);
  void reloadStrip();  // it stays where it is
  void onUpdateSmallCard(int tableID);

 private:
  using Heroes = std::vector<Ref<Hero>>;
  struct Sections {
    Heroes first, second;
  };

  void willOpen(const Value& params) override;
  void showState() override;
  void didOpen(const Value& params) override;
  void listenForChanges();
  void selectTab(int tab);
  void rebuild();
  const Sections& shown() const { return tabs_.at(static_cast<size_t>(tab_ - 1)); }
  Ref<Hero> heroAt(size_t index) const;

  Ref<Node> makeItem(size_t index);
  std::vector<Ref<CollectCell>> builtCells(int tableID = 0) const;  // 0 for everybody's
  void tapped(const Ref<Hero>& hero);
  void updateStone(int item);

  Ref<Node> cardForGuide(int tableID) override;

  int tab_ = 1;
  std::array<Sections, 3> tabs_;
  std::string searchText_;
  bool isAnybodyFound_ = true;
};

}  // namespace vyn
