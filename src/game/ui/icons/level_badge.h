#pragma once

#include <optional>

#include "base/vyn.h"
#include "engine/scene/label.h"

// The round badge with a player's level. A player who has climbed the conquer school has its badge
// instead, which gets richer with each loop.
namespace vyn {

// The loop whose badge belongs to a conquer level. Without `loopID`, the local player's is used.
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
// Replaces everything in the container.
void setLev(Node& container, const LevelBadge& badge);

// Replaces the level's own background in a layout with the conquer badge.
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
