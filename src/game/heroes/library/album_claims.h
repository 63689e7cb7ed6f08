#pragma once

#include "base/requests/ask.h"

// Taking what the album gives. What was taken adds to the attributes of all heroes at once.
namespace vyn {

class Hero;

// How many stages of its page a hero has reached, claimed or not.
struct AlbumStages {
  int quality = 0, star = 0;
};
AlbumStages albumStagesReached(int page, int color, int star);
bool canClaimAlbumPage(const Hero& hero);
void claimAlbumPage(const Ref<Hero>& hero, Done done);  // all stages that it has reached

int albumSetOwned(int set);  // how many of its heroes the player has
bool canClaimAlbumSet(int set);
void claimAlbumSet(int set, Done done);

}  // namespace vyn
