#pragma once

#include "base/data/config_table.h"

// The Pumpkin Cauldron: materials become elements, and these bring gifts.
namespace vyn {

struct ActivityFusionTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> icon{this, "icon"};
  Column<std::vector<int>> materialIDs{this, "material_id"}, materialNums{this, "material_num"};
  Column<int> elementNum{this, "element_num"};
  ActivityFusionTable() { parse("activity_fusion"); }
};
TABLE(ActivityFusionTable, activityFusion)

struct ActivityFusionMaterialTable : ConfigTable {
  Column<int> item{this, "item"};
  Column<int> consumeDropRate{this, "consume_drop_rate"};  // energy spent for one
  Column<std::string> icon{this, "icon"};
  ActivityFusionMaterialTable() { parse("activity_fusion_material"); }

  // Empty if the item isn't a material.
  std::string itemIcon(int itemID) const {
    std::string found;
    for (int id : ids()) {
      if (item(id) == itemID) found = icon(id);
    }
    return found;
  }
};
TABLE(ActivityFusionMaterialTable, activityFusionMaterial)

struct ActivityFusionRewardTable : ConfigTable {
  Column<int> elementReq{this, "element_req"};
  Column<int> gift{this, "gift"};
  Column<std::vector<int>> drops{this, "drops"};  // boxes that come on top
  ActivityFusionRewardTable() { parse("activity_fusion_reward"); }
};
TABLE(ActivityFusionRewardTable, activityFusionReward)

}  // namespace vyn
