#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The stages of the guild's campaign, which the wire calls copies. Each has up to three waves.
struct TeamCampaignTable : ConfigTable {
  using Numbers = std::vector<int>;

  Column<int> campaignType{this, "campaign_type"};
  Column<std::string> campaignName{this, "campaign_name"}, campaignDesc{this, "campaign_des"};
  Column<int> chapter{this, "chapter"};
  Column<int> energyCost{this, "energy_cost"};
  Column<int> openLv{this, "open_lv"}, trialLv{this, "trial_lv"};
  Column<int> fightID{this, "fight_id"};
  Column<int> gainMana{this, "mana_gain"};  // for all of its life; a fight brings its share
  Column<int> relateCampaign{this, "relate_campaign_id"};
  Column<int> lastCampaignID{this, "last_campaign_id"}, nextCampaignID{this, "next_campaign_id"};
  Column<int> x{this, "x"}, y{this, "y"};
  Column<std::optional<std::string>> icon{this, "icon"};
  Column<std::string> smallBg{this, "small_bg"};
  // By wave, from 1.
  NumberedColumn<Numbers> monsterDisplay{this, "monster_display_", 3};
  NumberedColumn<Numbers> monsterStar{this, "monster_star_", 3};
  NumberedColumn<Numbers> monsterQualitys{this, "monster_quality_", 3};
  NumberedColumn<Numbers> monsterLevels{this, "monster_level_", 3};
  Column<Numbers> itemDisplay{this, "item_display"};  // what the last of each wave carries

  TeamCampaignTable() { parse("team_campaign", "campaign_id"); }

  Numbers stagesOf(int chapterID) const;  // in their order
  int openLevByChapter(int chapterID) const;
  int minLevInCampaignType(int type) const;
};

// Its chapters.
struct TeamDungeonSelectTable : ConfigTable {
  Column<int> headPortrait{this, "head_portrait"};
  Column<std::string> chapterName{this, "chapter_name"};
  Column<std::vector<int>> itemDisplay{this, "item_display"};  // for which members queue
  Column<int> dungeonOpen{this, "dungeon_open"};               // the activity that opening costs
  // Team coins for all who have fought when it is cleared, and more when that took under a week.
  Column<int> coinReward{this, "coin_reward"}, additionReward{this, "addition_reward"};
  Column<int> plotNum{this, "plot_num"};

  TeamDungeonSelectTable() { parse("team_dungeon_select"); }

  int getLastChapter() const { return ids().empty() ? 0 : ids().back(); }
};

TABLE(TeamCampaignTable, teamCampaign)
TABLE(TeamDungeonSelectTable, teamDungeonSelect)

}  // namespace vyn
