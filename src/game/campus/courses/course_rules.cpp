#include "game/campus/courses/course_rules.h"

namespace vyn {

std::map<int, CourseRecord> coursesFrom(const Value& courses) {
  std::map<int, CourseRecord> read;
  for (const auto& [id, course] : courses.fields()) read[Value(id).toInt()] = courseFrom(course);
  return read;
}

Value coursesAsValue(const std::map<int, CourseRecord>& courses) {
  Value written = Value::record();
  for (const auto& [id, course] : courses) written.set(std::to_string(id), courseAsValue(course));
  return written;
}

CourseRecord courseFrom(const Value& course) {
  return {.progress = course["progress"].toInt(),
          .quality = course["quality"].toInt(),
          .add_skill = course["add_skill"].toInt(),
          .exp = course["exp"].toInt()};
}

Value courseAsValue(const CourseRecord& course) {
  return {{"progress", course.progress},
          {"quality", course.quality},
          {"add_skill", course.add_skill},
          {"exp", course.exp}};
}

}  // namespace vyn
