#pragma once

#include <string_view>

// Names that code uses more than once for windows, widgets and layouts.
namespace vyn {

// The window's row in the window table.
namespace WindowName {
inline constexpr std::string_view regionWnd = "region";
inline constexpr std::string_view mainSceneRightWnd = "main_scene_right";
inline constexpr std::string_view mainSceneTopWnd = "main_scene_top";
inline constexpr std::string_view heroCollectWnd = "hero_list";
inline constexpr std::string_view heroMainWnd = "hero_main";
inline constexpr std::string_view summonWnd = "summon";
inline constexpr std::string_view summonResultWnd = "summon_result";
inline constexpr std::string_view summonHeroWnd = "summon_hero";
inline constexpr std::string_view missionWnd = "mission";
inline constexpr std::string_view shopWnd = "shop";
inline constexpr std::string_view dailyMissionWnd = "daily_mission";
inline constexpr std::string_view fragmentWnd = "fragment";
inline constexpr std::string_view backpackWnd = "backpack";
inline constexpr std::string_view battleWnd = "battle";
inline constexpr std::string_view battleResultWnd = "battle_result";
inline constexpr std::string_view storyWnd = "story";
inline constexpr std::string_view battleBottomWnd = "battle_bottom";
inline constexpr std::string_view battleTopWnd = "battle_top";
inline constexpr std::string_view battlePausedWnd = "battle_paused";
inline constexpr std::string_view SelectTeamWnd = "battle_select_team";
inline constexpr std::string_view battleWinWnd = "battle_win";
inline constexpr std::string_view battleLoseWnd = "battle_lose";
inline constexpr std::string_view equipConfirmWnd = "equip_confirm";
inline constexpr std::string_view itemComposeWnd = "item_compose";
inline constexpr std::string_view battleResultDataWnd = "battle_result_data";
inline constexpr std::string_view arenaWnd = "arena";
inline constexpr std::string_view rankWnd = "rank";
inline constexpr std::string_view arenaRecordWnd = "arena_record";
inline constexpr std::string_view goldenHand = "golden_hand";
inline constexpr std::string_view vipRecharge = "vip_recharge";
inline constexpr std::string_view addEnergy = "add_energy";
inline constexpr std::string_view playerInfo = "player_info";
inline constexpr std::string_view treasureRecordWnd = "treasure_record";
inline constexpr std::string_view peakArenaReportsWnd = "peak_arena_report";
inline constexpr std::string_view heroattributeWnd = "hero_attribute";
inline constexpr std::string_view brannocReportsWnd = "brannoc_world_campus_report";
inline constexpr std::string_view TASK = "task";
}  // namespace WindowName

// The bars along the edges of other windows.
namespace WidgetName {
inline constexpr std::string_view ecoSidebar = "eco_sidebar";
inline constexpr std::string_view ecoDisplaySidebar = "eco_display_sidebar";
inline constexpr std::string_view wndTopSidebar = "wnd_top_sidebar";
inline constexpr std::string_view wndLeftSidebar = "wnd_left_sidebar";
}  // namespace WidgetName

// A window with exactly this layout gets a bar on its left and one on top.
namespace Template {
inline constexpr std::string_view CommonWithSidebar =
    "windows/common_widgets/common_frame_with_sidebar";
}

}  // namespace vyn
