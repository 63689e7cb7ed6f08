#include "game/battle/results/event_endings.h"

#include "base/names/window_names.h"
#include "game/battle/results/finish_battle.h"

namespace vyn {
namespace {

// A window's key, and the field that it comes from.
using KeyMap = std::initializer_list<std::pair<const char*, const char*>>;

void copyKeys(Value& params, const Value& from, KeyMap keys) {
  for (const auto& [key, field] : keys) params.set(key, from[field]);
}

void addPlayerAbove(Value& params, const Value& player, KeyMap figures) {
  copyKeys(params, player,
           {{"pre_name", "player_name"},
            {"pre_avatar", "avatar_id"},
            {"pre_avatar_frame", "avatar_frame_id"},
            {"pre_lev", "lev"}});
  copyKeys(params, player, figures);
}

Value worldBossParams(Fight& fight, const Value& info) {
  Value params = fighterLists(fight).set("awards", fight.rewards.take(FightRewards::InWindow));
  copyKeys(params, info,
           {{"my_rank", "total_rank"},
            {"hurt", "damage"},
            {"total_hurt", "total_hurt"},
            {"damage_add", "incr_damage"}});
  addPlayerAbove(params, info["pre_info"], {{"pre_hurt", "hurt"}, {"pre_rank", "pre_rank"}});
  return params;
}

Value withoutEnemyPet(const Fight& fight) { return fighterLists(fight).set("petB", {}); }

Value rankedAbove(const Value& reply) {
  return reply["pre_np_info"]["rank"].integer() > 0 ? reply["pre_np_info"] : Value();
}

}  // namespace

void finishElement(Fight& fight, const Value& reply) {
  openEndWindow(fight, {"world_boss_battle_over", worldBossParams(fight, reply)});
}

void finishNianBoss(Fight& fight, const Value& reply) {
  openEndWindow(fight, {"nian_boss_battle_over", worldBossParams(fight, reply)});
}

void finishThiefBoss(Fight& fight, const Value& reply) {
  openEndWindow(fight, {"thief_boss_battle_over", worldBossParams(fight, reply["boss_info"])});
}

void finishThirdAnniversaryBoss(Fight& fight, const Value& reply) {
  Value params = fighterLists(fight);
  copyKeys(
      params, reply,
      {{"my_rank", "self_rank"}, {"self_damage", "selfHarms"}, {"total_damage", "self_damage"}});
  addPlayerAbove(params, rankedAbove(reply),
                 {{"pre_rank", "rank"},
                  {"pre_damage", "damage"},
                  {"conquer_lev", "conquer_lev"},
                  {"conquer_loop_id", "conquer_loop_id"}});
  openEndWindow(fight, {"third_anniversary_boss_over", params});
}

void finishIllusion(Fight& fight, const Value& reply) {
  Value params = withoutEnemyPet(fight);
  copyKeys(params, reply,
           {{"rank", "rank"}, {"damage", "now_hurt"}, {"damageHighest", "highest_hurt"}});
  if (const Value& above = reply["pre_info"]) {
    addPlayerAbove(
        params, above,
        {{"pre_damage", "hurt"}, {"pre_rank", "pre_rank"}, {"conquer_loop_id", "conquer_loop_id"}});
    params.set("conquer_lev", above["conquer_lev"].toInt());
  }
  openEndWindow(fight, {"illusion_battle_result", params});
}

void finishAllNightBoss(Fight& fight, const Value& reply) {
  Value params = withoutEnemyPet(fight).set("pre_player", rankedAbove(reply));
  copyKeys(params, reply,
           {{"rank", "self_rank"}, {"damage", "now_hurt"}, {"totalDamage", "self_damage"}});
  openEndWindow(fight, {"all_night_boss_result", params});
}

void finishRagnarok(Fight& fight) {
  Value params = fighterLists(fight);
  copyKeys(params, fight.params, {{"campaignID", "campaignID"}, {"campaignType", "campaignType"}});
  openEndWindow(fight, {std::string(WindowName::battleWinWnd), params});
}

void finishFifthAnniBoss(Fight& fight) { finishRagnarok(fight); }

void finishAdventureIllusionSingle(Fight& fight) {
  fight.clearStage();
  fight.rewards.showRest({fight, [&fight] { fight.leave(); }});
}

void finishSingleDayBattle(Fight& fight, const Value& record) {
  openEndWindow(fight, {"single_day_battle_result", record});
}

}  // namespace vyn
