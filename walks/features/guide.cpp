#include "game/guide/guide_window.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "walks/beginner.h"
#include "walks/walk.h"

namespace vyn {
namespace {

void pointAtStep(Playthrough&, Words words) { showGuideWnd(*findPlace(words[0])); }
const Registered<WalkStep> pointAt{{"point_at", pointAtStep, 1}};

// "follow_guide 935" plays as a beginner until the guide shows that step, or is past it.
void followGuideStep(Playthrough& game, Words words) {
  const int step = std::stoi(words[0]);
  Beginner(game).playUntil([step] {
    const int now = StoryData::get().getGuideID();
    return now >= step && (Beginner::isGuided() || now >= GuideStoryType::GUIDE_END);
  });
}
const Registered<WalkStep> followGuide{{"follow_guide", followGuideStep, 1}};

}  // namespace
}  // namespace vyn
