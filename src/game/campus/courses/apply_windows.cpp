#include "base/widgets/chosen_tab.h"
#include "game/campus/courses/course_views.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_icon.h"

namespace vyn {

// The param `hero`, if there is one and it has room for another course.
static Ref<Hero> applicantOf(const Value& params) {
  const Ref<Hero> hero = params["hero"].as<Hero>();
  return hero && hero->canApplyCourse() ? hero : Ref<Hero>();
}

// The window "course_list": the catalogue of subjects and their classes, perhaps for a `hero`. Its
// `callback` is called when it has closed.
class CourseListWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = applicantOf(params);
    callback_ = params["callback"];
    list("detail_container")->setDragThreshold(5);
    choose(1);
  }

  void didClose(const Value&) override { callback_(); }

  void choose(int chosen) {
    list("list_container")
        ->showCount(tables::objectSubject->size(), [this, chosen](LayoutHost& cell, size_t index) {
          const int subject = static_cast<int>(index) + 1;
          cell.picture("name_icon_pos")
              ->setPicture(format("windows/course/course_list/subject_%d.png", subject));
          cell.setTexts({{"name", tables::objectSubject->name(subject)}});
          showChosen(*cell.button("select_btn"), subject == chosen);
          cell.label("name")->setStyle(subject == chosen ? "body" : "light");
          cell.onTap("select_btn", [this, subject] { choose(subject); },
                     {.limit = {5, engine::unlimited}});
        });
    CellList& classes = *list("detail_container");
    classes.show(tables::objectSubject->department(chosen),
                 [this](LayoutHost& cell, int department) { showClass(cell, department); });
    classes.scrollTo(0);
  }

  void showClass(LayoutHost& cell, int department) {
    constexpr float side = 50, step = 60;
    cell.setTexts({{"title_txt", tables::objectClass->name(department)}});
    cell.picture("class_icon_pos")->setPicture(tables::objectClass->icon(department));
    cell.node("ground")->touch().setSwallow(true);
    cell.onTap("class_icon_pos", [this, department] {
      openWindow("course_apply", {{"departmentId", department}, {"hero", hero_}});
    });
    Node& shelf = *cell.node("book_pos");
    for (float x = 0; int course : tables::objectClass->book(department)) {
      Node& book = shelf.add(make<Node>());
      book.setContentSize({side, side});
      book.setPosition(x, (shelf.contentSize().height - side) / 2);
      x += step;
      showCourseIcon(book, course);
      addTips(book, "course_tip", {{"book_id", course}}, {}, TipsPlace::Above);
    }
  }

  Ref<Hero> hero_;
  Value callback_;
};
WINDOW(CourseListWindow)

// The window "course_tip": what the course `book_id` does, while a finger holds it.
class CourseTipWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int course = params["book_id"].toInt();
    setTexts({{"course_name_txt", tables::objectBook->name(course)},
              {"course_desc_txt", tables::objectBook->des(course)}});
    showCourseIcon(*node("icon_container"), course);
    closeOnAnyTap(*this);
  }
};
WINDOW(CourseTipWindow)

// The window "course_apply": a form of the class `departmentId` enrols a hero, perhaps the given
// `hero`, for one of its courses.
class CourseApplyWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    departmentId_ = params["departmentId"].toInt();
    selectHero_ = applicantOf(params);
    setTexts({{"title", tables::objectClass->name(departmentId_)}});
    onTap("hero_slot", [this] { chooseHero(); });
    onTap("sure_btn", [this] { apply(); });
  }

  void showState() override {
    const int64_t owned = itemCount(form());
    setTexts({{"owned", format("(%s %'d %s)", tr("ITEM_OWN"), owned, tr("ITEM_OWN_SUFFIX"))}});
    node("cost_icon")->removeAllChildren();
    setItemBorder(*node("cost_icon"), form(), {.gray = owned == 0});
    showChoice();
  }

  int form() const { return tables::objectClass->application(departmentId_); }

  void showChoice() {
    if (selectHero_) {
      node("hero_slot")->removeAllChildren();
      setAvatarBorder(*selectHero_, *node("hero_slot"));
    }
    if (currentSelectId_ != 0) setTexts({{"tip", tables::objectBook->name(currentSelectId_)}});
    list("courses")->show(tables::objectClass->book(departmentId_),
                          [this](LayoutHost& cell, int course) {
                            const bool isHeld = selectHero_ && selectHero_->getCourseInfo(course);
                            showCourseIcon(*cell.node("icon"), course, 1, isHeld);
                            cell.setShown({{"selected", course == currentSelectId_}});
                            if (isHeld) return;
                            cell.onTap(cell, [this, course] {
                              currentSelectId_ = course;
                              showChoice();
                            });
                          });
  }

  void chooseHero() {
    auto take = [this](const Value& hero) {
      selectHero_ = hero.as<Hero>();
      showChoice();
    };
    openWindow("course_select_hero",
               {{"course_id", currentSelectId_ != 0 ? Value(currentSelectId_) : Value()},
                {"is_apply_course", true},
                {"callback", take}});
  }

  void apply() {
    if (!requireApplicationForm(form())) return;
    if (currentSelectId_ == 0) return toast(tr("COURSE_APPLY_TEXT"));
    if (!selectHero_) return toast(tr("COURSE_APPLY_SELECT_HERO"));
    const Value applied{{"hero", selectHero_}, {"course_id", currentSelectId_}};
    model<Course>().applyCourse(courseParams(selectHero_->getHeroID(), currentSelectId_),
                                ifOk([this, applied] {
                                  vyn::openWindow("course_apply_succeed", applied);
                                  close();
                                }));
  }

  int departmentId_ = 0, currentSelectId_ = 0;
  Ref<Hero> selectHero_;
};
WINDOW(CourseApplyWindow)

// The window "course_apply_succeed": the `hero` is enrolled for `course_id`, and may go and study.
class CourseApplySucceedWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int course = params["course_id"].toInt();
    showCourseIcon(*node("icon"), course);
    setTexts({{"course_name", tables::objectBook->name(course)},
              {"message", tr("APPLY_COURSE_SUCCEED_TEXT", heroParam(params)->getName())}});
    onTap("study_btn", [this] {
      model<Course>().getStudyroomInfo({}, ifOk([this] {
                                         vyn::openWindow("course_studyroom");
                                         close();
                                       }));
    });
  }
};
WINDOW(CourseApplySucceedWindow)

// The window "graduation" shows its layout and no more.
class GraduationWindow : public BaseWindow {};
WINDOW(GraduationWindow)

}  // namespace vyn
