#pragma once

#include <array>

#include "base/tables/skeleton_files.h"
#include "game/state/attributes/buff_attr_table.h"

namespace vyn {

// What skills leave on a fighter for a while. Numbers that grow with the skill's level come in
// pairs, a first value and a step.
struct DBuffTable : BuffAttrTable {
  Column<std::string> desc{this, "desc"};
  Column<int> type{this, "type"};  // of BuffType
  Column<double> timeStep{this, "time_step"};
  Column<bool> canMiss{this, "can_miss", true};
  Column<bool> isCover{this, "is_cover", true};  // a second one only restarts the first
  Column<bool> canCopy{this, "can_copy"};
  Column<int> removeSkill{this, "remove_skill"};  // its caster plays it when the buff ends

  // -- What it forbids and allows
  Column<bool> moveUnable{this, "move_unable"};
  Column<bool> adUnable{this, "ad_unable"}, apUnable{this, "ap_unable"};
  Column<bool> noSkip{this, "no_skip"};
  Column<bool> attackFriend{this, "attack_friend"};
  Column<bool> affected{this, "affected"};  // nobody can aim at its bearer
  Column<bool> pause{this, "pause"};
  Column<bool> isAdImmortal{this, "ad_immortal"}, isApImmortal{this, "ap_immortal"};
  Column<bool> isAdBreakImmortal{this, "no_ad_break"};

  // -- Damage or healing over time, and the hit points of a rebirth
  Column<double> baseHarm{this, "base_harm"}, stepBase{this, "step_base"};
  Column<double> ap{this, "ap", 0, dividedBy<10000>};
  Column<double> dmpRateInit{this, "dmp_rate_init", 0, dividedBy<10000>};
  Column<double> dmpRateStep{this, "dmp_rate_step", 0, dividedBy<10000>};

  // -- A shield
  Column<double> dHarm{this, "d_harm"}, stepHarm{this, "step_harm"};
  Column<int> dHarmType{this, "d_harm_type"};  // of AttackType, or HarmType::All
  Column<double> harmToHP{this, "harm_to_hp"};
  Column<bool> isDHarmLast{this, "d_harm_last"};  // takes only what would kill

  // -- How it moves its bearer
  Column<int> yx{this, "yx"};  // of YXType
  Column<double> x{this, "x"}, y{this, "y"};

  // -- How it looks
  SkeletonColumn effectResource{this, "json", "atlas"};
  Column<std::optional<double>> scale{this, "scale"};
  Column<int> position{this, "position"};  // of BuffPosition; any other number is the chest
  Column<bool> isBack{this, "back"};
  Column<bool> isAct{this, "is_act"};
  Column<int> actNum{this, "act_num"};
  Column<int> ignoreFlip{this, "ignore_flip"};
  Column<int> filterColor{this, "filter_color"};
  Column<std::vector<std::string>> floatText{this, "float_text"};
  Column<int> dbuffType{this, "debuff_type"};  // its icon over a hero's avatar, 1 to 32

  // -- No rule of the fight reads these yet
  Column<int> fear{this, "fear"};
  Column<bool> sleep{this, "is_sleep"};
  Column<bool> possessed{this, "possessed"};
  Column<bool> isSpGive{this, "sp_give"}, isSpReduce{this, "sp_reduce"};
  Column<double> spGiveRate{this, "sp_give_rate"};
  Column<bool> isPugongOnly{this, "pugong"};
  Column<bool> teamAffected{this, "team_invisible"}, invisible{this, "invisible"};
  Column<double> baseMana{this, "base_mp"}, stepBaseMana{this, "step_mp"};
  Column<int> buffForm{this, "buff_form"};
  Column<bool> isInvalidMpIncrease{this, "invalid_mp_increase"};
  Column<bool> isInvalidEnergySkill{this, "invalid_energy_skill"};
  Column<double> shieldInit{this, "shield_init"}, shieldStep{this, "shield_step"};
  Column<int> isLimit{this, "is_limit"}, limitAttr{this, "attr_limit"};
  Column<int> isSkillDown{this, "skill_down"}, skillDownReq{this, "skill_down_req"};
  Column<int> useSkillCount{this, "use_skill_count"};
  Column<int> isChaos{this, "is_chaos"};
  Column<bool> canRemove{this, "can_remove"};
  Column<int> isPartnerControl{this, "is_partner_control"};
  Column<int> isImmuneControl{this, "is_immune_control"};

  bool hasBuff(int id) const { return time_(id).has_value(); }
  double time(int id) const { return time_(id).value_or(0); }  // in ticks
  // What its bearer's figure is multiplied by, or how opaque it is.
  struct Filter {
    std::optional<std::array<float, 4>> color;
    std::optional<uint8_t> transparent;
  };
  Filter getFilter(int id) const {
    static const std::vector<Filter> filters = {{{{0.8f, 0.9f, 1.2f, 1}}, {}},
                                                {{{0.5f, 0.5f, 0.5f, 1}}, {}},
                                                {{{0.6f, 1, 0.6f, 1}}, {}},
                                                {{}, 180},
                                                {{}, 0}};
    return nth(filters, filterColor(id));
  }
  double energyLimit(int id) const { return energyLimit_(id).isRate ? energyLimit_(id).value : 1; }
  int CoverLimit(int id) const { return coverLimit_(id) != 0 ? coverLimit_(id) : 999; }

 private:
  Column<std::optional<double>> time_{this, "time"};
  Column<RateOrNumber> energyLimit_{this, "energy_limit", {}, readCell};
  Column<int> coverLimit_{this, "cover_limit"};
};

TABLE(DBuffTable, dbuff)

}  // namespace vyn
