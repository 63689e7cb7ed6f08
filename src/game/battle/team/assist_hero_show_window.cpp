#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "game/state/hero/hero.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "assist_hero_show" presents the guest of a first fight (`table_id`): its card turns
// over and flies to `pos` {x, y} on the screen. `callback` is called as it nears that place.
class AssistHeroShowWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    params_ = params;
    displaySpriteOnContainer(getHeroCard(*Hero::uncollected(params["table_id"].toInt())),
                             *node("hero_card"));
    playEffect("assist_hero/zhuzhan01", *node("top_effect"));
    node("card_bg")->run(
        sequence(scaleTo(0.15, 0, 1), on(node("hero_card"), sequence(show(), scaleTo(0.15, 1, 1))),
                 call([this] {
                   playEffect("summon_hero/common_effect_summon12_02", *node("summon_effect"),
                              [this] { showHideEffect(); });
                 })));
  }

  // Without the effect the show goes on at once.
  static void playEffect(const std::string& name, Node& place, std::function<void()> done = {}) {
    if (const Ref<SpineEffect> effect = createEffect("skeletons/ui_effect/" + name)) {
      place.add(effect).play(done);
    } else if (done) {
      done();
    }
  }

  void showHideEffect() {
    node("hero_card")->setVisible(false);
    Node& light = *node("fly_effect");
    playEffect("assist_hero/zhuzhan02", light);
    const Point target{static_cast<float>(params_["pos"]["x"].number()),
                       static_cast<float>(params_["pos"]["y"].number())};
    light.run(sequence(together(moveTo(1.2, light.parent()->fromWorld(target)),
                                sequence(delay(0.7), call([this] { params_["callback"](); }))),
                       delay(0.2), call([this] { close(); })));
  }

  Value params_;
};
WINDOW(AssistHeroShowWindow)

}  // namespace
}  // namespace vyn
