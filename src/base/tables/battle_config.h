#pragma once

#include "base/tables/misc.h"

namespace vyn {

// The numbers that fights are balanced with, and how long what they show takes. What is read by
// ratio() stands in the table in ten-thousandths, all else as it is. The rows of older rules
// (min_damage, retrain_...) aren't read.
struct BattleConfigTable : MiscRows {
  BattleConfigTable() : MiscRows("battle_config") {}

  double actionNeedsProgress = number("action_needs_progress");
  double extraActionProgressParam = ratio("extra_progress_param");
  double defenceParam = number("defence_param");
  double damageFloat = ratio("damage_float");
  double minimumAttackDamage = number("min_damage");
  double retrainAddCritRate = ratio("retrain_add_crit_rate");
  double retrainStrongAttackRate = ratio("retrain_strong_attack_rate");
  double strongAttackDamageRate = ratio("strong_attack_damage_rate");
  double retrainedDamageRate = ratio("retrained_damage_rate");
  double retrainedMissRate = ratio("retrained_miss_rate");
  double missDamageRate = ratio("miss_damage_rate");
  double minimumResistRate = ratio("min_resist_rate");
  double maximumResistRate = ratio("max_resist_rate");
  double roundHPIncrease = ratio("round_hp_increase");
  double dizzyBuffID = number("dizzy_buff_id");
  double miscAnimationDuration = ratio("misc_animation_duration");
  double actionIndicatorAnimationDuration = ratio("action_indicator_animation_duration");
  double arrowAnimationDuration = ratio("arrow_animation_duration");
  double attackMoveAnimationDuration = ratio("attack_move_animation_duration");
  double progressAnimationDuration = ratio("progress_animation_duration");
  double shakeScreenDuration = ratio("shake_screen_duration");
  double shakeScreenStrength = number("shake_screen_strength");
  double darkBackgroundOpacity = number("dark_background_opacity");
  double backgroundColorDuration = ratio("background_color_duration");
  double backgroundResetDuration = ratio("background_reset_duration");
  double specialSkillForegroundScaleFactor = ratio("special_skill_fg_scale_factor");
  double specialSkillForegroundPresentDuration = ratio("special_skill_fg_present_duration");
  double specialSkillForegroundDismissDuration = ratio("special_skill_fg_dismiss_duration");
  double specialSkillForegroundLastTime = ratio("special_skill_fg_last_time");
  double specialSkillNameShakeStrength = number("special_skill_name_shake_strength");
  double floatAnimationDeltaY = number("float_delta_y");
  double floatAnimationDuration = ratio("float_animation_duration");
  double floatAnimationInternal = ratio("float_interval");
  double battleFloatScaleDuration = ratio("battle_float_scale_duration");
  double actionDelay = ratio("action_delay");
  double modelScaleFactor = ratio("model_scale_factor");
  double bossModelScaleFactor = ratio("boss_model_scale_factor");
  double specialSkillModelScaleFactor = ratio("special_skill_model_scale");
  double specialSkillModelPositionY = number("special_skill_model_y");
  double specialSkillModelOpacity = std::clamp(number("special_skill_model_opacity"), 0.0, 255.0);
  double sceneShowAnimationDuration = ratio("scene_show_duration");
  double sceneHideAnimationDuration = ratio("scene_hide_duration");
  double battleTitleShowDuration = ratio("battle_title_duration");
  double minimumLoadingDuration = ratio("loading_min_duration");
  double startCircleDistance = number("start_circle_distance");
  double floatFadeOutDelay = ratio("float_fadeout_delay");
  double removeHeroModelDuration = ratio("remove_hero_model_duration");
  double attackunitPaowuxianDuration = number("attack_unit_paowuxian_duration");
  double interval = ratio("interval");
  double monsterDropMana = number("monster_drop_mana");
  double itemDropOffY = number("item_drop_offy");
  double itemDropOffX = number("item_drop_offx");
  double buffHarmBaseDuration = number("buff_harm_base_duration");
  double hpProgressMoveBase = ratio("hp_move_base");
  double hpProgressMoveStep = ratio("hp_move_step");
  double hpProgressBrakePercent = ratio("hp_brake_percent");
  double hpProgressBrakeBase = ratio("hp_brake_base");
  double mokangBaojiParam1 = number("magic_resist_resilience_param_1");
  double mokangBaojiParam2 = number("magic_resist_resilience_param_2");
  double mokangBaojiParam3 = number("magic_resist_resilience_param_3");
  double hujiaBaojiParam1 = number("hujia_resist_resilience_param_1");
  double hujiaBaojiParam2 = number("hujia_resist_resilience_param_2");
  double hujiaBaojiParam3 = number("hujia_resist_resilience_param_3");
  double adBaojiParam1 = number("ad_baoji_param1");
  double apBaojiParam1 = number("ap_baoji_param1");
  double adBaojiLevelParam1 = number("ad_baoji_level_param1");
  double apBaojiLevelParam1 = number("ap_baoji_level_param1");
  double buffHitParam1 = number("buff_hit_param_1");
  double buffHitParam2 = number("buff_hit_param_2");
  double speedAccelerate = number("move_speed_accelerate");
  double redHpRate = number("red_hp_effect_rate");
  double reviveCount = number("revive_count");
  double breakDuration = number("break_duration");
  TableList<double> skillDelayQueue = numbers("battle_queue_skill_delay");
  double helixRate = number("counter_helix_rate");
  double specialSkillInterval = number("counter_helix_cd");
  double axeKillMp = number("axe_kill_mp");
  double axeSkillHpLimit = number("axe_skill_hp_limit");
  double axeSkillHarmRate = number("axe_skill_harm_rate");
  double arenaHpIncrease = number("arena_hp_increase");
  TableList<double> formationWalkQueue = numbers("formation_walk_position");
  TableList<double> storyFormationA = numbers("formation_a");
  TableList<double> storyFormationB = numbers("formation_b");
  double manualSelectWidth = number("select_radius_width");
  double bossAwakenCount = number("boss_time_threshold");
  double elementBossBuffRate = number("element_boss_buff_rate");
  TableList<double> rehpmpLimitChapter = numbers("rehpmp_limit_chapter");
  double rehpmpLimitRate = number("rehpmp_limit_rate");
  TableList<double> bossNianIds = numbers("monster_nian_id");
  TableList<double> bossNianAttackCounts = numbers("monster_nian_number");
  double challengeRemp = number("challenge_remp");
  double singleBossBuffRate = number("single_boss_buff_rate");
  double harmLimitPara = number("harm_limit_para");
  double activityArenaPartnerInterval = number("activity_arena_partner_interval");
};

TABLE(BattleConfigTable, battleConfig)

}  // namespace vyn
