#include "names/Activities.h"
#include "walks/walk.h"

// find_pair: turns two equal cards of "card_match", whose places only the server knows.
namespace vyn {
namespace {

void findPairStep(Playthrough& game, Words) {
  const Value details =
      game.world().player["activities"][std::to_string(Activities::CARD_MATCH)]["details"];
  const std::vector<int> deal = details["deal"].integers();
  for (size_t one = 0; one < deal.size(); ++one) {
    if (details["open"].has(std::to_string(one + 1))) continue;
    const auto other =
        std::find(deal.begin() + static_cast<ptrdiff_t>(one) + 1, deal.end(), deal[one]);
    for (const size_t place : {one, static_cast<size_t>(other - deal.begin())}) {
      game.tap("card_match/card_" + std::to_string(place + 1));
      game.passTime(0.6);
    }
    return;
  }
}

const Registered<WalkStep> findPair{{"find_pair", findPairStep}};

}  // namespace
}  // namespace vyn
