#include "game/campus/courses/course_views.h"

#include "base/tables/item.h"
#include "engine/widgets/gauge.h"
#include "game/state/backpack/item_count.h"

namespace vyn {

void showCourseIcon(Node& container, int courseID, int quality, bool gray) {
  container.removeAllChildren();
  setSpriteBorder(container, tables::objectBook->icon(courseID),
                  {.quality = quality, .gray = gray});
}

void showCourseChosen(LayoutHost& cell, bool isChosen) {
  constexpr float swell = 1.04f;
  Node& frame = *cell.node("select");
  frame.setVisible(isChosen);
  if (isChosen) frame.run(forever(sequence(scaleBy(0.3, swell), scaleBy(0.3, 1 / swell))));
}

void showCourseProgress(LayoutHost& host, int64_t gained, int64_t step) {
  const float share = step > 0 ? static_cast<float>(gained) / static_cast<float>(step) : 1;
  host.node<engine::Gauge>("progress_bar")->setPercent(100 * share);
  host.label("progress_txt")->setText(format("%'d/%'d", gained, step));
}

Ref<Hero> heroParam(const Value& params) {
  Ref<Hero> hero = params["hero"].as<Hero>();
  if (!hero) throw Error("a window of the school was opened without a hero");
  return hero;
}

bool requireApplicationForm(int form) {
  if (itemCount(form) >= 1) return true;
  toast(tr("COURSE_APPLY_ITEM_NOT_ENOUGH", tables::item->name(form)));
  return false;
}

void askToForget(BaseWindow& window, const CourseRecord& course, bool checksFundsFirst,
                 std::function<void()> forget) {
  const int cost = tables::misc->objectClassForget;
  offer(window,
        {.cost = {{CRYSTAL_ICON, cost}},
         .brings = refundedBooks(course),
         .words = tr("COURSE_FORGOT_TIPS", cost),
         .checksFundsFirst = checksFundsFirst,
         .comesByMail = true},
        std::move(forget));
}

void askToGiveUp(BaseWindow& window, const Ref<Hero>& hero, int courseID,
                 const std::function<void()>& forget) {
  // The hero may finish it while the player thinks. From then on forgetting it costs crystals.
  const auto decide = [&window, hero, courseID, forget] {
    const CourseRecord course = lookUp(hero->getCoursesInfo(), courseID);
    if (isLearned(course)) return askToForget(window, course, false, forget);
    forget();
  };
  window.confirm(tr("COURSE_TEXT_15"), [&window, hero, decide] {
    model<Course>().getCourseInfo({{"partner_id", hero->getHeroID()}}, window.ifOk(decide));
  });
}

void openRecommendedCourses(BaseWindow& window, const Ref<Hero>& hero) {
  model<Course>().getCoursesRecommend(
      {{"table_id", hero->getFirstTableID()}}, window.ifOk([&window, hero](const Value& reply) {
        window.openWindow("course_recommend", {{"hero", hero}, {"data", reply["recommend_list"]}});
      }));
}

}  // namespace vyn
