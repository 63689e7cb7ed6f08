#pragma once

#include "base/data/config_table.h"
#include "game/state/progress/world_map.h"

// The trials of the day, of the cloud city, and the challenges. Their levels are stages of the
// campaign table.
namespace vyn {

// The kinds of trial. Those from 11 to 15 are also their CampaignType.
struct TrialConfigTable : ConfigTable {
  Column<std::string> name{this, "trail_type_name"};
  Column<std::vector<int>> trials{this, "trials"};
  Column<int> energyCost{this, "energy_cost"};
  Column<std::vector<int>> openDates{this, "open_date"};  // 1 is Monday
  Column<std::vector<int>> showItems{this, "item_display"};
  Column<int> dailyLimit{this, "daily_limit"};
  std::string desc(int id) const;
  TrialConfigTable() { parse("trial_config", "trial_type_id"); }

 private:
  Column<std::string> desc_{this, "trial_type_des"};
};

// A level of a trial.
struct TrialTable : ConfigTable {
  using Ids = std::vector<int>;
  Column<std::string> trialName{this, "trial_name"}, trialDesc{this, "trial_des"};
  Column<int> trialLv{this, "trial_lv"}, openLv{this, "open_lv"};
  Column<int> energyCost{this, "energy_cost"}, icon{this, "icon"};
  Column<Ids> monsterDisplay{this, "monster_display"}, monsterStar{this, "monster_star"};
  Column<Ids> monsterQuality{this, "monster_quality"}, monsterLevel{this, "monster_level"};
  Column<Ids> itemDisplay{this, "item_display"};
  TrialTable() { parse("trial", "trail_id"); }
};

// Fights with a rule of their own. They take turns, one a day.
struct ChallengeConfigTable : ConfigTable {
  using Ids = std::vector<int>;
  using Text = Column<std::string>;
  Text challengeName{this, "challenge_type_name"}, challengeTypedes{this, "challenge_type_des"};
  Text skillType1{this, "skill_title1"}, skillTranslation1{this, "skill_translation1"};
  Text skillType2{this, "skill_title2"}, skillTranslation2{this, "skill_translation2"};
  Text dailyLimit{this, "daily_limit"}, icon{this, "icon"};
  Column<int> nextChallenge{this, "next_challenge_id"}, energyCost{this, "energy_cost"};
  Column<Ids> challenges{this, "challenges"};  // the stages of its levels
  Column<Ids> itemDisplay{this, "item_display"}, hero_recommend{this, "hero_recommend"};
  Column<int> lastCampEighty{this, "last_campaign_80"};
  Column<int> lastCampEightyFive{this, "last_campaign_85"};
  Column<int> lastCampNinety{this, "last_campaign_90"};
  Column<int> monster{this, "monster_modle"};
  Column<double> modleScale{this, "modle_scale"}, battleModleScale{this, "battle_modle_scale"};
  Column<double> upPosition{this, "modle_postion"};
  std::vector<int> heroCount(int type) const;  // the challenges of that type
  ChallengeConfigTable() { parse("challenge_config", "challenge_id"); }

 private:
  Column<int> type_{this, "type"};
};

// The doors in the hall of trials, in the order of ids().
struct TimeTravelTable : ConfigTable {
  using Text = Column<std::string>;
  Text trialName{this, "trail_name"}, trialTime{this, "trial_time"};
  Text trialIcon{this, "trail_icon"}, trialIconNo{this, "trial_icon_no"};
  Text challengeStatus{this, "challenge_status"}, cannotChallenge{this, "cannot_challenge"};
  Column<int> tableID{this, "table_id"}, model{this, "model"};
  Column<int> trialType{this, "trial_type"};  // of CampaignType
  Column<int> challengeNum{this, "challenge_num"};
  Column<std::optional<std::string>> trialModelNo{this, "trial_model_no"};
  Column<std::optional<double>> modelScale{this, "model_scale"};
  TimeTravelTable() { parse("time_travel"); }
};

TABLE(TrialConfigTable, trialConfig)
TABLE(TrialTable, trial)
TABLE(ChallengeConfigTable, challenge)
TABLE(TimeTravelTable, timeTravel)

// The kind of trial, or the challenge, of which a stage is a level; 0 for none.
int trialOfStage(int stage);
int challengeOfStage(int stage);
// Today's state of that trial or challenge for the player; nothing for any other stage.
std::optional<TrialInfo> trialInfoOfStage(int stage);

constexpr int firstCloudTrial = 40, cloudTrials = 3;  // the kinds that the cloud city has
std::string isleOfTrial(int type);                    // the picture of the isle where it is fought

}  // namespace vyn
