#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "walks/walk.h"

// trip_shop: what the map of the anniversary opens with its button.
namespace vyn {
namespace {

void openTripShop(Playthrough& game, Words) {
  model<FourthAnniversary>().enterMapShop();
  game.settle();
}

const Registered<WalkStep> tripShop{{"trip_shop", openTripShop}};

}  // namespace
}  // namespace vyn
