#pragma once

#include "base/data/bands.h"
#include "engine/core/value.h"
#include "names/WarCampSelectType.h"

// Suns and Moons: the map over which two camps fight, as client and server know it.
namespace vyn {

// Its cities.
struct WarCampTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> link{this, "link"};  // those to which a road leads
  // The buffs of the camp that holds the city.
  Column<std::vector<int>> buffIds{this, "buff_ids"};
  Column<std::vector<std::string>> buffDesc{this, "buff_desc"};
  Column<int> freeWordTime{this, "free_word_time"};  // seconds of peace after it was taken
  Column<int> openTime{this, "open_time"};  // the event's day from which it can be taken; 0: never
  Column<int> bossId{this, "boss_id"};      // of WarCampCampaignTable
  Column<int> bossHp{this, "boss_hp"};
  Column<int> camp{this, "camp"};  // the camp that holds it at first
  Column<int> x{this, "x"}, y{this, "y"};
  Column<std::string> icon{this, "icon"};
  WarCampTable() { parse("camp_war"); }
};
TABLE(WarCampTable, warCamp)

// Their keepers.
struct WarCampCampaignTable : ConfigTable {
  Column<std::string> name{this, "name"}, heroName{this, "boss_name_text"},
      campaignDes{this, "campaign_des"};
  Column<int> fightId{this, "fight_id"};  // whose ground they fight on
  Column<int> modelId{this, "model_id"};
  Column<std::string> modelPic{this, "model_black"};
  Column<int> campaignType{this, "campaign_type"}, cityId{this, "city_id"};
  Column<int> monsterId{this, "monster_id"};
  NumberedColumn<int> skill{this, "skill", 4};
  WarCampCampaignTable() { parse("camp_war_campaign", "campaign_id"); }

  // Each in its place, 0 where there is none.
  std::vector<int> skillId(int id) const {
    if (!has(id)) return {};
    return {skill(id, 1), skill(id, 2), skill(id, 3), skill(id, 4)};
  }
};
TABLE(WarCampCampaignTable, warCampCampaign)

struct WarCampMissionTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"};
  Column<int> giftId{this, "gift_id"};
  Column<int> showItem{this, "show_item"}, showItemNums{this, "show_item_nums"};
  Column<int> req{this, "req"};
  Column<std::string> count{this, "count"};  // the number of the base record that has to reach it
  WarCampMissionTable() { parse("camp_war_mission"); }
};
TABLE(WarCampMissionTable, warCampMission)

// Each camp has prices of its own.
struct WarCampShopTable : ConfigTable {
  Column<int> page{this, "page"};
  Column<int> itemID{this, "item_id"}, showItem{this, "show_item"};
  Column<int> sellPriceAngel{this, "sell_price_angel"}, sellPriceDemon{this, "sell_price_demon"};
  Column<int> limitNum{this, "limit_num"};
  Index<int> ofPage{&page};
  WarCampShopTable() { parse("camp_war_shop_item"); }

  int price(int id, int camp) const {
    return camp == WarCampSelectType::LEFT ? sellPriceAngel(id) : sellPriceDemon(id);
  }
};
TABLE(WarCampShopTable, warCampShop)

// The event's days, one after the other.
struct WarCampTimelineTable : ConfigTable {
  Column<std::string> name{this, "name"}, des{this, "des"};
  Column<int> isOpenJoin{this, "is_open_join"}, isOpenWar{this, "is_open_war"};
  WarCampTimelineTable() { parse("camp_war_timeline", "time_id"); }

  int rowOf(int day) const;  // 0 for none
  bool isWarDay(int day) const { return isOpenWar(rowOf(day)) == 1; }
  int getOpenWarDay() const;  // the first day of war; without any, the last day
  int getEndWarDay() const;   // the second day without war; without a second, the last day
};
TABLE(WarCampTimelineTable, warCampTimeline)

// The final prizes for the best players of both camps.
struct WarCampRankTable : ConfigTable {
  Column<int> range{this, "range"}, gift{this, "gift"}, title{this, "title"};
  Bands bands{&range};
  WarCampRankTable() { parse("camp_war_rank"); }
};
TABLE(WarCampRankTable, warCampRank)

class Hero;
class Pet;

namespace warCamp {

using engine::Value;
enum Health { Fresh, Hurt, Fallen };
constexpr size_t maxTeams = 5, maxHeroes = 5;

constexpr int otherCamp(int camp) {
  return camp == WarCampSelectType::LEFT ? WarCampSelectType::RIGHT : WarCampSelectType::LEFT;
}
std::string campName(int camp);
int homeOf(int camp);  // the city that it never loses
// The city's record {map_id, camp, hp, max_hp, peace} in the map's list; nothing without one.
const Value& cityOf(const Value& map, int city);
int cityCount(const Value& map, int camp);
// Whether the camp can attack it on this day of the event: there is war, it is another's, a road
// leads there from a city of the camp, and the peace after the last conquest is over.
bool canAttack(const Value& map, int city, int camp, int day, int64_t now);
// The buffs of all cities that a camp holds.
std::vector<int> buffsOf(const Value& map, int camp);

// The record in a list of the event's details, to change; made when missing.
Value& recordOf(Value& details, const char* list, const char* field, int64_t id);
// Takes a team off the map. Its heroes and its pet are free for others.
void dissolve(Value& details, int64_t team);
void dismiss(Value& details, const Value& team);  // only frees them

}  // namespace warCamp
}  // namespace vyn
