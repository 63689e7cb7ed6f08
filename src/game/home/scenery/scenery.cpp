#include "game/home/scenery/scenery.h"

#include "engine/core/random.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

float between(double low, double high) {
  return static_cast<float>(low + dice().real() * (high - low));
}

// From edge to edge for ever, beginning where it stands.
void drift(Node& cloud, double seconds) {
  constexpr float left = -450, right = 1730;
  const Point start = cloud.position();
  cloud.run(
      sequence(moveTo(seconds * (right - start.x) / (right - left), {right, start.y}),
               forever(sequence(moveTo(0, {left, start.y}), moveTo(seconds, {right, start.y})))));
}

// Rises from behind the terrace and goes out high above, again and again.
void rise(Node& lantern) {
  const float size = between(0.35, 0.8), seconds = 14 / size;
  lantern.setScale(size);
  lantern.setPosition(between(60, 1220), 180);
  lantern.run(sequence(together(moveBy(seconds, {between(-90, 90), 460}),
                                sequence(fadeIn(2), delay(seconds - 5), fadeOut(3))),
                       delay(between(0, 4)), call([&lantern] { rise(lantern); })));
}

}  // namespace

Scenery::Scenery() {
  loadRes("windows/main_scene/scenery");
  drift(*node("cloud_1"), 260);
  drift(*node("cloud_2"), 340);
  drift(*node("cloud_3"), 200);
  for (int i = 0; i < 7; ++i) {
    Sprite& lantern = node("lantern_layer")->add(make<Sprite>("images/home/lantern.png"));
    lantern.setAnchor(0.5f, 0.5f);
    lantern.setOpacity(0);
    lantern.run(sequence(delay(i * 3.5), call([&lantern] { rise(lantern); })));
  }
}

void Scenery::setPicture(const std::string& path) {
  // The academy stays, like the other isles: two of the places are in it.
  for (const char* painted :
       {"sky_layer", "cloud_layer", "far_layer", "lantern_layer", "terrace"}) {
    node(painted)->setVisible(path.empty());
  }
  const Ref<Sprite> other = picture("other");
  other->setVisible(!path.empty());
  if (!path.empty()) other->setPicture(path);
}

void Scenery::look(float sideways) {
  constexpr float farthest = 60;
  wanted_ = std::clamp(sideways, -farthest, farthest);
  if (!turning_.running()) turning_ = eachFrame([this](double seconds) { turn(seconds); });
}

void Scenery::turn(double seconds) {
  constexpr double perSecond = 9;
  sideways_ += (wanted_ - sideways_) * static_cast<float>(1 - std::exp(-perSecond * seconds));
  if (std::abs(wanted_ - sideways_) < 0.1f) {
    sideways_ = wanted_;
    turning_.cancel();
  }
  for (const Ref<Node>& layer : background()->children()) {
    layer->setPosition(sideways_ * static_cast<float>(layer->tag()) / 100, 0);
  }
}

}  // namespace vyn
