#pragma once

#include "base/data/config_table.h"
#include "engine/core/value.h"
#include "names/TutorMode.h"

// Master Orrin's Exams, as client and server know them.
namespace vyn {

// The exams, each after the one before it.
struct ActivityTutorCampaignTable : ConfigTable {
  Column<std::string> campaignName{this, "campaign_name"}, campaignText{this, "campaign_text"};
  Column<int> itemDisplay{this, "item_display"};
  Column<int> giftId{this, "gift_id"};
  // Who asks the questions, one by one: star, quality and level stand at the same place.
  Column<std::vector<int>> monsterDisplay{this, "monster_display"},
      monsterStar{this, "monster_star"}, monsterQuality{this, "monster_quality"},
      monsterLevel{this, "monster_level"};
  Column<int> challengeTimes{this, "challenge_times"};  // tries each day
  Column<int> canRentFunc{this, "can_rent_func"};       // 1 where a tutor may sit in
  Column<std::string> rentFuncDesc{this, "rent_func_desc"};
  Column<int> campaignDisplay{this, "campaign_display"};  // the hero who has set it
  Column<std::string> campaignBackground{this, "campaign_background"};
  Column<int> coins{this, "tutor_coin"};
  ActivityTutorCampaignTable() { parse("activity_tutor_campaign", "campaign_id"); }

  int fightId(int id, int mode) const { return fightIds_(id, mode); }

 private:
  NumberedColumn<int> fightIds_{
      this, {{TutorMode::NORMAL, "fight_id"}, {TutorMode::HARD, "hard_fight_id"}}};
};
TABLE(ActivityTutorCampaignTable, activityTutorCampaign)

// Who may be lent, by the hero's id: the strength, and the row in which they fight.
struct ActivityTutorPartnerBoxTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> strength{this, "strength"}, category{this, "category"};
  ActivityTutorPartnerBoxTable() { parse("activity_tutor_partner_box"); }
};
TABLE(ActivityTutorPartnerBoxTable, activityTutorPartnerBox)

// How many of each are lent for an exam.
struct ActivityTutorPartnerRuleTable : ConfigTable {
  Column<int> strength{this, "strength"}, category{this, "category"};
  Column<int> extractNums{this, "extract_nums"};
  ActivityTutorPartnerRuleTable() { parse("activity_tutor_partner_rule"); }
};
TABLE(ActivityTutorPartnerRuleTable, activityTutorPartnerRule)

// The colour up to a level, and what a tutor of that level takes.
struct ActivityTutorPartnerCostTable : ConfigTable {
  Column<int> playerLevel{this, "player_level"};
  Column<int> partnerColour{this, "partner_colour"};
  Column<int> partnerPrice{this, "partner_price"};
  ActivityTutorPartnerCostTable() { parse("activity_tutor_partner_cost"); }

  std::vector<int> playerLevels() const;
  // The first row that reaches the level, from 1 on; 16, the highest colour, when none does.
  int rowFor(int level) const;
};
TABLE(ActivityTutorPartnerCostTable, activityTutorPartnerCost)

// What an exam scores, by how many are still standing at its end.
struct ActivityTutorRankRuleTable : ConfigTable {
  Column<int> score{this, "scores"};
  ActivityTutorRankRuleTable() { parse("activity_tutor_rank_rule"); }
};
TABLE(ActivityTutorRankRuleTable, activityTutorRankRule)

// The prizes of the ranking: each row has its first and its last rank.
struct ActivityTutorRankTable : ConfigTable {
  Column<std::vector<int>> rank{this, "rank"};
  Column<int> gift{this, "gift"}, title{this, "title"};
  ActivityTutorRankTable() { parse("activity_tutor_rank"); }
  int rowFor(int rank) const;  // 0 after the last place that wins
};
TABLE(ActivityTutorRankTable, activityTutorRank)

// The rules of the hall. Exams are records {campaign_id, rent_heroes, challenge_times, resets,
// star, hard_star}; rent_heroes has by table id how often a hero can still sit in today.
namespace exams {

using engine::Value;
constexpr size_t maxHeroes = 5;
constexpr int resetsADay = 1, topLevel = 100;
constexpr int coin = -39;  // a tutor coin, as rewards name it

int starOf(const Value& exam, int mode);
int triesLeft(const Value& exam);
// An exam opens once the one before it is passed, its hard form once it is passed itself. If the
// stars aren't known, the server decides. The records are those of all exams, by their ids.
bool isOpen(const Value& records, int campaign, int mode);
// The level at which everybody in an exam fights.
int levelOf(int campaign, int mode);
int coins(int campaign, int mode);      // for passing it
int tutorsFee(int campaign, int mode);  // in gold

}  // namespace exams
}  // namespace vyn
