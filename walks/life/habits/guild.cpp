#include "base/windows/window_manager.h"
#include "walks/life/errand.h"
#include "walks/life/search.h"

// What members and leaders do in their guild. A player who pays founds one, and prefers to lead.
namespace vyn {
namespace {

Errand quitting(double share) {
  return {share, {"team/manage_btn", "guild_manage/quit_btn", "common_alert/right"}};
}

const std::vector<Errand>& errands() {
  static const std::vector<Errand> all{
      {0.2, {"team/hire_hero", "hire_hero/lend_btn", "choose_heros/units[#]/plate"}},
      {0.1, {"team/hire_hero", "hire_hero/rows[#]/back_btn"}},
      {0.4, {"team/team_tea_talk", "team_tea_talk/wish_btn", "tea_wish/units[#]/plate"}},
      {0.4, {"team/team_tea_talk", "team_tea_talk/wishes[#]/give_btn"}},
      {0.4, {"team/team_tea_talk", "team_tea_talk/drink_btn", "drink_self/teas[#]/drink_btn"}},
      {0.2, {"team/team_tea_talk", "team_tea_talk/drink_btn", "drink_self/teas[#]/buy_btn"}},
      {0.2,
       {"team/team_tea_talk", "team_tea_talk/drink_btn", "drink_self/exchange_btn",
        "exchange_drink/exchange_btn"}},
      {0.3, {"team/shop", "shop/list[#]", "shop_detail_window/ok"}},
      {0.3, {"team/guild_shop", "guild_shop/list[#]", "shop_detail_window/ok"}},
      // The campaign and its spoils
      {0.3,
       {"team/guild_campaign", "map_window/rewards_btn", "apply_reward/list[#]/apply_btn",
        "apply_confirm/ok_btn"}},
      {0.2,
       {"team/guild_campaign", "map_window/rewards_btn", "apply_reward/list[#]/detail_btn",
        "apply_queue/apply_btn", "apply_confirm/ok_btn"}},
      {0.1, {"team/guild_campaign", "map_window/record_btn"}},
      {0.1, {"team/guild_campaign", "map_window/spoils_btn"}},
      {0.5, {"team/guild_campaign", "at map_window/current", "guild_map_detail_window/start"}},
      {0.1,
       {"team/guild_campaign", "map_window/stage_#", "guild_map_detail_window/all_server_btn"}},
      {0.5, {"team/guild_campaign", "map_window/open_btn"}},
      {0.5, {"team/guild_campaign", "map_window/next", "map_window/open_btn"}},
      {0.3, {"team/guild_campaign", "map_window/previous", "map_window/reset_btn"}},
      // The war
      {1, {"team/guild_war", "guild_war/schedule_btn", "guild_war_schedule/enroll_btn"}},
      {0.5,
       {"team/guild_war", "guild_war/team_btn", "guild_war_troop/add_btn",
        "guild_war_troop/save_btn"}},
      {0.5,
       {"team/guild_war", "guild_war/blue_flag_#", "guild_war_path/add_btn",
        "guild_war_path/select", "guild_war_path/send_btn"}},
      {0.5,
       {"team/guild_war", "guild_war/red_flag_#", "guild_war_path/add_btn", "guild_war_path/select",
        "guild_war_path/send_btn"}},
      {0.5,
       {"team/guild_war", "guild_war/blue_flag_#", "guild_war_path_state/history_btn",
        "guild_war_path_state/list[#]"}},
      {0.3,
       {"team/guild_war", "guild_war/blue_flag_#", "guild_war_path/left_list[1]/change_btn",
        "guild_war_change_path/upper_btn"}},
      {0.1, {"team/guild_war", "guild_war/rank_btn", "at new_rank_list/rank_list[#]"}},
      {0.1,
       {"team/guild_war", "guild_war/blue_emblem", "guild_war_self_msg/change_btn",
        "guild_war_setting_des/edit: Left path first", "guild_war_setting_des/ok_btn"}},
      // What officers do
      {0.3, {"team/\"Applicants\"", "team/rows[#]/refuse_btn"}},
      {0.1, {"team/rows[#]/job_btn", "guild_member/promote_btn"}},
      {0.1, {"team/rows[#]/job_btn", "guild_member/demote_btn"}},
      {0.1, {"team/rows[#]/job_btn", "guild_member/kick_btn"}},
      {0.1, {"team/manage_btn", "guild_manage/invite_btn", "guild_invite/rows[#]/invite_btn"}},
      {0.1,
       {"team/manage_btn", "guild_manage/des_btn", "guild_declaration/des: We keep the lamps lit",
        "guild_declaration/ok_btn"}},
      {0.1,
       {"team/manage_btn", "guild_manage/letter_btn", "guild_letter/subject: Tonight",
        "guild_letter/content: Bring your best heroes.", "guild_letter/ok_btn"}},
      {0.1,
       {"team/manage_btn", "guild_manage/setting_btn", "guild_setting/apply_types[#]",
        "guild_setting/icons[#]/icon", "guild_setting/ok_btn"}},
      // The end of it
      {0.02, {"team/rows[#]/job_btn", "guild_member/hand_over_btn", "common_alert/right"}},
      {0.01, {"team/manage_btn", "guild_manage/dissolve_btn", "common_alert/right"}},
      quitting(0.01),
  };
  return all;
}

void found(Resident& player) {
  if (player.tap("team_main/create_btn")) player.wait(0.5);
  if (!WindowManager::get().isWindowOpen("guild_setting")) return;  // below its level
  player.game.type("guild_setting/name", "Wicks");
  player.tap("guild_setting/ok_btn");
  player.wait(0.5);
  player.tapAndAnswer("common_alert/right");
  player.tapAndAnswer(anyRow("vip_recharge/offers[#]", player));  // it costs crystals
}

void join(Resident& player) {
  const auto button = seenAt(anyRow("team_main/rows[#]/join_btn", player));
  if (button && button->words != "Withdraw") player.tap(*button);
}

void liveInGuild(Resident& player) {
  if (!player.enter("guild")) return;
  if (player.manner.pays && player.chance(0.2)) go(quitting(1), player);
  if (!player.enter("guild")) return;
  if (player.sees("team_main/create_btn")) {
    if (player.manner.pays) {
      found(player);
    } else {
      join(player);
    }
  }
  Search(player, Search::Care::Curious).look();
  goSome(errands(), "guild", player);
}

const Registered<Habit> guild{{"guild", 15, liveInGuild}};

}  // namespace
}  // namespace vyn
