#include "game/campus/courses/study_log.h"

#include "base/text/brace_runs.h"
#include "base/text/colors.h"
#include "game/ui/window.h"
#include "names/StudyRoomLogType.h"

namespace vyn {

static std::vector<std::string> valuesOfLogLine(const StudyLogRecord& record) {
  const Ref<Hero> hero = selfPlayer().getHero(record.partner_id);
  std::vector<std::string> values{hero ? hero->getName() : ""};
  switch (record.log_id) {
    case StudyRoomLogType::StartStudying:
    case StudyRoomLogType::EndStudying:
    case StudyRoomLogType::HandleCourse:
    case StudyRoomLogType::CancelStudying:
      values.push_back(tr("COURSE_NAME_FORMAT", tables::objectBook->name(record.course_id)));
  }
  if (record.log_id == StudyRoomLogType::EndStudying)
    values.push_back(format("%d%%", record.param));
  return values;
}

Ref<Node> makeStudyLogCell(const StudyLogRecord& record) {
  constexpr float lineHeight = 30, margin = 16;
  const Color colors[] = {{241, 186, 67, 255}, {254, 255, 224, 255}, color::GREEN, color::RED};
  const Ref<BaseNode> cell = make<BaseNode>();
  cell->loadRes("windows/course/studyroom/log_item");
  cell->setTexts({{"time", date("%H:%M", record.time)}});

  const std::vector<BraceRun> runs =
      braceRuns(tables::objectLog->text(record.log_id), valuesOfLogLine(record));
  std::string whole;
  for (const BraceRun& run : runs) whole += run.text;
  Label& line = *cell->label("line");
  line.setLineHeight(lineHeight);
  cell->label("time")->setLineHeight(lineHeight);
  line.setText(whole);
  for (size_t first = 0; const BraceRun& run : runs) {
    const auto length = static_cast<size_t>(utf8len(run.text));
    line.setLetterColor(first, length, colors[run.value]);
    first += length;
  }

  const float height = std::max(line.contentSize().height, lineHeight) + margin;
  cell->setContentSize({cell->contentSize().width, height});
  cell->node("top")->setPosition(0, height - margin / 2);
  return cell;
}

}  // namespace vyn
