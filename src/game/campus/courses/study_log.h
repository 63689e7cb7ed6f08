#pragma once

#include "game/campus/courses/course.h"

// The lines of the study room's log.
namespace vyn {

// A piece of a line. `value` is 0 for the template's own words, else the value's position from 1.
struct StudyLogRun {
  std::string text;
  size_t value = 0;
  friend bool operator==(const StudyLogRun&, const StudyLogRun&) = default;
};

// Each pair of braces takes the next value, whatever stands in it. The line ends early where a
// value is missing or a brace has no partner.
std::vector<StudyLogRun> studyLogRuns(std::string_view text,
                                      const std::vector<std::string>& values);

Ref<Node> makeStudyLogCell(const StudyLogRecord& record);

}  // namespace vyn
