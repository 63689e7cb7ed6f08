#pragma once

#include "base/data/bands.h"
#include "base/data/config_table.h"
#include "names/FerrowBoxType.h"
#include "names/FerrowRentHeroType.h"
#include "names/FerrowSweepEventType.h"

// The tables of the road to the old lighthouse.
namespace vyn {

// -- What happens on the road

// What may lie at a point of the road. Its `type` says how the party gets past it.
struct FerrowEventTable : ConfigTable {
  enum Type {
    Talk = 1,
    Enemy,  // to be fought, or slipped past
    Storm,  // damages everybody who finds no shelter
    Fog,    // hides one of its branches
    Stall,  // sells provisions
  };
  Column<std::string> note{this, "note"};
  Column<int> type{this, "type"};
  Column<int> rate{this, "rate"};  // 0 for events with a place of their own, or in the fog
  Column<std::vector<int>> branch{this, "branch"}, branchRate{this, "branch_rate"};
  Column<int> firstGift{this, "first_gift"};      // for getting past it for the first time
  Column<int> damage{this, "damage"};             // percent of everybody's life
  Column<std::vector<int>> model{this, "model"};  // who stands there: monsters
  FerrowEventTable() { parse("ferrow_event"); }
};
TABLE(FerrowEventTable, ferrowEvent)

// What is said and asked there, by the same ids.
struct FerrowMazeEventTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"}, icon{this, "icon"};
  Column<std::vector<std::string>> choice{this, "choice"};
  Column<std::vector<int>> dialog{this, "dialog"};  // where each choice leads
  Column<int> rate{this, "rate"};                   // percent: how likely the party gets round it
  Column<int> enemyAlert{this, "enemy_alert"};      // 1 if spies should warn of it
  FerrowMazeEventTable() { parse("ferrow_maze_event"); }
};
TABLE(FerrowMazeEventTable, ferrowMazeEvent)

// What follows a choice. Several `next` are another choice, unless `coin_rate` picks one of them at
// random.
struct FerrowEventDialogTable : ConfigTable {
  Column<std::string> dialog{this, "dialog"};
  Column<std::vector<int>> next{this, "next"}, coinRate{this, "coin_rate"};
  Column<int> resultType{this, "result_type"}, resultNum{this, "result_num"};
  Column<int> skillType{this, "skill_type"};  // whose skill makes it better; see FerrowSkillTable
  FerrowEventDialogTable() { parse("ferrow_event_dialog"); }
};
TABLE(FerrowEventDialogTable, ferrowEventDialog)

struct FerrowEventResultTypeTable : ConfigTable {
  Column<std::string> resultType{this, "result_type"}, toastText{this, "toast_text"};
  FerrowEventResultTypeTable() { parse("ferrow_event_result_type"); }
};
TABLE(FerrowEventResultTypeTable, ferrowEventResultType)

// -- Who walks it

// Whom the lighthouse's friends lend, and which skill each hero has on the road.
class FerrowHeroTable {
 public:
  const std::vector<int>& ids(int kind) const;
  int awakenTableID(int kind, int id) const;
  // An awakened hero without a skill of its own has that of the form before.
  int ferrowSkill(int id) const;

 private:
  struct Rows : ConfigTable {
    Column<int> awakenTableID{this, "awaken_table_id"}, ferrowSkill{this, "ferrow_skill"};
    explicit Rows(const std::string& name) { parse(name); }
  };
  Rows heroes_{"ferrow_partner"}, pets_{"ferrow_pet"};
};
TABLE(FerrowHeroTable, ferrowHero)

struct FerrowSkillTable : ConfigTable {
  enum Type { Finder = 1, Healer, Sneak, Guard, Lookout, Trader };
  Column<std::string> name{this, "name"}, desc{this, "desc"};
  Column<int> type{this, "type"};
  Column<std::vector<int>> num{this, "num"};  // percent; points of the road for the lookout
  FerrowSkillTable() { parse("ferrow_skill"); }
};
TABLE(FerrowSkillTable, ferrowSkill)

// Provisions, by their items. `types` and `values` pair up.
struct FerrowShopTable : ConfigTable {
  enum Type { Heal = 1, Rise, Wake, HealAll };  // percent of life or energy
  Column<int> cost{this, "cost"};
  Column<std::vector<int>> types{this, "type"}, values{this, "value"};
  FerrowShopTable() { parse("ferrow_shop"); }
};
TABLE(FerrowShopTable, ferrowShop)

// -- The way without the party: others walk it, and report

struct FerrowSweepEventTable : ConfigTable {
  Column<std::vector<std::string>> msg{this, "msg"};
  Column<int> type{this, "type"};  // of FerrowSweepEventType
  Column<int> rate{this, "rate"};  // percent, among those of its type
  Column<int> isObtainItem{this, "is_obtain_item"};
  Index<int> ofType{&type};
  FerrowSweepEventTable();

  int getSingleEvent(int kind) const;  // 0 for a kind without rows
  std::vector<int> getSweepEvents() const;
  int getObtainEvent() const;
};
TABLE(FerrowSweepEventTable, ferrowSweepEvent)

// What a guide charges for each step: more, the further it is.
struct FerrowSweepExploreCostTable : ConfigTable {
  Column<int> range{this, "range"}, cost{this, "cost"};
  FerrowSweepExploreCostTable() { parse("ferrow_sweep_explore_cost"); }

  int getCost(int step) const;
  // What it costs to get to `target`, by the step at which the guide takes over.
  std::map<int, int> getCostInfo(int target) const;
};
TABLE(FerrowSweepExploreCostTable, ferrowSweepExploreCost)

// -- The small house

class FerrowBoxTable {
 public:
  const std::vector<int>& ids(int kind) const;  // empty if `kind` isn't a FerrowBoxType
  const std::vector<int>& itemID(int kind, int id) const { return rows(kind).itemID(id); }
  int itemNum(int kind, int id) const { return rows(kind).itemNum(id); }
  int rarity(int kind, int id) const { return rows(kind).rarity(id); }

 private:
  struct Rows : ConfigTable {
    Column<std::vector<int>> itemID{this, "item_id", std::vector<int>{0}};
    Column<int> itemNum{this, "item_num"}, rarity{this, "rarity"};
    explicit Rows(const std::string& name) { parse(name); }
  };
  const Rows& rows(int kind) const;
  Rows white_{"ferrow_box1"}, black_{"ferrow_box2"}, white2_{"ferrow_box3"};
};
TABLE(FerrowBoxTable, ferrowBox)

// The keeper's notes. Each is about a fight under the condition of its `type`.
struct FerrowNoteTable : ConfigTable {
  struct Skill {
    std::string title, desc;
  };
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> gift{this, "gift"};
  Column<int> type{this, "type"}, battleID{this, "battle_id"};
  FerrowNoteTable() { parse("ferrow_note"); }

  std::vector<Skill> getSkill(int id) const;  // two, about its enemies

 private:
  NumberedColumn<std::string> title_{this, "skill_title", 2}, text_{this, "skill_translation", 2};
};
TABLE(FerrowNoteTable, ferrowNote)

struct FerrowNoteMissionTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> req{this, "req"};  // how many heroes may go
  FerrowNoteMissionTable() { parse("ferrow_note_mission"); }
};
TABLE(FerrowNoteMissionTable, ferrowNoteMission)

struct FerrowShopItemTable : ConfigTable {
  Column<int> giftID{this, "gift_id"}, price{this, "price"}, buyLimit{this, "buy_limit", -1};
  Column<int> condition{this, "condition"};  // how often the lighthouse must have been reached
  Column<std::string> conditionDesc{this, "condition_desc"};
  FerrowShopItemTable() { parse("ferrow_shop_item"); }
};
TABLE(FerrowShopItemTable, ferrowShopItem)

// The total damage to the Lamp Eater pays at these marks, and by rank at the end.
struct FerrowBossDamageTable : ConfigTable {
  Column<int> damage{this, "damage"}, gift{this, "gift"};
  FerrowBossDamageTable() { parse("ferrow_boss_damage"); }
};
TABLE(FerrowBossDamageTable, ferrowBossDamage)

struct FerrowBossRankTable : ConfigTable {
  Column<int> range{this, "range"}, gift{this, "gift"};
  Bands bands{&range};
  FerrowBossRankTable() { parse("ferrow_boss_rank"); }
};
TABLE(FerrowBossRankTable, ferrowBossRank)

}  // namespace vyn
