#pragma once

#include "base/vyn.h"
#include "engine/scene/sprite.h"

// Heroes as whole pictures, in the four formats in which cards are drawn. A card is animated when
// the hero has such a card and the player has switched it on.
namespace vyn {

class Hero;
class Unit;

// Without a model, the one that the hero shows. Places are members of SkinDynamicPosType.
bool isShowDynamicCard(const Hero& hero, int modelID = 0);
Ref<Node> getNormalCard(const Hero& hero, int place, int modelID = 0);
Ref<Node> getSmallCard(const Hero& hero, int place);  // the tall one of older slots
Ref<Node> getNewSmallCard(const Hero& hero);
// The figure without a background.
struct TransparentCard {
  Ref<Node> card;
  int modelID;
};
TransparentCard getTransparentCard(const Hero& hero, int place, int modelID = 0, float scale = 1);

// The stars of lists: each lies under the one to its left.
Ref<Node> createHeroStars(const Unit& hero);
// The sign of the main attribute.
Ref<Sprite> getHeroAttrIcon(int tableID);

}  // namespace vyn
