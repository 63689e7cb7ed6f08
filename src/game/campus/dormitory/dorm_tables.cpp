#include "game/campus/dormitory/dorm_tables.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "names/DormInteractionType.h"
#include "names/DormPanelType.h"
#include "names/DormSpecialType.h"

namespace vyn {

AreaSize areaOf(int length, int width, int height) {
  constexpr int max = 50;
  return {std::clamp(length, 0, max), std::clamp(width, 0, max), std::clamp(height, 0, max)};
}

AreaSize DormFurnitureItemTable::getItemSize(int id, bool isFlipped) const {
  if (id == DormRoomGirlItemID) {
    auto side = [](int which) {
      return static_cast<int>(nth(tables::misc->dormGirlCoverSize, which));
    };
    return areaOf(side(1), side(2), side(3));
  }
  AreaSize size = areaOf(coverLength(id), coverWidth(id), coverHeight(id));
  if (isFlipped && nth(placeWall(id), 1) == DormPanelType::Floor)
    std::swap(size.length, size.width);
  return size;
}

bool DormFurnitureItemTable::coversPanel(int id) const {
  return specialType(id) == DormSpecialType::AutoFull;
}

bool DormFurnitureItemTable::isBed(int id) const {
  return actType(id) == DormInteractionType::Sleep;
}

bool DormFurnitureItemTable::isDresser(int id) const {
  return actType(id) == DormInteractionType::Dress;
}

}  // namespace vyn
