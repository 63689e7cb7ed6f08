#pragma once

#include "game/tasks/missions/goal_columns.h"

// The missions of activities, and what they bring. Rows count from 1; `goal` is what the server
// counts, whose kind and id are in columns such as `type`.
namespace vyn {

// Good Deeds Count: missions bring points, and points buy gifts.
struct ActivityMissionTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> taskNum{this, "task_num"};
  Column<int> point{this, "integral"};
  Column<int> goId{this, "go_id"};  // where it is done
  GoalColumns goal{this, "type"};
  ActivityMissionTable() { parse("activity_mission"); }
};
TABLE(ActivityMissionTable, activityMission)
struct ActivityPointTable : ConfigTable {
  Column<int> point{this, "integral"};  // its price
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  Column<int> exchangeLimit{this, "exchange_limit"};
  Column<int> beginDay{this, "begin_day"};
  ActivityPointTable() { parse("activity_integral"); }
};
TABLE(ActivityPointTable, activityPoint)

// Four and Twenty Errands: each opens when the one before it was rewarded.
struct ActivityTwentyFourMissionTable : ConfigTable {
  Column<std::string> content{this, "content"};
  Column<int> num{this, "num"};
  Column<int> giftCode{this, "gift"};
  GoalColumns goal{this, "type"};
  ActivityTwentyFourMissionTable() { parse("activity_twenty_four_mission"); }
};
TABLE(ActivityTwentyFourMissionTable, activityTwentyFourMission)

// The House Party: each day some guests come, and bring missions.
struct ActivityPartyMissionTable : ConfigTable {
  Column<std::string> mesc{this, "mesc"};  // its text
  Column<int> condition{this, "condition"};
  Column<int> gift{this, "gift"};
  GoalColumns goal{this, "type", "sub_type"};
  ActivityPartyMissionTable() { parse("activity_party_mission"); }
};
TABLE(ActivityPartyMissionTable, activityPartyMission)
struct ActivityPartyTimelineTable : ConfigTable {  // a row for each day
  Column<int> partnerId{this, "partner_id"};       // who comes; 0 for nobody
  Column<std::vector<int>> missionIds{this, "mission_ids"};
  ActivityPartyTimelineTable() { parse("activity_party_timeline"); }

  // All guests, each once, in the order in which they come.
  std::vector<int> getPartners() const;
};
TABLE(ActivityPartyTimelineTable, activityPartyTimeline)

// A week's training with one hero.
struct ActivityGirlTrainingTable : ConfigTable {
  Column<int> req{this, "req"};
  Column<std::string> desc{this, "desc"};
  Column<int> gift{this, "gift"};
  GoalColumns goal{this, "type", "req_type"};
  explicit ActivityGirlTrainingTable(const std::string& file = "activity_girl_training") {
    parse(file);
  }
};
TABLE(ActivityGirlTrainingTable, activityGirlTraining)
struct ActivityGirlTrainingTable2 : ActivityGirlTrainingTable {
  ActivityGirlTrainingTable2() : ActivityGirlTrainingTable("activity_girl_training2") {}
};
TABLE(ActivityGirlTrainingTable2, activityGirlTraining2)

// The Sealed Pendants: missions bring energy, energy opens seals, and pendants bring rewards.
struct ActivityDecodeMissionTable : ConfigTable {
  Column<std::string> content{this, "content"};
  Column<int> num{this, "num"};
  Column<int> energy{this, "energy"};
  GoalColumns goal{this};
  ActivityDecodeMissionTable() { parse("activity_decode_mission"); }
};
TABLE(ActivityDecodeMissionTable, activityDecodeMission)
struct ActivityDecodeRewardTable : ConfigTable {
  Column<std::vector<int>> numRequired{this, "num_required"};  // how many pendants it takes
  Column<std::vector<int>> content{this, "content"};           // items, or money below 0
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> num{this, "num"};  // how many of each
  ActivityDecodeRewardTable() { parse("activity_decode_reward"); }
};
TABLE(ActivityDecodeRewardTable, activityDecodeReward)

// The Bargain Cellar. Its goods are known by their items. How one is taken is sent as sub_award_id.
constexpr int atPrice = 1, withToken = 2, asTask = 3;
struct DiscountShopMissionTable : ConfigTable {
  Column<std::string> Desc{this, "desc"};
  Column<int> taskNum{this, "task_num"};
  Column<int> gift{this, "gift"};
  DiscountShopMissionTable() { parse("activity_sp_shop_mission"); }
};
TABLE(DiscountShopMissionTable, discountShopMission)
struct DiscountShopNormalTable : ConfigTable {
  Column<std::string> name{this, "item_name"};
  Column<int> num{this, "num"};
  Column<std::string> type{this, "type"};  // of the money, as the asset table names it
  Column<int> price{this, "price"};
  Column<int> discount{this, "discount"};  // percent off on the first day
  Column<int> rate{this, "rate"};          // added on each further day
  explicit DiscountShopNormalTable(const std::string& file = "activity_sp_shop_normal") {
    parse(file, "item_id");
  }
};
TABLE(DiscountShopNormalTable, discountShopNormal)
struct DiscountShopLockedTable : DiscountShopNormalTable {  // until a mission is done
  DiscountShopLockedTable() : DiscountShopNormalTable("activity_sp_shop_locked") {}
};
TABLE(DiscountShopLockedTable, discountShopLocked)

// Welcome Back.
struct ActivityRecallTable : ConfigTable {
  enum Type { ForReturned = 1, ForFriends = 2 };
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> req{this, "req"};  // the second is the target
  Column<int> gift{this, "gift"};
  Column<int> show{this, "show"};  // from which level on
  Column<int> missionType{this, "mission_type"};
  GoalColumns goal{this};
  Index<int> getIds{&missionType};
  ActivityRecallTable() { parse("activity_recall"); }
};
TABLE(ActivityRecallTable, activityRecall)
struct ActivityRecallGuideTable : ConfigTable {  // things to see again
  Column<std::string> bg{this, "bg"}, word{this, "word"};
  ActivityRecallGuideTable() { parse("activity_recall_guide"); }
};
TABLE(ActivityRecallGuideTable, activityRecallGuide)

// A Ticket round the Isles.
struct ActivityQuilletTravelTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> campaignId{this, "campaign_id"};  // the stage to win there
  Column<int> type{this, "type"};               // 1 by day, 2 by night
  Column<int> gift{this, "gift"};
  Index<int> getIdByType{&type};
  ActivityQuilletTravelTable() { parse("activity_quillet_travel"); }
};
TABLE(ActivityQuilletTravelTable, activityQuilletTravel)
// What everybody gets once a number of players have joined the journey.
struct ActivityQuilletTravelBonusTable : ConfigTable {
  Column<int> reqNum{this, "req_num"};
  Column<int> gift{this, "gift"};
  ActivityQuilletTravelBonusTable() { parse("activity_quillet_travel_bonus"); }
};
TABLE(ActivityQuilletTravelBonusTable, activityQuilletTravelBonus)

}  // namespace vyn
