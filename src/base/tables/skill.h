#pragma once

#include "base/tables/skeleton_files.h"

namespace vyn {

// Every skill of heroes, pets and monsters: what it is called, what it does in a fight, and how it
// looks. Numbers that grow with the skill's level come in pairs, a first value and a step.
struct SkillTable : ConfigTable {
  // -- What the player reads
  Column<std::string> name{this, "name"};
  Column<std::string> icon{this, "icon"};
  Column<std::string> desc{this, "desc", lines};
  Column<std::vector<std::string>> desc2{this, "desc2", emptyKept};
  Column<std::vector<std::string>> desc3{this, "desc3", emptyKept};
  Column<std::vector<std::string>> desc4{this, "desc4", emptyKept};
  // The numbers in the texts, for level 0 and for each level above.
  Column<std::vector<double>> descNumInit{this, "desc_num_init"};
  Column<std::vector<double>> descNumStep{this, "desc_num_step"};
  Column<std::vector<double>> desc4NumStep{this, "desc4_num_step"};
  Column<int> typeDesc{this, "type_desc", -1};
  Column<int> petStarType{this, "pet_star_type"};
  Column<int> isAwakenSkill{this, "is_awaken"};
  Column<int> isAwakeTwiceSkill{this, "is_twice_awaken"};
  Column<int> getItemID{this, "item_id"};
  // What the skill adds to a hero's power.
  Column<double> initPower{this, "init_power"};
  Column<double> stepPower{this, "step_power"};

  // -- When and whom it hits
  Column<int> type{this, "type"};  // of AttackType
  Column<int> skillType{this, "skill_type"};
  Column<int> manualType{this, "manual_type"};
  Column<std::string> selectType{this, "select_type", "0"};  // a number or the name of a rule
  Column<double> pretime{this, "pretime"};
  Column<double> distance{this, "distance"};
  Column<double> scope{this, "scope"};
  Column<int> beMiss{this, "be_miss"};
  Column<int> unitNum{this, "unit_num"};
  Column<double> interval{this, "interval"};
  Column<int> attackIndex{this, "attack_index"};
  Column<double> speed{this, "speed"};
  Column<std::optional<double>> timeout{this, "timeout"};
  Column<bool> isFixedTarget{this, "fixed_target"};
  Column<bool> isInvalidAfterDeath{this, "invalid_after_death"};
  Column<bool> isTriggerSkill{this, "is_trigger_skill"};

  // -- What it does: damage by physical and magic attack, healing, energy
  Column<double> ad{this, "ad"}, adStep{this, "ad_step"};
  Column<double> ap{this, "ap"}, apStep{this, "ap_step"};
  Column<double> init{this, "init"}, step{this, "step"};
  Column<double> mp{this, "mp"}, mpStep{this, "mp_step"};
  Column<double> reMP{this, "remp"};
  Column<int> isRemp{this, "is_remp"};
  Column<double> xixue{this, "xixue"};
  Column<std::vector<int>> buffs{this, "buffs"};
  Column<bool> ignoreDefence{this, "ignore_defence"};
  Column<int> ignoreImmortal{this, "ignore_immortal"};
  Column<int> harmSaveSkill{this, "harm_save_skill"};
  Column<int> xixueSaveSkill{this, "xixue_save_skill"};
  // Damage that comes from an attribute: its second letter is the attribute's digit, and a "B" in
  // it means the target's. The share is attrToHarm + level x attachStep, between the two limits.
  Column<double> attrToHarm{this, "attr_to_harm", 0, dividedBy<10000>};
  Column<double> attachStep{this, "attch_step", 0, dividedBy<10000>};
  Column<std::vector<double>> attachLimit{this, "attch_limit"};

  // -- How it looks and sounds
  Column<std::string> sound{this, "sound"};
  Column<std::string> hitSound{this, "hit_sound"};
  SkeletonColumn selfResource{this, "json_self", "atlas_self"};
  SkeletonColumn areaResource{this, "json_area", "atlas_area"};
  SkeletonColumn unitResource{this, "json_unit", "atlas_unit"};
  SkeletonColumn hurtResource{this, "json_shouji", "atlas_shouji"};
  Column<double> selfDelay{this, "delay_self"};
  Column<int> unitEffectType{this, "unit_effect_type"};
  Column<std::vector<double>> areaPosition{this, "area_pos"};
  Column<int> hurtEffectType{this, "shouji_effect_type"};
  Column<int> yx{this, "yx"};  // how it flies, of YXType
  Column<double> y{this, "y"};
  Column<bool> isRotate{this, "is_rotate"};
  Column<double> shakeDelay{this, "shake_time"};
  Column<int> shakeLevel{this, "shake_level"};

  // -- What flies, and what it runs into
  Column<int> collisionNum{this, "collision_num"};
  Column<double> collisionTimeout{this, "collision_timeout"};
  Column<bool> collisionRepeat{this, "collision_repeat"};
  Column<double> collisionWeaken{this, "collision_weaken", 1, dividedBy<10000>};
  Column<bool> isResetToXY{this, "is_reset_to_xy"};
  Column<bool> isResetTarget{this, "is_reset_target"};
  Column<bool> forceBreak{this, "force_break"};
  Column<std::vector<double>> accelerate{this, "acceleration"};
  Column<std::vector<double>> aTime{this, "a_time"};
  Column<double> hitMove{this, "hit_move"}, hitMoveTime{this, "hit_move_period"};
  Column<double> move{this, "self_move"}, moveTime{this, "self_move_period"};
  Column<double> enterSpeed{this, "enter_speed"};
  Column<double> enterDuration{this, "enter_duration"};
  Column<double> enterDelayDuration{this, "enter_delay_duration"};
  Column<std::vector<double>> repulsionHero{this, "repulsion_hero"};

  // -- Skills that belong to it, and whom it calls
  Column<std::vector<int>> children{this, "child"};
  Column<std::vector<int>> selectChildren{this, "select_children"};
  Column<int> xuliChild{this, "xuli_child"};
  Column<int> orb{this, "orb"};
  Column<std::vector<int>> randomOrb{this, "random_orb"};
  Column<int> buffOrb{this, "buff_orb"};
  Column<int> buffOrbSkill{this, "buff_orb_skill"};
  Column<std::vector<int>> summonMonster{this, "summon_monster"};
  Column<int> summonPos{this, "summon_pos"};
  Column<int> snowmanUsable{this, "snowman_usable"};

  SkillTable() {
    parse("skill");
    refuseRepeats("duplicate skill ID %s");
  }

  bool hasSkill(int id) const { return has(id); }
  bool isReflect(int id) const { return reflect_(id) > 0; }
  // Empty for none.
  std::string attachAttr(int id) const { return attachAttr_(id) == "0" ? "" : attachAttr_(id); }
  // The skill that this one belongs to, or itself.
  int father(int id) const { return father_(id) > 0 ? father_(id) : id; }
  // The skill that replaces this one while the hero wears the skin at this position, from 1.
  int skinSkill(int id, int skinIndex) const;
  double targetDelay(int) const { return 0; }

 private:
  Column<double> reflect_{this, "is_reflect"};
  Column<std::string> attachAttr_{this, "attach_attr"};
  Column<int> father_{this, "father"};
  Column<std::vector<int>> skinSkill_{this, "skin_skill"};
};

TABLE(SkillTable, skill)

}  // namespace vyn
