#include "base/figures/floats.h"

#include "base/tables/atlas.h"
#include "base/tables/battle_config.h"
#include "engine/scene/label.h"

namespace vyn {

void playFloats(Node& over, const std::vector<Ref<Node>>& floats, const Action& flight,
                std::function<void()> done, int z) {
  if (floats.empty()) {
    if (done) done();
    return;
  }
  std::vector<Action> starts;
  for (const Ref<Node>& floating : floats) {
    Action end = removeSelf();
    if (floating == floats.back() && done) end = sequence(call(done), removeSelf());
    starts.push_back(call([&over, floating, life = sequence(show(), flight, end), z] {
      floating->setVisible(false);  // its flight begins with the next frame
      over.addChild(floating, z);
      floating->run(life);
    }));
    starts.push_back(delay(tables::battleConfig->floatAnimationInternal));
  }
  over.run(sequence(std::move(starts)));
}

Action riseAndFade() {
  const BattleConfigTable& times = *tables::battleConfig;
  const double all = times.floatAnimationDuration, before = times.floatFadeOutDelay;
  return together(moveBy(all, {0, static_cast<float>(times.floatAnimationDeltaY)}),
                  sequence(delay(before), fadeOut(all - before)));
}

Action popAndRise(float scale) {
  const BattleConfigTable& times = *tables::battleConfig;
  const double pop = times.battleFloatScaleDuration, rise = times.floatAnimationDuration;
  const Point way{0, static_cast<float>(times.floatAnimationDeltaY)};
  // It fades late, so that it can be read on most of its way.
  return sequence(scaleTo(0, 0), scaleTo(pop, 1.4f * scale), scaleTo(pop / 2, scale),
                  together(moveBy(rise, way), ease(Ease::CubicIn, fadeOut(rise))));
}

Ref<Node> floatingNumber(std::string_view text, std::string_view font, Point place) {
  Ref<Label> label = make<Label>(text);
  label->setFont(tables::bmfont->font(font));
  label->setAnchor(0.5f, 0.5f);
  label->setPosition(place);
  return label;
}

}  // namespace vyn
