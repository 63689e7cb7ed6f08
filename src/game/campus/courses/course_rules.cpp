#include "game/campus/courses/course_rules.h"

#include "base/tables/item.h"

namespace vyn {

std::vector<Reward> refundedBooks(const CourseRecord& course) {
  const ObjectBookColorTable& colors = *tables::objectBookColor;
  std::map<int, int64_t> books;
  for (const Reward& book :
       rewardsOf(colors.bookReturn(course.quality), colors.bookNumb(course.quality))) {
    books[book.id] += book.count;
  }
  const int64_t beyond = std::max(course.exp - colors.totalProficiency(course.quality), 0);
  int64_t left = (beyond * 4 + 4) / 5;
  std::vector<int> kinds = tables::misc->objectBoxBooks;
  std::ranges::sort(kinds, std::greater(),
                    [](int book) { return tables::item->proficiency(book); });
  for (int book : kinds) {
    const int64_t each = std::max(tables::item->proficiency(book), 1);
    const bool isSmallest = book == kinds.back();
    const int64_t count = isSmallest ? (left + each - 1) / each : left / each;
    if (count > 0) books[book] += count;
    left -= count * each;
  }
  std::vector<Reward> back;
  for (const auto& [book, count] : books) back.push_back({book, count});
  return back;
}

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
