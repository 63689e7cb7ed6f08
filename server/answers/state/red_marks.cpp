#include "server/red_marks.h"

#include "names/mid.h"

namespace server {
namespace {

void addMarks(Value& entries, int function, const std::vector<int>& marks) {
  entries.set(std::to_string(function), {{"function_id", function}, {"redmark_list", marks}});
}

Value changedMarks(const Value& known, const Value& player) {
  Value entries;
  for (const RedMarks& part : Registered<RedMarks>::all()) {
    const std::vector<int> marks = part.of(player);
    if (marks != part.of(known)) addMarks(entries, part.function, marks);
  }
  return entries;
}
const SyncedField redMarks{"redmarks_", changedMarks};

}  // namespace

ANSWER(vyn::mid::RED_POINT) {
  Value entries = Value::record();
  for (const RedMarks& part : Registered<RedMarks>::all()) {
    addMarks(entries, part.function, part.of(player));
  }
  return entries;
}

}  // namespace server
