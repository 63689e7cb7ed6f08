#include <set>

#include "base/names/constants.h"
#include "game/campus/dormitory/room/room_plan.h"

namespace vyn {
namespace {

// Everything upright, nearest first: that is the order of those that don't hide each other.
std::vector<FurnitureAttrs> uprightThings(const RoomPlan& plan) {
  std::vector<FurnitureAttrs> things;
  for (const FurniturePile& pile : plan.piles(DormPanelType::Floor)) {
    if (pile.attrs.rank() >= PanelMask::GROUND_LAYER) things.push_back(pile.attrs);
  }
  for (RoomCell cell : plan.floor().getFreeGrid()) things.push_back({DormRoomGirlItemID, cell});
  std::ranges::stable_sort(things, {},
                           [](const FurnitureAttrs& one) { return one.coord.x + one.coord.y; });
  return things;
}

// For each cell, the things whose pictures hide it.
std::map<RoomCell, std::vector<size_t>> topMaskOf(const std::vector<FurnitureAttrs>& things) {
  std::map<RoomCell, std::vector<size_t>> topMask;
  for (size_t thing = 0; thing < things.size(); ++thing) {
    const auto [length, width, ownHeight] = things[thing].size();
    const int height = std::max(ownHeight, 1);
    const RoomCell origin = things[thing].cell();
    for (int i = 0; i < length + height; ++i) {
      for (int j = 0; j < width + height; ++j) {
        if ((i >= length || j >= width) && i - length <= j && j - width <= i) {
          topMask[origin + RoomCell{i, j}].push_back(thing);
        }
      }
    }
  }
  return topMask;
}

struct Covering {
  std::vector<size_t> hidden;  // by this one
  size_t coverers = 0;         // that are not yet in the order
  bool isOrdered = false;
};

std::vector<Covering> coveringsOf(const std::vector<FurnitureAttrs>& things) {
  const auto topMask = topMaskOf(things);
  std::vector<Covering> coverings(things.size());
  for (size_t thing = 0; thing < things.size(); ++thing) {
    const AreaSize size = things[thing].size();
    std::set<size_t> coverers;
    for (int i = 0; i < size.length; ++i) {
      for (int j = 0; j < size.width; ++j) {
        const std::vector<size_t>& here = lookUp(topMask, things[thing].cell() + RoomCell{i, j});
        coverers.insert(here.begin(), here.end());
      }
    }
    coverers.erase(thing);
    coverings[thing].coverers = coverers.size();
    for (size_t coverer : coverers) coverings[coverer].hidden.push_back(thing);
  }
  return coverings;
}

// The first that nothing hides. Where things hide each other in a ring, the least hidden one.
size_t frontmost(const std::vector<Covering>& coverings) {
  size_t best = coverings.size();
  for (size_t thing = 0; thing < coverings.size(); ++thing) {
    if (coverings[thing].isOrdered) continue;
    if (coverings[thing].coverers == 0) return thing;
    if (best == coverings.size() || coverings[thing].coverers < coverings[best].coverers) {
      best = thing;
    }
  }
  return best;
}

}  // namespace

FurnitureKey residentKey(RoomCell cell) { return getKeyByAttrs({DormRoomGirlItemID, cell}); }

std::map<FurnitureKey, int> floorDrawingOrder(const RoomPlan& plan) {
  constexpr int rearmostZ = 20000;
  const std::vector<FurnitureAttrs> things = uprightThings(plan);
  std::vector<Covering> coverings = coveringsOf(things);
  std::map<FurnitureKey, int> keyToZOrder;
  for (int left = static_cast<int>(things.size()); left > 0; --left) {
    const size_t next = frontmost(coverings);
    coverings[next].isOrdered = true;
    for (size_t hidden : coverings[next].hidden) --coverings[hidden].coverers;
    keyToZOrder[getKeyByAttrs(things[next])] = rearmostZ + left - 1;
  }
  return keyToZOrder;
}

}  // namespace vyn
