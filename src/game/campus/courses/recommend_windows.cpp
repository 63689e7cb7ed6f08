#include "base/phone/identity.h"
#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "game/campus/courses/course_views.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/icons/player_icon.h"

namespace vyn {

// The window "course_recommend": what the strongest of the `hero`'s kind have learned, as the
// server's `data` ranks them.
class CourseRecommendWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = heroParam(params);
    list("scroll")->setDragThreshold(5);
    list("scroll")->show(params["data"].items(),
                         [this](LayoutHost& cell, const Value& entry, size_t index) {
                           showPlayer(cell, entry, static_cast<int>(index) + 1);
                           showCourses(*cell.list("courses"), entry["partner_courses"]);
                         });
  }

  static void showPlayer(LayoutHost& cell, const Value& entry, int rank) {
    const Value& player = entry["player_info"];
    setPlayerAvatar(*cell.node("avtar_container"),
                    {.avatarId = player["avatar_id"].toInt(),
                     .avatarFrameId = player["avatar_frame_id"].toInt(),
                     .playerInfo = player});
    LevelBadge badge{.lev = player["lev"].toInt(),
                     .conquerLev = player["conquer_lev"].toInt(),
                     .fontColor = {80, 12, 26, 255}};
    if (player.has("conquer_loop_id")) badge.loopID = player["conquer_loop_id"].toInt();
    setLev(*cell.node("lv"), badge);
    cell.setTexts({{"name_txt", player["player_name"].text()},
                   {"region_txt", regionText(player["region"].toInt())},
                   {"zhandouli_txt", std::ceil(entry["force"].number())},
                   {"txt_rank", rank}});
    const bool hasMedal = rank <= 3;
    cell.setShown({{"rank_pos", hasMedal}, {"txt_rank", !hasMedal}});
    if (hasMedal) cell.picture("rank_pos")->setPicture(format("windows/common/rank/%d.png", rank));
  }

  void showCourses(CellList& row, const Value& courses) {
    row.show(coursesFrom(courses), [this](LayoutHost& cell, const auto& course) {
      showCourseIcon(*cell.node("icon"), course.first, course.second.quality);
      const Value params{
          {"hero", hero_}, {"book_id", course.first}, {"info", courseAsValue(course.second)}};
      cell.onTap(cell, [this, params] { openWindow("course_recommend_apply", params); });
    });
  }

  Ref<Hero> hero_;
};
WINDOW(CourseRecommendWindow)

// The window "course_recommend_apply": another player's course `book_id` as its `info` has it, with
// the skill of the player's own `hero` in that slot.
class CourseRecommendApplyWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int id = params["book_id"].toInt();
    const CourseRecord course = courseFrom(params["info"]);
    showCourseIcon(*node("icon_container"), id, course.quality);
    setTexts({{"name_txt", tables::objectBook->name(id)},
              {"txt_desc", tables::objectBook->des(id, course.quality)}});
    label("txt_desc")->setLineHeight(26);
    setShown({{"skill_name_txt", course.add_skill > 0}});
    if (course.add_skill <= 0) return;
    const int skill = tables::hero->getSkill(heroParam(params)->getTableID(), course.add_skill);
    setTexts({{"skill_name_txt", tables::skill->name(skill)}});
  }
};
WINDOW(CourseRecommendApplyWindow)

}  // namespace vyn
