#include "game/guide/spotlight.h"

#include <algorithm>
#include <numbers>

#include "base/windows/base_scene.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

constexpr Color night{22, 16, 44, 140}, gold{255, 214, 130, 255};
constexpr float gap = 8;    // between the place and the edge of the light
constexpr float dusk = 16;  // how softly the dark begins
constexpr float beyondScreen = 3000;
constexpr double openingSeconds = 0.35, rippleSeconds = 1.8;
constexpr float handLength = 130;

Color fainter(Color color, float share) {
  color.a = static_cast<uint8_t>(static_cast<float>(color.a) * share);
  return color;
}

Rect grown(const Rect& area, float by) {
  return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by};
}

std::vector<Point> roundedCorners(const Rect& area, float radius) {
  constexpr int steps = 12;  // of each corner
  constexpr float quarter = std::numbers::pi_v<float> / 2;
  // A bit of each side stays: corners that fall together have no direction.
  radius = std::min({radius, area.width / 2 - 0.5f, area.height / 2 - 0.5f});
  const Rect middles = grown(area, -radius);
  const Point corners[] = {{middles.right(), middles.top()},
                           {middles.x, middles.top()},
                           {middles.x, middles.y},
                           {middles.right(), middles.y}};
  std::vector<Point> points;
  for (int i = 0; i < 4; ++i) {
    for (int step = 0; step <= steps; ++step) {
      const float angle = (static_cast<float>(i) + static_cast<float>(step) / steps) * quarter;
      points.push_back(corners[i] + Point{std::cos(angle), std::sin(angle)} * radius);
    }
  }
  return points;
}

}  // namespace

Spotlight::Spotlight(Style style) : style_(style) {
  addChild(light_);
  if (!style.picture.empty()) addChild(frame_ = make<Sprite>(style.picture));
  if (style.hand != Side::None || style.tapsAt) {
    Sprite& picture = hand_->add(make<Sprite>("images/guide/hand.png"));
    picture.setAnchor(0.43f, 1);  // the tip of its finger
    picture.run(forever(sequence(ease(Ease::SineOut, moveBy(0.5, {0, -20})),
                                 ease(Ease::SineIn, moveBy(0.5, {0, 20})))));
    addChild(hand_);
  }
  paint();
  eachFrame([this](double elapsed) {
    seconds_ += elapsed;
    paint();
  });
}

void Spotlight::lightUp(const Rect& place) {
  if (place == place_) return;
  place_ = place;
  placeHand();
  placeFrame();
  paint();
}

void Spotlight::placeFrame() {
  if (!frame_) return;
  frame_->setContentSize({place_.width, place_.height});
  frame_->setPosition(place_.middle());
  frame_->stopActions();
  frame_->run(forever(sequence(scaleTo(1, 1 + 50 / place_.width, 1 + 50 / place_.height),
                               ease(Ease::SineIn, scaleTo(0.8, 1)))));
}

// The light closes in on its place; then ripples run outwards from there.
void Spotlight::paint() {
  const float opened =
      eased(Ease::CubicOut, static_cast<float>(std::min(seconds_ / openingSeconds, 1.0)));
  const Rect lit = grown(place_, gap + 260 * (1 - opened));
  const std::vector<Point> edge = roundedCorners(lit, style_.isRound ? beyondScreen : 16);
  const Color dark = fainter(night, style_.wasDark ? 1 : opened);
  light_->removeAll();
  if (place_.empty()) {
    constexpr float end = beyondScreen;
    const std::vector<Point> all{{end, end}, {-end, end}, {-end, -end}, {end, -end}};
    if (style_.darkens) light_->addPolygon(all, dark);
    return;
  }
  if (style_.darkens) {
    light_->addGlow(edge, {0, fainter(night, 0)}, {dusk, dark});
    light_->addGlow(edge, {dusk, dark}, {beyondScreen, dark});
  }
  if (frame_ || style_.tapsAt || !style_.hasEdge) return;

  const bool hasOwnPulse = style_.pulse.seconds > 0;
  const double period = hasOwnPulse ? 2.0 * style_.pulse.seconds : rippleSeconds;
  const float ripple = static_cast<float>(std::fmod(seconds_, period) / period);
  const float farthest = hasOwnPulse ? (style_.pulse.scale - 1) * place_.height / 2 : 25;
  const float reach = farthest * eased(Ease::QuadOut, ripple);
  const Color faint = fainter(gold, (1 - ripple) * opened * 0.8f);
  light_->addGlow(edge, {reach - 5, fainter(gold, 0)}, {reach, faint});
  light_->addGlow(edge, {reach, faint}, {reach + 3, fainter(gold, 0)});
  light_->addOutline(edge, 3.5f, fainter(gold, opened));
}

void Spotlight::placeHand() {
  taken_ = grown(place_, gap);
  if (style_.tapsAt) {
    hand_->setPosition(place_.middle() + *style_.tapsAt);
    hand_->setRotation(-30);
    return;
  }
  if (style_.hand == Side::None) return;
  Point way = directionTo(style_.hand);
  auto at = [&](float distance) {
    return place_.middle() +
           Point{way.x * (place_.width / 2 + distance), way.y * (place_.height / 2 + distance)};
  };
  const Size stage = stageSize();
  auto fits = [&] {
    constexpr float halfHand = 40;
    return grown({0, 0, stage.width, stage.height}, -halfHand).contains(at(handLength - halfHand));
  };
  for (Point other : {way * -1, directionTo(Side::Below), directionTo(Side::Above), way}) {
    if (!fits()) way = other;
  }
  hand_->setPosition(at(gap + 4) + Point{0, way.x == 0 ? style_.handRise : 0});
  hand_->setRotation(rotationFor(way));
  const Point middle = at(handLength / 2);
  taken_ = taken_.with(grown({middle.x, middle.y, 1, 1}, handLength / 2));
}

}  // namespace vyn
