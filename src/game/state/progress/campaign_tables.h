#pragma once

#include <map>
#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// Every stage of the campaign, of the trials and of the Sky Tower, by its id.
class CampaignTable : public ConfigTable {
 public:
  using Ids = std::vector<int>;
  // What campaignType() returns for the stages of the chapters: their CampaignType plus one.
  static constexpr int NORMAL_STAGE = 2, ELITE_STAGE = 3, CHALLENGE_STAGE = 24;

  CampaignTable();

  // -- What it is
  int campaignType(int id) const;
  // The CampaignType that it is fought as.
  int fightType(int id) const;
  Column<std::string> campaignName{this, "campaign_name"}, campaignDesc{this, "campaign_des"};
  Column<int> chapter{this, "chapter"};
  Column<int> lastCampaignID{this, "last_campaign_id"};  // the one before it
  Column<int> nextCampaignID{this, "next_campaign_id"};
  Column<int> relateCampaign{this, "relate_campaign_id"};  // an elite stage's normal one
  Column<int> teamRelateCampaign{this, "team_relate_id"};
  Column<int> energyCost{this, "energy_cost"};
  Column<int> openLv{this, "open_lv"}, trialLv{this, "trial_lv"};
  int openLevByChapter(int number) const { return lookUp(levelOfChapter_, number); }
  int minLevInCampaignType(int type) const { return lookUp(minLevelOfType_, type); }

  // -- Its fight
  Column<int> fightID{this, "fight_id"};
  Column<int> firstFightID{this, "first_fight_id"};  // until it is won; 0 for the usual one
  Column<Ids> selfTeams{this, "self_team"};
  Column<Ids> assistPartner{this, "assist_partner"}, storyDropPartner{this, "story_drop_partner"};

  // -- What is shown of it. The monsters' lists are parallel, and end with the leader.
  Column<int> x{this, "x"}, y{this, "y"};
  std::optional<std::string> icon(int id) const;
  Column<std::string> smallBg{this, "small_bg"}, rewardIcon{this, "reward_icon"};
  Column<int> isBoss{this, "is_boss"};
  Column<Ids> monsterDisplay{this, "monster_display"}, monsterStar{this, "monster_star"};
  Column<Ids> monsterQuality{this, "monster_quality"}, monsterLevel{this, "monster_level"};
  Column<Ids> element{this, "element"};

  // -- What it brings
  Column<Ids> itemDisplay{this, "item_display"};
  Column<Ids> itemRate{this, "item_rate"};  // the chance of each of these, in per cent
  Column<Ids> firstDisplay{this, "first_display"}, firstNumber{this, "first_number"};
  Column<int> gainMana{this, "mana_gain"}, heroExp{this, "hero_exp"};
  Column<int> starGift{this, "star_gift"};  // crystals for its first three stars
  Column<Ids> awakeMissionIds{this, "awaken_mission_id"}, awakeDropboxIds{this, "awaken_dropbox"};
  Column<Ids> awakeTwiceMissionIds{this, "bloodline_mission_id"};
  Column<Ids> awakeTwiceDropboxIds{this, "bloodline_dropbox"};

  // -- In the Sky Tower
  Column<int> getFloor{this, "floor", 1};
  Column<int> getFloorType{this, "floor_type", 1};  // of PetCampaignFloorType
  Column<int> getFatigue{this, "fatigue"};

 private:
  bool isPetStage(int id) const { return petFloor_(id).has_value(); }

  Column<std::optional<int>> kind_{this, "campaign_type"}, petFloor_{this, "floor"};
  Column<std::string> icon_{this, "icon"};
  std::map<int, int> levelOfChapter_, minLevelOfType_;
};

// What stages drop for the missions of awakening.
struct CampaignDropboxTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> dropItem{this, "item_id"};
  Column<double> dropRate{this, "increase_rate"};
  CampaignDropboxTable() { parse("campaign_dropbox", "dropbox_id"); }
};

// The chests for stars: a chain for each mode.
struct CampaignStarBonusTable : ConfigTable {
  Column<int> nextID{this, "next_bonus_id"};
  Column<int> bonusType{this, "bonus_type"};  // of CampaignType
  Column<int> starNum{this, "star_num"};
  Column<int> awardCrystal{this, "award_crystal"}, awardMana{this, "award_mana"};
  Column<std::vector<int>> awardID{this, "award_id"}, awardNum{this, "award_num"};
  CampaignStarBonusTable() { parse("campaign_star_bonus", "bonus_id"); }
};

// The chapters, each with its stages and with the event that hides in it.
struct ChapterTable : ConfigTable {
  using Ids = std::vector<int>;
  enum EventType { HiddenBoss = 1, Gacha = 2 };

  Column<std::string> name{this, "name"};
  Column<Ids> normal{this, "normal"}, super{this, "super"}, challenge{this, "challenge"};
  Column<int> team{this, "team"};
  Column<int> nextId{this, "next_id"};
  Column<int> x{this, "x"}, y{this, "y"};
  Column<std::string> backdrop{this, "backdrop"};

  Column<int> eventType{this, "event_type"};
  Column<Ids> eventCondition{this, "event_condition"};     // the stages to win first
  Column<int> eventOpenTimes{this, "event_open_times"};    // the tries that it begins with
  Column<int> eventEnergyNeed{this, "event_energy_need"};  // to spend for one more
  Column<int> eventGuide{this, "event_guide"}, eventGift{this, "event_gift"};
  Column<Ids> rewardDisplay{this, "reward_display"}, rewardDisplayNums{this, "reward_display_nums"};
  Column<int> eventBossId{this, "event_boss_id"}, eventBattleId{this, "event_battle_id"};
  Column<std::string> hideBossMesc{this, "hide_boss_mesc"}, hideSmallBg{this, "hide_small_bg"};

  ChapterTable() { parse("chapter"); }
};

TABLE(CampaignTable, campaign)
TABLE(CampaignDropboxTable, campaignDropbox)
TABLE(CampaignStarBonusTable, campaignBonus)
TABLE(ChapterTable, chapter)

}  // namespace vyn
