#pragma once

// The steps of growth behind the detail screen's buttons. Each confirms the cost, sends the
// request, and celebrates. What a reply changes in the hero and the bag is applied even if the
// screen has closed by then.
namespace vyn {

class HeroMainWindow;

void raiseStar(HeroMainWindow& screen);
void raiseSuperStar(HeroMainWindow& screen);
void raiseRank(HeroMainWindow& screen);
void raiseRankWithOneClick(HeroMainWindow& screen);
void equipWithOneKey(HeroMainWindow& screen);

}  // namespace vyn
