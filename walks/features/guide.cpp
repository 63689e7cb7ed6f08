#include "game/guide/guide_window.h"
#include "walks/walk.h"

namespace vyn {
namespace {

void pointAtStep(Playthrough&, Words words) { showGuideWnd(*findPlace(words[0])); }
const Registered<WalkStep> pointAt{{"point_at", pointAtStep, 1}};

}  // namespace
}  // namespace vyn
