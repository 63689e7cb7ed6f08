#pragma once

#include "base/windows/widget.h"

// What the maps of all events are drawn with.
namespace vyn {

struct MapStageTable;

Point placeOf(const MapStageTable& stages, int stage);

// The point of a stage, "point1001": a layout with the stage's picture on its node "start", and
// perhaps its "name".
BaseNode& addMapPoint(Node& map, const std::string& layout, const MapStageTable& stages, int stage);

// A road from one place to another, below the points. The picture is as long as the longest road,
// and each road shows as much of it as it needs.
struct Road {
  Point from, to;
  bool grows = false;  // within a second; otherwise it appears at once
  std::string picture = "images/maps/road.png";
};
void addRoad(Node& map, const Road& road);

// A point hops onto the map and trembles, and takes touches from then on.
void popIn(Node& point, std::function<void()> done = {});
// Only the trembling.
void tremble(Node& point, std::function<void()> done = {});
// An arrow moves down and up for ever.
void bob(Node& arrow);

// The clothes that bring more from a map's stages, side by side. Those that the player lacks are
// veiled.
void showMapSkins(Node& row, const std::vector<int>& skins);
int ownedSkins(const std::vector<int>& skins);  // how many of them the player has

// Steps along a bar, each with a bag: for progress, or for stars. They are claimed in order.
struct AwardBags {
  struct Step {
    int need = 0;
    Value content = {};  // as "gift_tips" takes it: {gift_id} or {awards}
    bool isTaken = false;
  };
  std::vector<Step> steps;
  int64_t reached = 0;
  std::function<void(int step)> claim;  // from 1

  int next() const;    // the first that isn't taken, from 1; 0 when there is none
  bool isDue() const;  // whether that one is reached
};
// Fills the place with a layout that has a "bar" and the steps as "bag_1" with "need_1", and so on.
// Holding a bag shows what is in it. Returns the panel, for its other texts.
LayoutHost& showAwardBags(Node& place, const std::string& layout, const AwardBags& bags);

}  // namespace vyn
