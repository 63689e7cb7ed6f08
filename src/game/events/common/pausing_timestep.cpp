#include "game/events/common/pausing_timestep.h"

#include "base/tables/translation.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/touch.h"

namespace vyn {

int PausingTimestep::advance(double elapsed) {
  if (!sign_ && sinceLast_ && sinceLast_->wasAway()) waitForTouch();
  sinceLast_.emplace();
  return sign_ ? 0 : FixedTimestep::advance(elapsed);
}

void PausingTimestep::skipFrame() {
  sinceLast_.reset();
  stopWaiting();
}

// The touch is caught in front of everything, and still reaches the game.
void PausingTimestep::waitForTouch() {
  constexpr int inFront = 10'000;
  sign_ = make<Node>();
  sign_->touch().setHitTest([](Point) { return true; });
  sign_->touch().setSwallow(false);
  sign_->touch().listen([this](const Touch&) { stopWaiting(); });
  sign_->setName("waits_for_touch");
  Label& text = sign_->add(make<Label>(tr("TAP_TO_GO_ON")));
  text.setStyle("banner");
  text.setAnchor(0.5f, 0.5f);
  text.run(forever(sequence(scaleTo(0.6, 1.08f), scaleTo(0.6, 1))));
  game_.addChild(sign_, inFront);
  const Size screen = director().visibleSize();
  text.setPosition(sign_->fromWorld({screen.width / 2, screen.height / 2}));
}

void PausingTimestep::stopWaiting() {
  if (sign_) std::exchange(sign_, nullptr)->removeFromParent();
}

}  // namespace vyn
