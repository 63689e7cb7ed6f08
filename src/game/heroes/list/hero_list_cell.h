#pragma once

#include "base/windows/widget.h"
#include "names/HeroListDisplayType.h"

namespace vyn {

class Hero;

// A hero's card in the roster, owned or not. It has two faces, one with the hero's marks and one
// with its equipment; HERO_CELL_STATE_CHANGE turns all cards at once.
class HeroListCell : public Node {
 public:
  static constexpr Size size{202, 282};

  // Without events it ignores changes and taps. ONLYSHOW always does.
  explicit HeroListCell(Ref<Hero> hero, int type = HeroListDisplayType::HERO, bool hasEvent = true);
  ~HeroListCell() override;

  const Ref<Hero>& hero() const { return hero_; }
  void switchState(int type);
  // Shows the player's own hero of this row as it is now.
  void updateCell();

 private:
  void addSmallCard();
  void onRegister();
  void tapped();

  Ref<BaseNode> addFace(std::string_view layout);
  void createFront();
  void createBack();
  void showGrowth();
  void updateFavorProgress();
  void showEquips();
  void showBorders(LayoutHost& face, bool withEquipment) const;
  void showStoneProgress(LayoutHost& face) const;
  Ref<Node> getHeroElementIcon() const;
  Ref<Node> getHeroQualityIcon() const;
  bool isInColor() const;

  Ref<Hero> hero_;
  bool isOnlyShown_;
  Ref<BaseNode> front_, back_;  // each is made when it is first shown
};

// The same card for any screen, in this width unless that is 0. Empty without a hero.
Ref<HeroListCell> createHeroSmallCard(const Ref<Hero>& hero, float width = 0);

}  // namespace vyn
