#pragma once

// The steps of growth that the detail screen's buttons take with the hero that it shows. Each asks
// what it costs, tells the server, and celebrates. What a reply changes of the hero and the bag
// holds also when the screen has closed meanwhile.
namespace vyn {

class HeroMainWindow;

void raiseStar(HeroMainWindow& screen);
void raiseSuperStar(HeroMainWindow& screen);
void raiseRank(HeroMainWindow& screen);
void raiseRankWithOneClick(HeroMainWindow& screen);
void equipWithOneKey(HeroMainWindow& screen);

}  // namespace vyn
