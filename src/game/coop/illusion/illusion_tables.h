#pragma once

#include "base/data/bands.h"

namespace vyn {

constexpr int noIllusionTries = 75'702;  // the server's refusal

// The bosses of the illusion, which follow one another in a chain.
struct IllusionCampaignTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> heroName{this, "boss_name_text"};
  Column<std::string> campaignDes{this, "campaign_des"};
  Column<int> fightId{this, "fight_id"};
  Column<int> modelId{this, "model_id"};
  Column<int> tableID{this, "monster_id"};
  Column<std::string> modelPic{this, "model_black"};
  IllusionCampaignTable() { parse("paradise_campaign", "campaign_id"); }

  // Four places, with 0 for an empty one.
  std::vector<int> skillId(int id) const;
  // The first one after this that isn't hidden; 0 when the chain has none.
  int nextBoss(int id) const;

 private:
  Column<int> skills_[4]{{this, "skill1"}, {this, "skill2"}, {this, "skill3"}, {this, "skill4"}};
  Column<int> next_{this, "next_campaign_id"};
  Column<int> isHidden_{this, "if_hide"};
};
TABLE(IllusionCampaignTable, illusionCampaign)

// What a rank against the week's boss brings.
struct IllusionAwardTable : ConfigTable {
  static constexpr int coinAsset = -57;  // the illusion coin as a reward

  Column<int> range{this, "range"};  // the last rank of the row
  Column<int> illusionCoin{this, "paradise_coin_num"};
  Column<std::vector<int>> item{this, "item_ids"};
  Column<std::vector<int>> itemNum{this, "item_nums"};
  Bands bands{&range};
  IllusionAwardTable() { parse("paradise_person_reward"); }

  int getID(int rank) const { return bands.getID(rank); }
};
TABLE(IllusionAwardTable, illusionAward)

}  // namespace vyn
