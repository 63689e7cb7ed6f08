#pragma once

#include <cmath>

#include "base/tables/misc.h"
#include "game/campus/courses/course_tables.h"
#include "game/state/hero/hero.h"
#include "game/ui/rewards/reward.h"

// What client and server agree on about courses.
namespace vyn {

constexpr int fullCourseProgress = 100;
inline bool isLearned(const CourseRecord& course) { return course.progress >= fullCourseProgress; }

inline int applicationFormOf(int courseID) {
  return tables::objectClass->application(tables::objectBook->classType(courseID));
}

// The box of books that is free once a day.
inline bool isFirstBox(int box) { return box == tables::misc->objectBoxBook1; }

inline int64_t studyPeriod() { return static_cast<int64_t>(tables::misc->objectClassRoomTime); }

// Half the hourly price for each half hour that has begun. It may end in a half.
inline double studySpeedUpPrice(int64_t secondsLeft) {
  return tables::misc->objectClassRoomMoney * std::ceil(static_cast<double>(secondsLeft) / 1800) /
         2;
}

// The books returned when a learned course is forgotten: four fifths of what its colour took, and
// of what was read towards the next one.
std::vector<Reward> refundedBooks(const CourseRecord& course);

// As `partner_courses` carries them: a record whose fields are named by the courses' ids.
std::map<int, CourseRecord> coursesFrom(const Value& courses);
Value coursesAsValue(const std::map<int, CourseRecord>& courses);
CourseRecord courseFrom(const Value& course);
Value courseAsValue(const CourseRecord& course);

}  // namespace vyn
