#include "base/node_limits.h"
#include "game/campus/courses/course_views.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "names/DistanceType.h"

namespace vyn {

// The player's heroes in a grid, all of them or those of one row.
class CourseHeroGrid : public BaseWindow {
 protected:
  void showHeroes(std::vector<Ref<Hero>> heroes, float dragLimit) {
    heros_ = std::move(heroes);
    list("heros")->setDragThreshold(dragLimit);
    TabBar& rows = *tabs("rows");
    rows.setTabs(
        {tr("ALL_BUTTON"), tr("QIANPAI_BUTTON"), tr("ZHONGPAI_BUTTON"), tr("HOUPAI_BUTTON")},
        [this](size_t tab) { showRow(tab); });
    for (size_t tab = 0; const char* name :
                         {"quanbu_button", "qianpai_button", "zhongpai_button", "houpai_button"}) {
      rows.tabs()[tab++]->setName(name);
    }
    rows.choose(0);
  }
  virtual void showHero(LayoutHost& cell, const Ref<Hero>& hero) = 0;

  Course& course_ = model<Course>();
  Value callback_;

 private:
  void showRow(size_t tab) {
    constexpr int rows[] = {DistanceType::QIANPAI, DistanceType::ZHONGPAI, DistanceType::HOUPAI};
    std::vector<Ref<Hero>> shown;
    for (const Ref<Hero>& hero : heros_) {
      if (tab == 0 || hero->getDistanceType() == rows[tab - 1]) shown.push_back(hero);
    }
    list("heros")->show(shown, [this](LayoutHost& cell, const Ref<Hero>& hero) {
      cell.setName(format("hero_%d", hero->getFirstTableID()));
      showHero(cell, hero);
    });
    list("heros")->scrollTo(0);
  }

  std::vector<Ref<Hero>> heros_;
};

// The window "course_hero_list": whose courses to look at. The `callback` gets the `hero` with its
// `partner_courses`, and the `study_infos`.
class CourseHeroListWindow : public CourseHeroGrid {
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
    showHeroes(course_.sortHeros(heroes), 10);
  }

  void showHero(LayoutHost& cell, const Ref<Hero>& hero) override {
    constexpr float step = 24;
    cell.setTexts({{"name", hero->getName()}});
    setAvatarBorderNewUI(*hero, *cell.node("avatar"));
    for (int mark = 0; mark < decorationCount(std::ssize(hero->getCoursesInfo())); ++mark) {
      Sprite& sign =
          cell.node("marks")->add(make<Sprite>("windows/course/hero_list/course_icon.png"));
      sign.setAnchor(0, 0);
      sign.setPosition(step * static_cast<float>(mark), 0);
    }
    cell.onTap(cell, [this, hero] { choose(hero); });
  }

  void choose(const Ref<Hero>& hero) {
    course_.getCourseInfo(
        {{"partner_id", hero->getHeroID()}}, ifOk([this, hero](const Value& reply) {
          callback_(
              {{"hero", hero},
               {"partner_courses", reply["partner_courses"]},
               {"study_infos", reply.has("study_infos") ? reply["study_infos"] : Value::list()}});
          close();
        }));
  }
};
WINDOW(CourseHeroListWindow)

// The window "course_select_hero": who is to take a place in the study room or, with
// `is_apply_course`, to be enrolled, perhaps for the `course_id`. The `callback` gets the hero.
class CourseSelectHeroWindow : public CourseHeroGrid {
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    isApplyCourse_ = static_cast<bool>(params["is_apply_course"]);
    courseID_ = params["course_id"].toInt();
    std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
    std::ranges::sort(heroes, [this](const Ref<Hero>& a, const Ref<Hero>& b) {
      const std::pair first{canChoose(*a), a->canSummon()}, second{canChoose(*b), b->canSummon()};
      return first != second ? first > second : heroNormalSort(a, b);
    });
    const bool hasChoice =
        std::ranges::any_of(heroes, [this](auto& hero) { return canChoose(*hero); });
    if (!isApplyCourse_ && !hasChoice) toast(tr("COURSE_ENROL_FIRST"));
    showHeroes(heroes, 0.5f);
  }

  bool canChoose(const Hero& hero) const {
    if (isApplyCourse_) return hero.canApplyCourse() && !hero.getCourseInfo(courseID_);
    return !course_.isPatnerInRoom(hero.getHeroID()) &&
           std::ranges::any_of(hero.getCoursesInfo(),
                               [](const auto& course) { return !isLearned(course.second); });
  }

  void showHero(LayoutHost& cell, const Ref<Hero>& hero) override {
    setAvatarBorder(*hero, *cell.node("avatar"));
    cell.setTexts({{"level", hero->getLevel()}});
    cell.setShown({{"mask", !canChoose(*hero)}});
    if (!canChoose(*hero)) return;
    cell.onTap(cell, [this, hero] {
      callback_(hero);
      close();
    });
  }

  bool isApplyCourse_ = false;
  int courseID_ = 0;
};
WINDOW(CourseSelectHeroWindow)

// The window "course_study_select": which of the `partner_courses` to study. The `callback` gets
// its id.
class CourseStudySelectWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"title", tr("COURSE_SELECT_TITLE_TEXT")}});
    list("choices")->setBounce(false);
    const std::map<int, CourseRecord> courses = coursesFrom(params["partner_courses"]);
    if (std::ranges::all_of(courses, [](auto& course) { return isLearned(course.second); })) {
      toast(tr("COURSE_ENROL_FIRST"));
    }
    list("choices")->show(
        courses, [this, callback = params["callback"]](LayoutHost& cell, const auto& course) {
          showCourseIcon(*cell.node("icon"), course.first);
          cell.setTexts({{"name", tables::objectBook->name(course.first)}});
          cell.setShown({{"mask", isLearned(course.second)}});
          if (isLearned(course.second)) return;
          cell.onTap(cell, [this, callback, id = course.first] {
            callback(id);
            close();
          });
        });
  }
};
WINDOW(CourseStudySelectWindow)

// The window "course_select_skill": which of the `hero`'s skills is to carry a course. The
// `callback` gets its slot.
class CourseSelectSkillWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Hero> hero = heroParam(params);
    setTexts({{"title", tr("COURSE_SELECT_SKILL_TITLE")}});
    list("choices")->show(hero->getCourseSkills(), [this, hero, callback = params["callback"]](
                                                       LayoutHost& cell, const auto& skill) {
      const int carried = hero->getCourseIDByColor(skill.first);
      setSkillBorder(*cell.node("icon"), skill.second, 1);
      cell.setTexts(
          {{"name", carried != 0 ? tables::objectBook->name(carried) : tr("COURSE_SLOT_FREE")}});
      cell.onTap(cell, [this, callback, slot = skill.first] {
        callback(slot);
        close();
      });
    });
  }
};
WINDOW(CourseSelectSkillWindow)

}  // namespace vyn
