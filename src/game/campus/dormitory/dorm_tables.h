#pragma once

#include "base/data/config_table.h"

// The houses themselves are in state/attributes/house_tables.h, since they change what heroes can.
namespace vyn {

// In cells.
struct AreaSize {
  int length = 0, width = 0, height = 0;
  friend bool operator==(const AreaSize&, const AreaSize&) = default;
};
// Limits sizes from a table, so that a misprint can't ask for millions of cells.
AreaSize areaOf(int length, int width, int height);

// What residents do, by DormGirlState.
struct DormActTable : ConfigTable {
  Column<int> type{this, "type"};
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> time{this, "time"};  // the shortest and the longest, in seconds
  DormActTable() { parse("dorm_act", "type"); }
};

// Furniture, by its id in the item table.
struct DormFurnitureItemTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> subtype{this, "subtype"}, comfort{this, "comfort"};
  // Its rank: 0 and 1 lie flat, 2 stands, and each higher one may also stand on a lower.
  Column<int> floor{this, "floor", 2};
  Column<int> paper{this, "paper"};  // the drawing after which it is made
  Column<int> canRotate{this, "can_rotate"};
  Column<int> canPile{this, "can_pile"}, canBePile{this, "can_be_pile"};
  Column<int> specialType{this, "special_type"};                                // DormSpecialType
  Column<std::vector<int>> placeWall{this, "place_wall", std::vector<int>{1}};  // DormPanelType
  Column<int> coverLength{this, "cover_length"}, coverWidth{this, "cover_width"};
  Column<int> coverHeight{this, "cover_height"};
  // With a limit, only the cells from the start up to, but not including, the end carry things.
  Column<int> isPileLimit{this, "is_pile_limit"};
  Column<std::vector<int>> pileLimitCoordinateStart{this, "pile_limit_coordinate_start"};
  Column<std::vector<int>> pileLimitCoordinateEnd{this, "pile_limit_coordinate_end"};
  Column<std::vector<double>> correctPos{this, "correct_pos"};  // moves its picture
  Column<int> actType{this, "act_type"};                        // DormInteractionType
  Column<std::string> icon{this, "icon"}, sleepIcon{this, "sleep_icon"};
  // Of what covers a whole panel: the outermost strip of a wall, and the cut tiles of a floor.
  Column<std::string> wallIcon{this, "wall_icon"};
  Column<std::vector<std::string>> expandIcons{this, "expand_icons"};
  DormFurnitureItemTable() { parse("dorm_furniture_item", "item_id"); }

  const std::vector<int>& getIds() const { return ids(); }
  bool canFlip(int id) const { return canRotate(id) == 1; }
  // Also of a resident. Flipping turns what stands on the floor.
  AreaSize getItemSize(int id, bool isFlipped = false) const;
  bool coversPanel(int id) const;
  bool isBed(int id) const;
  bool isDresser(int id) const;
};

// The classes of the editor's menu.
struct DormFurnitureMaintypeTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"};
  Column<std::vector<int>> subTypes{this, "sub_types"};
  DormFurnitureMaintypeTable() { parse("dorm_furniture_maintype"); }
};

struct DormFurnitureSubtypeTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"};
  Column<std::vector<int>> itemIds{this, "item_ids"};
  Column<int> mainType{this, "main_type"};
  DormFurnitureSubtypeTable() { parse("dorm_furniture_subtype"); }
};

// The items that open rooms.
struct DormHouseKeyTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> type{this, "type"};  // DormType
  Index<int> getAllKeysByType{&type};
  DormHouseKeyTable() { parse("dorm_house_key", "key"); }
};

// The skeletons that play in a resident's bubble.
struct ExpressionTable : ConfigTable {
  Column<std::string> expression{this, "expression"};
  ExpressionTable() { parse("expression"); }
};

TABLE(DormActTable, dormAct)
TABLE(DormFurnitureItemTable, dormFurnitureItem)
TABLE(DormFurnitureMaintypeTable, dormFurnitureMaintype)
TABLE(DormFurnitureSubtypeTable, dormFurnitureSubtype)
TABLE(DormHouseKeyTable, dormHouseKey)
TABLE(ExpressionTable, expression)

}  // namespace vyn
