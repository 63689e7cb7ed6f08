#include "base/models/events.h"
#include "base/windows/base_window.h"
#include "engine/core/random.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"
#include "game/home/main_scene.h"
#include "names/event.h"

namespace vyn {
namespace {

// Sparks fly from where the picture was tapped.
void sparkle(Node& parent, Point at) {
  constexpr int sparks = 6;
  for (int i = 0; i < sparks; ++i) {
    const double angle = (i + dice().real()) * 2 * M_PI / sparks;
    const Point way =
        Point{static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))} * 34;
    Sprite& spark = parent.add(make<Sprite>("images/home/spark.png"));
    spark.setAnchor(0.5f, 0.5f);
    spark.setPosition(at);
    spark.run(sequence(
        together(ease(Ease::QuadOut, moveBy(0.45, way)), scaleTo(0.45, 0.2f), fadeOut(0.45)),
        removeSelf()));
  }
}

}  // namespace

// The window "main_scene_touch": handles touches on the picture. A finger that is drawn over it
// turns the view.
class MainSceneTouchWindow : public BaseWindow {
  void willOpen(const Value&) override {
    touch().listen([this](Touch& touch) { hear(touch); });
    listen(event::TOUCH_VISIBLE, *this,
           [this](const Event& event) { setVisible(static_cast<bool>(event["show"])); });
  }

  void hear(const Touch& touch) {
    if (touch.phase == Touch::Phase::Began) sparkle(*this, fromWorld(touch.point));
    const Ref<MainScene> home = director().runningScene().as<MainScene>();
    if (!home) return;
    if (touch.phase == Touch::Phase::Moved) {
      home->scenery().look((touch.point.x - touch.start.x) / 3);
    } else if (touch.phase != Touch::Phase::Began) {
      home->scenery().look(0);
    }
  }
};
WINDOW(MainSceneTouchWindow)

}  // namespace vyn
