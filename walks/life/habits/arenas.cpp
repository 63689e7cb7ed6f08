#include "walks/life/errand.h"

// What there is to do in the arenas besides a fight.
namespace vyn {
namespace {

struct Arena {
  const char* homeButton;
  std::vector<Errand> errands;
};

const std::vector<Arena>& arenas() {
  static const std::vector<Arena> all{
      {"arena",
       {{0.2,
         {"at arena/hero1", "at arena_select_team/list_layer[#]",
          "at arena_select_team/list_layer[#]", "arena_select_team/button_ok"}},
        {0.3, {"arena/record_button", "arena_record/list[#]/replay_btn"}},
        {0.2, {"arena/record_button", "arena_record/list[#]/share_btn", "arena_share/world_btn"}},
        {0.2, {"arena/enemy_pos#/face", "arena_team_info/copy_btn"}},
        {0.2, {"arena/refresh_btn", "arena_refresh/keep_refresh_button"}},
        {0.2, {"arena/change_button", "common_alert/right"}},
        {0.2, {"arena/change_mode_btn", "arena/enemy_pos#/challenge_button"}},
        {0.2, {"arena/award_button", "shop/list[#]", "shop_detail_window/ok"}},
        {0.1, {"arena/rank_button"}}}},
      {"region_arena",
       {{0.2,
         {"region_arena/defence_btn", "at select_team_rearena/list_layer[#]",
          "select_team_rearena/button_ok"}},
        {0.5, {"region_arena/match_btn"}},
        {0.2, {"region_arena/practice_btn"}},
        {0.3, {"region_arena/btn_casual", "region_arena/match_btn", "wait 15"}},
        {0.2,
         {"region_arena/btn_casual", "region_arena/record_btn", "arena_record/list[#]/replay_btn"}},
        {0.2, {"region_arena/btn_playoffs", "region_arena/matches_btn"}},
        {0.3,
         {"region_arena/boosts_btn", "region_exchange/offers[#]/buy_btn", "common_alert/right"}},
        {0.3, {"region_arena/missions_btn"}},
        {0.2, {"region_arena/scores_btn", "battle_scores/tabs[2]"}}}},
      {"peak_arena",
       {{0.2,
         {"peak_arena/adjust_btn", "at select_team_peak/round_#", "select_team_peak/swap_btn",
          "select_team_peak/button_ok"}},
        {0.3,
         {"peak_arena/challenge_btn", "change_enemy/change_btn",
          "change_enemy/enemy_#/challenge_btn", "select_team_peak/button_battle"}},
        {0.3,
         {"peak_arena/record_btn", "arena_record/list[#]/replay_btn",
          "peak_arena_report/rounds[#]/data_btn"}},
        {0.2, {"peak_arena/shop_btn", "shop/list[#]", "shop_detail_window/ok"}},
        {0.2,
         {"peak_arena/old_btn", "peak_arena_old/challenge_btn",
          "change_enemy_old/enemy_#/challenge_btn"}}}},
      {"champions_league",
       {{0.2,
         {"at champions_league/pos_team[#]", "at champions_select_team/list_layer[#]",
          "champions_select_team/button_ok"}},
        {0.3, {"champions_league/btn_record", "champions_record/inner[#]/data_btn"}},
        {0.3,
         {"champions_league/list_rank[#]", "champions_rank/btn_challage",
          "champions_select_team/button_battle"}},
        {0.2, {"champions_league/btn_change", "champions_shop/list[#]", "shop_detail_window/ok"}},
        {0.1, {"champions_league/btn_honor", "champions_honor_rank/main_inner[#]/avatar"}}}},
      {"academy_arena",
       {{0.5, {"academy_arena/sign_up_btn", "sleep 4m"}},
        {0.5,
         {"academy_arena/recurit_btn", "academy_arena_recruit/hero_list[#]", "common_alert/right"}},
        {0.4,
         {"academy_arena/recurit_btn", "academy_arena_recruit/team_tag",
          "academy_arena_recruit/add_btn", "at academy_arena_select_team/list_container[#]",
          "academy_arena_select_team/confirm_btn"}},
        {0.2, {"academy_arena/record_btn", "academy_arena_record/list_container[#]/detail_btn"}},
        {0.2, {"academy_arena/award_btn", "shop/list[#]", "shop_detail_window/ok"}},
        {0.2, {"academy_arena/detail_btn", "academy_arena_detail/buff_btn"}}}},
  };
  return all;
}

void visitArenas(Resident& player) {
  for (const Arena& arena : arenas()) {
    if (player.chance(0.5)) goSome(arena.errands, arena.homeButton, player);
  }
  player.goHome();
}

const Registered<Habit> inArenas{{"arenas", 62, visitArenas}};

}  // namespace
}  // namespace vyn
