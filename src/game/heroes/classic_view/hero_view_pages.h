#pragma once

#include <optional>

#include "base/windows/widget.h"
#include "game/state/player/player.h"

namespace vyn {

// What the window "hero", its two layouts and their pages share: whose heroes are shown, which one
// is selected, and how.
struct HeroView : Object {
  enum Sort { ByLevel = 1, ByStars, ByClass, ByLastUse };
  enum Page { Info = 1, Skills, Awakening, Runes };

  Ref<Player> player;
  int64_t heroID = Hero::nobody;
  bool modeSwitchEnabled = false;
  int viewMode = 0;  // of HeroViewMode
  int sortType = 0;  // of the list view
  int displayOption = Info;
  std::optional<int> rune_slot;

  bool isOwn() const;
  Ref<Hero> selectedHero() const { return player->getHeroByID(heroID); }
};

// The player in the param `player`, or else the one who plays here.
Ref<Player> viewedPlayer(const Value& params);
// The request that Player::loadHeros() needs for this player.
Value heroRequestFor(const Player& player);

// One of the four pages about the selected hero.
class HeroViewPage : public BaseNode {
 public:
  HeroViewPage(Ref<HeroView> view, std::string_view layout);
  // The selection or the heroes have changed. Without a hero the page stays as it is.
  void refresh();

 protected:
  virtual void show(const Ref<Hero>& hero) = 0;

  Ref<HeroView> view_;
};

Ref<HeroViewPage> makeHeroInfoLayer(const Ref<HeroView>& view);
Ref<HeroViewPage> makeHeroSkillLayer(const Ref<HeroView>& view);
Ref<HeroViewPage> makeHeroAwakeLayer(const Ref<HeroView>& view);
Ref<HeroViewPage> makeHeroRuneLayer(const Ref<HeroView>& view);

}  // namespace vyn
