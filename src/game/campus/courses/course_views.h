#pragma once

#include "game/campus/courses/course.h"
#include "game/ui/window.h"

// What the school's windows show and do alike.
namespace vyn {

// Replaces what the container holds.
void showCourseIcon(Node& container, int courseID, int quality = 1, bool gray = false);
// Shows a cell's node "select", which pulses, or hides it.
void showCourseChosen(LayoutHost& cell, bool isChosen);
// Fills "progress_bar" and "progress_txt".
void showCourseProgress(LayoutHost& host, int64_t gained, int64_t step);

// The param `hero`. Throws without one, which keeps the window from opening.
Ref<Hero> heroParam(const Value& params);
// Whether the bag holds the form. If not, a short text says which is missing.
bool requireApplicationForm(int form);
// Asks whether to forget a learned course, and shows what of its books comes back.
void askToForget(BaseWindow& window, const CourseRecord& course, bool checksFundsFirst,
                 std::function<void()> forget);
// Asks whether to give up a course that the hero hasn't finished.
void askToGiveUp(BaseWindow& window, const Ref<Hero>& hero, int courseID,
                 const std::function<void()>& forget);
// What others have chosen for such a hero.
void openRecommendedCourses(BaseWindow& window, const Ref<Hero>& hero);

}  // namespace vyn
