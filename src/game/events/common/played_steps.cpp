#include "game/events/common/played_steps.h"

#include "base/tables/translation.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/touch.h"

namespace vyn {

int PlayedSteps::pass(double elapsed) {
  constexpr double nearly = 1e-6;
  const bool wasAway = std::exchange(sinceLast_, {}).wasAway();
  const double now = clock().seconds(), last = std::exchange(lastAsked_, now);
  // After a halt of its own the player has just let it go on.
  const bool wasPlayed = last >= 0 && now - last <= elapsed + nearly;
  if (!sign_ && wasPlayed && wasAway) waitForTouch();
  return sign_ ? 0 : FixedSteps::pass(elapsed);
}

// The touch is heard in front of all, and reaches the game, too.
void PlayedSteps::waitForTouch() {
  constexpr int inFront = 10'000;
  sign_ = make<Node>();
  sign_->touch().setHitTest([](Point) { return true; });
  sign_->touch().setSwallow(false);
  sign_->touch().listen([this](const Touch&) {
    if (sign_) std::exchange(sign_, nullptr)->removeFromParent();
  });
  sign_->setName("go_on");
  Label& text = sign_->add(make<Label>(tr("GAME_WAITS")));
  text.setStyle("banner");
  text.setAnchor(0.5f, 0.5f);
  text.run(forever(sequence(scaleTo(0.6, 1.08f), scaleTo(0.6, 1))));
  game_.addChild(sign_, inFront);
  const Size screen = director().visibleSize();
  text.setPosition(sign_->fromWorld({screen.width / 2, screen.height / 2}));
}

}  // namespace vyn
