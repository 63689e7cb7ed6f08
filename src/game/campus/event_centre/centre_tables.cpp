#include "game/campus/event_centre/centre_tables.h"

#include "names/EventCentreBuildingType.h"
#include "names/currencyType.h"

namespace vyn {

int ConversionTable::from(int id, int currency) const {
  switch (currency) {
    case currencyType::MAGIC_DUST:
      return dust(id);
    case currencyType::MAGIC_LIQUID:
      return liquor(id);
    case currencyType::MAGIC_ENERGY:
      return power(id);
    case currencyType::MANA:
      return gold(id);
    case currencyType::CRYSTAL:
      return diamond(id);
    default:
      return 0;
  }
}

const BuildingLevelTable& buildingLevels(int building) {
  switch (building) {
    case EventCentreBuildingType::CABINET:
      return *tables::cabinetTable;
    case EventCentreBuildingType::DESK:
      return *tables::eventCentreProductionTable;
    case EventCentreBuildingType::TRASH:
      return *tables::eventCentreRecycleTable;
    case EventCentreBuildingType::BOOKSHELF:
      return *tables::bookShelfTable;
    case EventCentreBuildingType::ADMIN:
      return *tables::eventAdminTable;
    case EventCentreBuildingType::BOARD:
      return *tables::eventCentreNoticeBoardTable;
    case EventCentreBuildingType::PETROOM:
      return *tables::eventCentrePetRoom;
    default:
      throw Error("No such building: " + std::to_string(building));
  }
}

}  // namespace vyn
