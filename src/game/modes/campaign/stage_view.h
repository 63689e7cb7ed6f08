#pragma once

#include "base/figures/hero_animation.h"
#include "base/windows/layout_host.h"

// What the panels of stages and bosses have in common.
namespace vyn {

// A row of the hero table, idling at this share of its usual size.
Ref<HeroAnimation> makeMonsterFigure(int tableID, float share);
// Fills a container with a small picture of the place and with who waits there; either may be
// missing.
void showStageModel(Node& container, const std::string& smallBg, int monster, float share = 0.8f);
// Who waits there: rows of the hero table with their levels, colours and stars, the boss last. Each
// shows its details while it is pressed.
struct StageEnemies {
  const std::vector<int>&monsters, &levels, &colors, &stars;
  float bossSize = 84;             // the others have 84
  std::vector<int> elements = {};  // of ElementType; 0 or nothing is none
};
void showEnemies(Node& row, const StageEnemies& enemies);
// Lights the first `stars` of the nodes "star1" to "star3".
void showStars(LayoutHost& host, int stars);
// Lets a picture fill a share, from 0 to 1, of the ground that it lies on.
void fillBar(Node& bar, double share);

}  // namespace vyn
