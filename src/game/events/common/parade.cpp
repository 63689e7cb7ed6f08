#include "game/events/common/parade.h"

#include "base/vyn.h"
#include "base/widgets/taps.h"
#include "engine/core/random.h"
#include "engine/scene/action.h"

namespace vyn {

Parade::Parade(Size size, Setup setup) : setup_(std::move(setup)) {
  setContentSize(size);
  // Some are on their way already.
  for (int lane = 0; lane < setup_.lanes; ++lane) send(lane, dice().real() * 0.6);
}

void Parade::send(int lane, double passed) {
  const Next next = setup_.next();
  const bool goesRight = dice().real() < 0.5;
  const float outside = setup_.reach.width / 2, width = contentSize().width;
  const float laneHeight = contentSize().height / static_cast<float>(setup_.lanes);
  const float y = (static_cast<float>(lane) + 0.5f) * laneHeight;

  Passer& passer = add(make<Passer>(), setup_.lanes - lane);
  passer.id = next.id;
  passer.way_ = goesRight ? 1 : -1;
  passer.gone_ = [this, lane] { send(lane, 0); };
  passer.setName("passer_" + std::to_string(lane + 1));
  passer.setContentSize(setup_.reach);
  passer.setAnchor(0.5f, 0.5f);
  const Point begin{goesRight ? -outside : width + outside, y};
  const Point end{goesRight ? width + outside : -outside, y};
  passer.setPosition(begin + (end - begin) * static_cast<float>(passed));
  next.figure->setPosition(setup_.reach.width / 2, setup_.reach.height / 2);
  next.figure->setScaleX(passer.way_ * next.figure->scaleX());
  passer.addChild(next.figure);
  nodeEventSample(passer,
                  [this, &passer] {
                    if (!passer.isLeaving_) setup_.tapped(passer);
                  },
                  {.force = true});
  passer.run(sequence(moveTo(next.seconds * (1 - passed), end),
                      call([gone = passer.gone_] { gone(); }), removeSelf()));
}

void Parade::say(const std::string& word, Point place) {
  Label& label = add(make<Label>(word), 100);
  label.setStyle("banner");
  label.setPosition(place);
  label.run(sequence(moveBy(0.6, {0, 50}), fadeOut(0.2), removeSelf()));
}

void Parade::Passer::turnAway() {
  if (std::exchange(isLeaving_, true)) return;
  constexpr float farOff = 1400;
  stopActions();
  run(sequence(ease(Ease::QuadIn, moveBy(0.9, {way_ * farOff, 0})),
               call([gone = gone_] { gone(); }), removeSelf()));
}

void Parade::Passer::vanish(double seconds) {
  if (std::exchange(isLeaving_, true)) return;
  stopActions();
  run(sequence(ease(Ease::BackIn, scaleTo(seconds, 0)), call([gone = gone_] { gone(); }),
               removeSelf()));
}

}  // namespace vyn
