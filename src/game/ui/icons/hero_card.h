#pragma once

#include "base/vyn.h"
#include "engine/scene/sprite.h"

// Heroes and pets on large cards with a front and a hidden back, and on the small cards of slots.
namespace vyn {

class Hero;
class Pet;

// The caller adds the card, and turns it over by the nodes "cardFront" and "cardBack". The modes
// are those of CardStatus: 1 the hero as it was before it awoke, 2 its skin, 3 as it is now.
struct HeroCard {
  int frontMode = 1, backMode = 0;
  bool showLive = false;  // with the button "live", when the front can move
  bool hideStars = false;
};
Ref<Node> getHeroCard(const Hero& hero, const HeroCard& options = {});
Ref<Node> getNewHeroCard(const Hero& hero, const HeroCard& options = {});
Ref<Node> getSuperHeroCard(const Hero& hero, const HeroCard& options = {});
Ref<Node> getPetCard(const Pet& pet, int frontMode = 1, int backMode = 0);

// Shows in the card's node "rare_lev" how rare the skin of this model is; only in mode 2.
void setCardRare(const Hero& hero, int modelID, Node& card, int mode, bool bigMark);

// Fill the slot of a small card. Its node "card" is the card's area; "rare_lev" may stand in it.
// A pet wants an area of 130 by 240, a big one of 280 by 510.
void setAvatarCard(const Hero& hero, Node& container, bool small = false);
void setPetAvatarCard(const Pet& pet, Node& container, bool big = false);

// The frame of a hero's small card in lists.
Ref<Sprite> getSmallCardBorder(const Hero& hero, bool equipStyle = false);

}  // namespace vyn
