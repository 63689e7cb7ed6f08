#pragma once

#include "base/data/config_table.h"
#include "game/state/attributes/positions.h"

namespace vyn {

// The stages of the conquer school: a ladder through its regions, climbed loop after loop.
struct ConquerSchoolCampaignTable : ConfigTable {
  Column<std::string> name{this, "name"}, campaignMap{this, "campaign_map"};
  Column<int> lev{this, "lev"}, region{this, "region"}, nextID{this, "next_id"};
  Column<int> isOpen{this, "is_open"}, buffID{this, "buff_id"};
  Column<int> rewardItem{this, "reward_item"}, rewardItemNum{this, "reward_item_num"};
  ConquerSchoolCampaignTable();

  int maxLev() const { return static_cast<int>(size()); }
  // By ConquerSchoolBattle. {0} means that there is no such team.
  std::map<int, std::vector<int>> teams(int id) const;
  std::map<int, int> fightIDs(int id) const;
  int getRegionByLev(int lev, int loopID = 1) const;
  // Whether a player at this level and loop has won the region's attributes.
  bool checkAttrOpen(int region, int lev, int loopID = 1) const;

 private:
  NumberedColumn<std::vector<int>> teams_{this, "team", 5};
  NumberedColumn<int> fightIDs_{this, "fight_id", 5};
  std::map<int, int> regionOfLev_, lastLevOfRegion_;
};

// What each conquered region gives all of the player's heroes.
struct ConquerSchoolTable : ConfigTable {
  Column<std::string> regionName{this, "region_name"};
  Column<std::vector<int>> attrType{this, "attr_type"};
  Column<std::vector<double>> attrNum{this, "attr_num"};
  Column<std::vector<std::string>> translation{this, "translation"};  // what it gives, and needs
  ConquerSchoolTable() { parse("conquer_school", "region_id"); }

  double attrValues(int region, int type) const {
    return nth(attrNum(region), positionOf(attrType(region), type));
  }
};

TABLE(ConquerSchoolCampaignTable, conquerSchoolCampaign)
TABLE(ConquerSchoolTable, conquerSchool)

}  // namespace vyn
