#include "walks/life/errand.h"

// Furnishes rooms, sends heroes to courses, keeps the workshops busy and talks with the heroes.
namespace vyn {
namespace {

const std::vector<Errand>& inDormitory() {
  static const std::vector<Errand> all{
      {0.3, {"dorm/btn_normal", "floor_view/lock_room_#", "select_key/keys[1]/use_btn"}},
      {0.3,
       {"dorm/btn_normal", "floor_view/empty_room_#", "dorm_room/owner_touch_btn",
        "dorm_room_select_hero/list[#]/face", "dorm_room_select_hero/sure_btn"}},
      {0.3,
       {"dorm/btn_normal", "floor_view/full_room_1", "dorm_room/furniture_btn",
        "dorm_room/scroll[#]/icon_container", "dorm_room/save_btn"}},
      {0.2,
       {"dorm/btn_visit", "dorm/btn_visit_random", "dorm/btn_normal", "floor_view/full_room_1",
        "dorm_room/msg_btn", "dorm_message_board/edit_box: Lovely!",
        "dorm_message_board/btn_send"}},
      {0.2,
       {"dorm/btn_lounge", "dorm_room/owner_touch_btn", "dorm_room_select_hero/list[#]/face",
        "dorm_room_select_hero/sure_btn"}},
      {0.3,
       {"dorm/btn_villa", "dorm/empty_room_1", "dorm_room/brand", "dorm_room_expand/sure_btn"}},
      {0.3,
       {"dorm/btn_visit", "dorm/btn_visit_random", "dorm/btn_normal", "floor_view/full_room_1",
        "dorm_room/heart_gray"}},
      {0.2, {"dorm/btn_rank", "new_rank_list/rank_list[#]/visit_btn"}},
      {0.4,
       {"dorm/btn_myhouse", "my_house/btn_factory", "furniture_factory/item_list[1]/icon",
        "furniture_factory/btn_compose"}},
      {0.4,
       {"dorm/btn_myhouse", "my_house/btn_factory", "furniture_factory/item_list[#]/icon",
        "furniture_factory/btn_make", "produce_confirm/btn_ok"}},
      {0.2, {"dorm/btn_myhouse", "my_house/btn_exchange", "dorm_room_exchange/scroll[#]/icon"}},
  };
  return all;
}

const std::vector<Errand>& atSchool() {
  static const std::vector<Errand> all{
      {0.3, {"course/change_hero_btn", "course_hero_list/heros[#]"}},
      {0.5,
       {"course/info_btn", "course_info/apply_btn",
        "course_list/detail_container[#]/class_icon_pos", "course_apply/courses[#]",
        "course_apply/hero_slot", "course_select_hero/heros[#]", "course_apply/sure_btn"}},
      {0.5, {"course/course_#", "course/continue_btn"}},
      {0.3, {"course/course_#", "course/books[#]/use_btn"}},
      {0.3,
       {"course/info_btn", "course_info/course_#/upgrade_btn",
        "course_upgrade/material_scroll[#]/use_btn"}},
      {0.3, {"course/slots[#]/attach", "course_add_skill/courses[#]", "course_add_skill/sure_btn"}},
      {0.2, {"course/bookstore_btn", "at course_bookstore/shelves[#]", "shop_detail_window/ok"}},
      {0.2, {"course/recommend_btn", "course_recommend/scroll[1]/courses[#]"}},
  };
  return all;
}

const std::vector<Errand>& inWorkshops() {
  static const std::vector<Errand> all{
      {0.5, {"event_centre/desk_btn", "production_table/recipes[#]/make_btn"}},
      {0.5,
       {"event_centre/bookshelf_btn", "bookshelf/lv_up_flag", "event_centre_upgrade/upgrade_btn"}},
      {0.5, {"event_centre/storage_btn", "junk_chest/skills[#]/learn_btn"}},
      {0.3, {"event_centre/admin_btn", "event_admin/item#", "event_admin/exchange_btn"}},
      {0.5,
       {"event_centre/board_btn", "board_main_window/offered[#]/container",
        "board_task_info_window/leader", "board_task_info_window/hero_list[1]/container",
        "board_task_info_window/member1", "board_task_info_window/hero_list[2]/container",
        "board_task_info_window/send_button"}},
      {0.2, {"event_centre/bookshelf_btn", "bookshelf/speed_up_btn", "common_alert/right"}},
      {0.2, {"event_centre/storage_btn", "junk_chest/study_speed_btn", "common_alert/right"}},
      {0.2, {"event_centre/trash_btn"}},
      {0.2, {"event_centre/pet_room_btn"}},
  };
  return all;
}

const std::vector<Errand>& inLibrary() {
  static const std::vector<Errand> all{
      {0.3, {"tujian_hero/heroes[#]", "tujian_herodetail/btn_favor_wnd", "favor_wnd/send_btn"}},
      {0.3, {"tujian_hero/heroes[#]", "tujian_herodetail/btn_gifts"}},
      {0.4,
       {"tujian_hero/heroes[#]", "tujian_herodetail/btn_talks",
        "hero_dialog/scroll[#]/dialog_btn"}},
      {0.1, {"tujian_hero/btn_backgrounds", "library_bg/backgrounds[#]/buy", "common_alert/right"}},
  };
  return all;
}

void liveOnCampus(Resident& player) {
  goSome(inDormitory(), "dorm", player);
  goSome(atSchool(), "course", player);
  goSome(inWorkshops(), "event_centre", player);
  goSome(inLibrary(), "library", player);
  player.goHome();
}

const Registered<Habit> campus{{"campus", 65, liveOnCampus}};

}  // namespace
}  // namespace vyn
