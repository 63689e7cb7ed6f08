#pragma once

#include "base/data/config_table.h"

// The trials of the endless defence, and those of the second awakening, which are fought alike.
namespace vyn {

constexpr const char* defenceGround = "images/maps/shxm.png";

struct IncubusTable : ConfigTable {
  using Numbers = Column<std::vector<int>>;
  using Texts = Column<std::vector<std::string>>;

  Column<std::string> name{this, "hero_name"};
  Column<int> time{this, "time"}, openLev{this, "open_lv"}, defeatCost{this, "defeat_cost"};
  Column<std::string> countdown{this, "countdown"}, addHpLimit{this, "add_hp_limit"};
  Column<int> partner{this, "incubus_partner"};  // who is defended
  Column<int> hero{this, "incubus_partner2"}, enemy{this, "incubus_enemy"};
  // Percent of their life lost in each second, by the summoned and by the defended character.
  Column<double> debuff{this, "debuff"}, debuff2{this, "debuff2"};
  Numbers banList{this, "ban_hero_id"}, monsterShow{this, "monster_show"};
  Numbers awardShow{this, "award_show"};
  // Before wave `node` has come, each wave heals by that `cure`; clearing it wins that gift.
  Numbers node{this, "node"}, cure{this, "cure"}, dropbox{this, "incubus_dropbox"};
  Numbers missionNum{this, "mission_num"};
  Numbers rewardBuffs{this, "buff_id"}, punishBuffs{this, "debuff_id"};

  // What is said. An ordinary trial has the same speakers for all of it.
  Texts begin{this, "dialogue_begin"}, win{this, "dialogue_win"}, lose{this, "dialogue_lose"};
  Texts dialogName{this, "dialougue_hero_name"}, img{this, "img"};
  Texts beginName{this, "dialogue_begin_name"}, beginImg{this, "dialogue_begin_img"};
  Texts winName{this, "dialogue_win_name"}, winImg{this, "dialogue_win_img"};
  Texts loseName{this, "dialogue_losename"}, loseImg{this, "lose_img"};
  Texts warn{this, "health_warning"}, warnName{this, "dialogue_warning_name"};
  Texts warnImg{this, "health_warning_img"};
  Numbers position{this, "position"}, beginPosition_{this, "begin_position"};
  Numbers winPosition{this, "win_position"}, losePosition{this, "lose_position"};
  Numbers warnPosition{this, "health_warning_position"};

  IncubusTable();

  const std::vector<int>& id_list() const { return ordinary_; }  // the last row first
  std::vector<int> guard(int id) const;
  int energyCost(int id) const;  // of a trial that is fought to its end, or swept

 private:
  NumberedColumn<int> guard_{this, "incubus_guard", 2};
  std::vector<int> ordinary_;
};
TABLE(IncubusTable, incubusTable)

// The waves, by waveID().
struct IncubusMonsterTable : ConfigTable {
  Column<int> getType{this, "type"}, getTime{this, "time"};
  Column<std::vector<int>> leftMonster{this, "l_monster"}, rightMonster{this, "r_monster"};
  Column<int> leftBoss{this, "l_boss"}, rightBoss{this, "r_boss"};
  IncubusMonsterTable() {
    parse("incubus_monster");
    parse("bloodline_incubus_monster");
  }

  static int64_t waveID(int trial, int wave);
  std::vector<int> monsters(int64_t waveID) const;  // from the left, then from the right
  int waveCount(int trial) const;
};
TABLE(IncubusMonsterTable, incubusMonsterTable)

// By UnlimtedMissions.
struct IncubusMissionTable : ConfigTable {
  Column<std::string> taskName{this, "task_name"}, taskDesc{this, "task_desc"};
  Column<std::string> taskType{this, "task_type"};
  Column<std::vector<int>> taskNum{this, "task_num"}, taskTime{this, "task_time"};
  Column<int> monsterID{this, "monster_id"}, radius{this, "radius"};
  IncubusMissionTable() { parse("incubus_mission", "task_id"); }
};
TABLE(IncubusMissionTable, incubusMissionTable)

}  // namespace vyn
