#pragma once

#include "game/campus/courses/course.h"

// The lines of the study room's log.
namespace vyn {

Ref<Node> makeStudyLogCell(const StudyLogRecord& record);

}  // namespace vyn
