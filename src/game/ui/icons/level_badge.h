#pragma once

#include <optional>

#include "base/vyn.h"
#include "engine/scene/label.h"

// The round badge with a player's level. Whoever has climbed the conquer school wears its badge
// instead, which grows richer with each loop.
namespace vyn {

// The loop whose badge a conquer level wears. Without one, that of the self player counts.
int getLoopBy(int conquerLev, std::optional<int> loopID = {});
// The picture of that badge.
std::string conquerBadge(int loop);

struct LevelBadge {
  int lev = 0;
  int conquerLev = 0;  // above 0 it is shown in place of the level
  std::optional<int> loopID = {};
  Color fontColor{0, 0, 0, 255};
  float fontSize = 20;
  std::optional<Color> outlineColor = {};
  float outlineSize = 0;
};
// Takes the place of all that the container holds.
void setLev(Node& container, const LevelBadge& badge);

// Puts the conquer badge in the place of the level's own background in a layout.
struct ConquerLevel {
  int conquerLev = 0;
  Point offset = {};
  bool moveLabel = false;  // along with the badge
  float scale = 0;         // 0 leaves it as it is
  std::string badgeName = "conquer_lev_bg";
  std::optional<int> loopID = {};
};
void setConquerLev(const Ref<Label>& number, const Ref<Node>& levelBg, const ConquerLevel& level);

}  // namespace vyn
