#include "game/home/first_guide/first_guide.h"

#include <map>

#include "base/windows/features.h"
#include "engine/core/singleton.h"
#include "game/guide/guided_heroes.h"
#include "game/home/home_button.h"
#include "game/state/progress/story_data.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"

namespace vyn {
namespace {
using Step = GuideStoryType;

template <int stage>
bool hasWon() {
  return StoryData::get().getStageID() >= stage;
}

const Lesson lessons[] = {
    {Step::GUIDE_SUMMON_START, Step::GUIDE_CAMPAIGN_START, "summon"},
    {Step::GUIDE_CAMPAIGN_START, Step::GUIDE_EQUIP_START, "campaign", 0, hasWon<101001>},
    {Step::GUIDE_EQUIP_START, Step::GUIDE_EQUIP_FIVE, "heroes"},
    {Step::GUIDE_FIGHT_2_START, Step::GUIDE_FIGHT_2_END, "campaign", Step::GUIDE_FIGHT_2_ONE,
     hasWon<101002>},
    {Step::GUIDE_FIGHT_3_START, Step::GUIDE_MISSION_START, "campaign", 0, hasWon<101003>},
    {Step::GUIDE_MISSION_START, Step::GUIDE_MISSION_THREE, "campaign"},
    {Step::GUIDE_STONE_START, Step::GUIDE_LEVUP_START, "heroes", Step::GUIDE_STONE_ONE,
     [] { return !canSummonPieceHero(); }},
    {Step::GUIDE_LEVUP_START, Step::GUIDE_LEVUP_FOUR, "heroes", Step::GUIDE_LEVUP_ONE},
    {Step::ACTIVITY_THREE, Step::ACTIVITY_END, "activities", Step::ACTIVITY_FOUR},
    {Step::GUIDE_FIGHT_4_START, Step::GUIDE_EQUIP_JINJIE_START, "campaign", Step::GUIDE_FIGHT_4_ONE,
     hasWon<101004>},
    {Step::GUIDE_EQUIP_JINJIE_TWO, Step::GUIDE_EQUIP_JINJIE_SIX, "heroes",
     Step::GUIDE_EQUIP_JINJIE_THREE},
    {Step::GUIDE_FIGHT_5_START, Step::GUIDE_FIGHT_5_END, "campaign"},
    {Step::GUIDE_FIGHT_5_END, Step::GUIDE_SKILL_START, "", 0,
     [] { return isFuncOpen(FunctionID::ID_SKILL_UP); }},
    {Step::GUIDE_SKILL_START, Step::GUIDE_SKILL_END, "heroes"},
    {Step::GUIDE_FIGHT_6_ONE, Step::GUIDE_FIGHT_6_END, "campaign"}};

struct LessonTries : Object {
  std::map<int, int> begun;  // by the lesson's first step
};

bool isDue(const Lesson& lesson, int step) {
  constexpr int maxTries = 3;
  if (step >= lesson.end || (lesson.isDone && lesson.isDone())) return false;
  if (lesson.button.empty()) return true;
  const HomeButton* button = HomeButton::withId(lesson.button);
  return button && button->exists() && button->isOpen() &&
         ++singleton<LessonTries>().begun[lesson.start] <= maxTries;
}

}  // namespace

const Lesson* lessonAt(int step) {
  const Lesson* found = std::ranges::find(lessons, step, &Lesson::start);
  return found == std::end(lessons) ? nullptr : found;
}

void resumeLessons() {
  StoryData& story = StoryData::get();
  const int step = story.getGuideID();
  if (step <= Step::GUIDE_START || step >= Step::GUIDE_END) return;
  const Lesson* due =
      std::ranges::find_if(lessons, [step](const Lesson& lesson) { return isDue(lesson, step); });
  const int resumed = due == std::end(lessons) ? Step::GUIDE_END : due->start;
  if (resumed == step) return;
  story.setGuideID(resumed, true);
  story.persist();
}

}  // namespace vyn
