#pragma once

#include <array>

#include "base/data/config_table.h"

namespace vyn {

// Every battle by its id: the enemies in its waves, its grounds and its stories.
struct BattleTable : ConfigTable {
  using Ids = std::vector<int>;

  Column<std::string> name{this, "campaign_name"};
  Column<int> campaignType{this, "campaign_type"};
  Column<int> levLimit{this, "level_limit"};
  Column<Ids> campaignLimit{this, "campaign_limit"};
  Column<std::vector<std::string>> maps{this, "map_images"};  // one for each wave
  Column<std::string> sounds{this, "campaign_bgm"};

  // -- The enemies
  Column<Ids> fight1{this, "fight_1"}, fight2{this, "fight_2"}, fight3{this, "fight_3"};
  Column<std::vector<double>> dropWeight{this, "drop_weight"};  // of each wave
  Column<Ids> extraMonsterBuffers{this, "extra_monster_buffers"};
  Column<Ids> preBattleShow{this, "pre_battle_show"};
  Column<int> escapeEnemy{this, "escape_enemy"};

  // -- Stories
  Column<int> storyBefore{this, "prewar_story"};
  Column<int> storyVictory{this, "victory_story"};
  Column<int> storyLose{this, "defeat_story"};
  Column<Ids> storyHeroes{this, "special_partner_id"};
  Column<Ids> specialBefore{this, "special_prewar_story"};
  Column<Ids> specialVictory{this, "special_victory_story"};
  Column<Ids> specialLose{this, "special_defeat_story"};
  Column<int> escapeStory{this, "escape_story"};

  // -- Heroes who come to help
  Column<Ids> assistPartner{this, "assist_partner"};
  Column<int> assistStory{this, "assist_story"};
  Column<Ids> reinforcePartnerIds{this, "reinforce_partner_ids"};
  Column<std::vector<double>> reinforcePartnerRatios{this, "reinforce_partner_ratios"};

  // -- Challenges
  Column<int> modeType{this, "mode_type"};
  Column<int> protectedHero{this, "protected_hero_id"};
  Column<int> killingHero{this, "killing_hero_id"};
  Column<int> killingNumber{this, "killing_number"};
  Column<std::vector<int>> timeLimit{this, "time_limit"};
  Column<std::vector<int>> timingOfReinforcement{this, "timing_of_reinforcement"};
  Column<std::vector<int>> specialMonsterWave{this, "number_wave"};
  Column<std::vector<int>> specialMonsterBuff{this, "buff_monster"};

  BattleTable() { parse("battle", "fight_id"); }

  // Always three waves, some perhaps empty; none for a battle without a row.
  std::vector<Ids> monsters(int id) const {
    return has(id) ? std::vector<Ids>{fight1(id), fight2(id), fight3(id)} : std::vector<Ids>();
  }
  Ids monsters(int id, int wave) const { return nth(monsters(id), wave); }
};

// What moves over the picture of a ground, from skeletons/grounds.
struct GroundTable : ConfigTable {
  Column<std::string> moves{this, "moves"};
  GroundTable() { parseNamed("ground", "picture"); }
};

// How the field reacts when a boss enters, by the boss's model. The boss plays its own "summon".
struct EntranceTable : ConfigTable {
  Column<double> lands{this, "lands", 0.36};  // in seconds
  Column<double> shakes{this, "shakes", 1.6};
  Column<bool> dims{this, "dims"};
  EntranceTable() { parse("entrance"); }
};

// Groups of monsters by the places that they stand at.
struct MonsterPositionTable : ConfigTable {
  Column<int> positionGroup{this, "p_group"};
  Column<int> towerLevel{this, "tower_lev"};
  Column<int> bossPosition{this, "boss_pos"};
  MonsterPositionTable() { parse("battle_monster_group"); }

  // An empty place leaves no gap.
  std::vector<int> monsters(int id) const {
    std::vector<int> found;
    for (int place = 1; place <= places_.count(); ++place) {
      if (places_(id, place)) found.push_back(*places_(id, place));
    }
    return found;
  }

 private:
  NumberedColumn<std::optional<int>> places_{this, "pos_", 5};
};

// How the field shakes under a skill, by the skill's shakeLevel.
struct SkillShakeTable : ConfigTable {
  Column<double> time{this, "time"};  // in milliseconds
  Column<double> range{this, "range"};
  SkillShakeTable() { parse("skill_shake", "level"); }
};

TABLE(BattleTable, battle)
TABLE(MonsterPositionTable, monsterPosition)
TABLE(SkillShakeTable, skillShake)
TABLE(GroundTable, ground)
TABLE(EntranceTable, entrance)

}  // namespace vyn
