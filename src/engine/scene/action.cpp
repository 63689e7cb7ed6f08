#include "engine/scene/action.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/fence.h"
#include "engine/scene/sprite.h"

namespace engine {

// What a node's actions share: the list of them, and what those that pull at one property need to
// know of each other.
struct Actor {
  enum Pull { Place, Scale, Turn, Skew, Opacity, Tint, Pulls };
  struct Running {
    Action::Run run;
    int tag;
    bool stopped = false;
  };

  Timer timer;
  std::vector<std::shared_ptr<Running>> actions;
  int latest[Pulls] = {};  // the number of the last absolute action that pulled
  Point shifted;           // how far relative moves have brought the node altogether

  static Actor& of(Node& node) {
    if (!node.actor_) node.actor_ = std::make_shared<Actor>();
    return *node.actor_;
  }

  void step(Node& node, double seconds) {
    if (!node.isRunning() || node.isPaused()) return;
    size_t present = actions.size();  // what starts meanwhile waits for the next frame
    for (size_t i = 0; i < present && i < actions.size(); ++i) {
      std::shared_ptr<Running> action = actions[i];
      if (action->stopped) continue;
      bool ended = true;
      fenced("an action", [&] {
        ended = action->run({node, action->stopped}, seconds).has_value();
      });
      action->stopped |= ended;
    }
    std::erase_if(actions, [](const auto& action) { return action->stopped; });
    if (actions.empty()) timer.cancel();
  }
};

void Node::run(Action action, int tag) {
  Actor& actor = Actor::of(*this);
  if (!actor.timer.running()) {
    stopActions();
    actor.timer = eachFrame([this](double seconds) { actor_->step(*this, seconds); });
  }
  actor.actions.push_back(std::make_shared<Actor::Running>(Actor::Running{action.begin(), tag}));
}

void Node::stopActions() {
  if (!actor_) return;
  for (const auto& action : actor_->actions) action->stopped = true;
}

void Node::stopActions(int tag) {
  if (!actor_) return;
  for (const auto& action : actor_->actions) action->stopped |= action->tag == tag;
}

bool Node::isActing() const {
  return actor_ &&
         std::ranges::any_of(actor_->actions, [](const auto& action) { return !action->stopped; });
}

namespace {

constexpr float pi = 3.14159265358979f;

// A stretch of time that frames fill up.
struct Span {
  double seconds;
  double passed = 0;

  std::optional<double> pass(double more) {
    passed += more;
    // Sums of frames fall a hair short of the span they make up.
    if (passed < seconds - 1e-9) return std::nullopt;
    return std::max(0.0, passed - seconds);
  }
};

float bounceOut(float t) {
  constexpr float steepness = 7.5625f, width = 2.75f;
  // One arc for each bounce: where it ends, where its middle lies, and the value there.
  for (auto [end, middle, floor] :
       {std::tuple{1.f, 0.f, 0.f}, {2.f, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}}) {
    if (t < end / width) return steepness * (t - middle / width) * (t - middle / width) + floor;
  }
  return steepness * (t - 2.625f / width) * (t - 2.625f / width) + 0.984375f;
}

// The gentle start of each family. The end is the same thing backwards.
float easedIn(Ease family, float t) {
  switch (family) {
    case Ease::SineIn:
      return 1 - std::cos(t * pi / 2);
    case Ease::QuadIn:
      return t * t;
    case Ease::CubicIn:
      return t * t * t;
    case Ease::ExpoIn:
      return t == 0 ? 0 : std::pow(2.f, 10 * (t - 1));
    case Ease::BackIn:
      return t * t * (2.70158f * t - 1.70158f);
    case Ease::ElasticIn:
      return t == 0 || t == 1
                 ? t
                 : -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
    case Ease::BounceIn:
      return 1 - bounceOut(1 - t);
    default:
      return t;
  }
}

template <class T>
T between(T from, T to, float progress) {
  return from * (1 - progress) + to * progress;
}

uint8_t toByte(float number) {
  return static_cast<uint8_t>(std::lround(std::clamp(number, 0.f, 255.f)));
}

// A change to a given value, which ends when a later one pulls at the same property.
template <class Apply>
Tween::Change pulling(Node& node, Actor::Pull pull, Apply apply) {
  Actor& actor = Actor::of(node);
  return [&actor, pull, turn = ++actor.latest[pull], apply](float progress) {
    if (actor.latest[pull] == turn) apply(progress);
  };
}

// A way over the plane; `at` returns the place, or the distance from the start, for a progress.
using Way = std::function<Point(float progress)>;

Tween::Change moveAlong(Node& node, Way at) {
  Actor& actor = Actor::of(node);
  return pulling(node, Actor::Place, [&node, &actor, at, before = actor.shifted](float progress) {
    node.setPosition(at(progress) + (actor.shifted - before));
  });
}

Tween::Change shiftAlong(Node& node, Way at) {
  Actor& actor = Actor::of(node);
  Point start = node.position();
  return [&node, &actor, at, start, last = start](float progress) mutable {
    Point now = node.position();
    start = start + (now - last);  // others have moved it too
    last = start + at(progress);
    actor.shifted = actor.shifted + (last - now);
    node.setPosition(last);
  };
}

Way line(Point from, Point to) {
  return [=](float t) { return between(from, to, t); };
}

Way bezier(Point from, Point control1, Point control2, Point to) {
  return [=](float t) {
    float u = 1 - t;
    return from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) +
           to * (t * t * t);
  };
}

Way spline(std::vector<Point> points, float tension) {
  if (points.empty()) throw Error("a spline needs at least one point");
  return [points = std::move(points), slack = (1 - tension) / 2](float t) {
    int last = static_cast<int>(points.size()) - 1;
    auto point = [&](int i) { return points[static_cast<size_t>(std::clamp(i, 0, last))]; };
    float along = t * static_cast<float>(last);
    int i = std::min(static_cast<int>(along), std::max(last - 1, 0));
    t = along - static_cast<float>(i);
    Point leaving = (point(i + 1) - point(i - 1)) * slack;
    Point arriving = (point(i + 2) - point(i)) * slack;
    float t2 = t * t, t3 = t2 * t;
    return point(i) * (2 * t3 - 3 * t2 + 1) + leaving * (t3 - 2 * t2 + t) +
           point(i + 1) * (3 * t2 - 2 * t3) + arriving * (t3 - t2);
  };
}

Tween::Change scaleBetween(Node& node, Point from, Point to) {
  return pulling(node, Actor::Scale, [&node, from, to](float progress) {
    Point scale = between(from, to, progress);
    node.setScale(scale.x, scale.y);
  });
}

Tween::Change turnBetween(Node& node, float from, float to) {
  return pulling(node, Actor::Turn,
                 [=, &node](float progress) { node.setRotation(between(from, to, progress)); });
}

Tween::Change skewBetween(Node& node, Point from, Point to) {
  return pulling(node, Actor::Skew,
                 [=, &node](float progress) { node.setSkew(between(from, to, progress)); });
}

Tween::Change tintAlong(Node& node, float red, float green, float blue) {
  Color from = node.color();
  return pulling(node, Actor::Tint, [=, &node](float progress) {
    node.setColor({toByte(from.r + red * progress), toByte(from.g + green * progress),
                   toByte(from.b + blue * progress)});
  });
}

Action atOnce(std::function<void(Node&)> callback) {
  return Action([callback = std::move(callback)] {
    return [callback](const Action::Stage& stage, double seconds) -> std::optional<double> {
      // Fenced by itself, so that an error doesn't cost the rest of the sequence.
      fenced("an action's callback", [&] { callback(stage.node); });
      return seconds;
    };
  });
}

// Runs an action again and again; 0 times means for ever.
Action repeated(int times, Action action) {
  return Action([times, action] {
    return [times, action, run = Action::Run(), done = 0](
               const Action::Stage& stage, double seconds) mutable -> std::optional<double> {
      while (true) {
        bool fresh = !run;
        if (fresh) run = action.begin();
        std::optional<double> left = run(stage, seconds);
        if (!left || stage.stopped) return std::nullopt;
        run = nullptr;
        // An endless repeat of an action that takes no time would hang: once a frame is enough.
        bool idle = fresh && *left == seconds;
        seconds = *left;
        if (times > 0 && ++done == times) return seconds;
        if (times == 0 && idle) return std::nullopt;
      }
    };
  });
}

}  // namespace

float eased(Ease ease, float progress) {
  if (ease == Ease::Linear) return progress;
  int kind = static_cast<int>(ease) - 1;
  auto family = static_cast<Ease>(kind / 3 * 3 + 1);
  switch (kind % 3) {
    case 0:
      return easedIn(family, progress);
    case 1:
      return 1 - easedIn(family, 1 - progress);
    default:
      return progress < 0.5f ? easedIn(family, 2 * progress) / 2
                             : 1 - easedIn(family, 2 - 2 * progress) / 2;
  }
}

Tween::operator Action() const {
  return Action([tween = std::make_shared<const Tween>(*this)] {
    return [tween, change = Change(), span = Span{tween->seconds}](
               const Action::Stage& stage, double seconds) mutable -> std::optional<double> {
      if (!change) change = tween->begin(stage.node);
      std::optional<double> left = span.pass(seconds);
      change(left ? 1 : eased(tween->ease, static_cast<float>(span.passed / span.seconds)));
      return left;
    };
  });
}

Tween ease(Ease ease, Tween tween) {
  tween.ease = ease;
  return tween;
}

Tween moveTo(double seconds, Point target) {
  return {seconds, [=](Node& node) { return moveAlong(node, line(node.position(), target)); }};
}

Tween moveBy(double seconds, Point distance) {
  return {seconds, [=](Node& node) { return shiftAlong(node, line({}, distance)); }};
}

Tween bezierTo(double seconds, Point control1, Point control2, Point target) {
  return {seconds, [=](Node& node) {
            return moveAlong(node, bezier(node.position(), control1, control2, target));
          }};
}

Tween bezierBy(double seconds, Point control1, Point control2, Point distance) {
  return {seconds,
          [=](Node& node) { return shiftAlong(node, bezier({}, control1, control2, distance)); }};
}

Tween splineTo(double seconds, std::vector<Point> points, float tension) {
  return {seconds,
          [way = spline(std::move(points), tension)](Node& node) { return moveAlong(node, way); }};
}

Tween splineBy(double seconds, std::vector<Point> points, float tension) {
  return {seconds,
          [way = spline(std::move(points), tension)](Node& node) { return shiftAlong(node, way); }};
}

Tween shake(double seconds, float strength) {
  return {seconds, [=](Node& node) {
            return shiftAlong(node, [=](float progress) -> Point {
              float time = progress * static_cast<float>(seconds);
              float reach = 10 * strength * (1 - progress);
              // Two beats that never meet look like chance, and are the same in every replay.
              return {reach * std::sin(time * 97), reach * std::cos(time * 71)};
            });
          }};
}

Tween scaleTo(double seconds, float x, float y) {
  return {seconds, [=](Node& node) {
            return scaleBetween(node, {node.scaleX(), node.scaleY()}, {x, y});
          }};
}

Tween scaleTo(double seconds, float scale) { return scaleTo(seconds, scale, scale); }

Tween scaleBy(double seconds, float factor) {
  return {seconds, [=](Node& node) {
            Point from{node.scaleX(), node.scaleY()};
            return scaleBetween(node, from, from * factor);
          }};
}

Tween rotateTo(double seconds, float degrees) {
  return {seconds, [=](Node& node) { return turnBetween(node, node.rotation(), degrees); }};
}

Tween rotateBy(double seconds, float degrees) {
  return {seconds, [=](Node& node) {
            float from = std::fmod(node.rotation(), 360.f);  // stays exact when it spins for hours
            return turnBetween(node, from, from + degrees);
          }};
}

Tween skewTo(double seconds, Point degrees) {
  return {seconds, [=](Node& node) { return skewBetween(node, node.skew(), degrees); }};
}

Tween flip(double seconds, float fromDegrees, float toDegrees) {
  return {
      seconds, [=](Node& node) {
        float facing = std::cos(fromDegrees * pi / 180);
        float width = std::abs(facing) < 0.01f ? node.scaleY() : node.scaleX() / facing;
        return pulling(node, Actor::Scale, [=, &node](float progress) {
          node.setScaleX(width * std::cos(between(fromDegrees, toDegrees, progress) * pi / 180));
        });
      }};
}

Tween fadeTo(double seconds, uint8_t opacity) {
  return {seconds, [=](Node& node) {
            float from = node.opacity(), to = opacity;
            return pulling(node, Actor::Opacity, [=, &node](float progress) {
              node.setOpacity(toByte(between(from, to, progress)));
            });
          }};
}

Tween fadeIn(double seconds) { return fadeTo(seconds, 255); }
Tween fadeOut(double seconds) { return fadeTo(seconds, 0); }

Tween tintTo(double seconds, Color color) {
  return {seconds, [=](Node& node) {
            Color from = node.color();
            return tintAlong(node, color.r - from.r, color.g - from.g, color.b - from.b);
          }};
}

Tween tintBy(double seconds, int red, int green, int blue) {
  return {seconds, [=](Node& node) { return tintAlong(node, red, green, blue); }};
}

Tween animate(FrameAnimation animation) {
  size_t frames = animation.frames.size();
  return {static_cast<double>(frames) * animation.secondsPerFrame,
          [frames,
           animation = std::make_shared<const FrameAnimation>(std::move(animation))](Node& node) {
            auto* sprite = dynamic_cast<Sprite*>(&node);
            if (!sprite) throw Error("a frame animation needs a Sprite to run on");
            return [=, shown = frames](float progress) mutable {
              if (frames == 0) return;
              size_t now =
                  std::min(static_cast<size_t>(progress * static_cast<float>(frames)), frames - 1);
              if (now != shown) sprite->setFrame(animation->frames[shown = now]);
            };
          }};
}

Tween count(double seconds, double from, double to, std::function<void(double)> change) {
  return {seconds, [=](Node&) {
            return
                [=](float progress) { change(progress == 1 ? to : from + (to - from) * progress); };
          }};
}

Action call(std::function<void()> callback) {
  return atOnce([callback = std::move(callback)](Node&) { callback(); });
}
Action show() {
  return atOnce([](Node& node) { node.setVisible(true); });
}
Action hide() {
  return atOnce([](Node& node) { node.setVisible(false); });
}
Action removeSelf() {
  return atOnce([](Node& node) { node.removeFromParent(); });
}

Action delay(double seconds) {
  return Action([seconds] {
    return [span = Span{seconds}](const Action::Stage&, double passed) mutable {
      return span.pass(passed);
    };
  });
}

Action sequence(std::vector<Action> steps) {
  return Action([steps = std::make_shared<const std::vector<Action>>(std::move(steps))] {
    return [steps, next = size_t{0}, run = Action::Run()](
               const Action::Stage& stage, double seconds) mutable -> std::optional<double> {
      for (; next < steps->size(); ++next) {
        if (!run) run = (*steps)[next].begin();
        std::optional<double> left = run(stage, seconds);
        if (!left || stage.stopped) return std::nullopt;
        seconds = *left;
        run = nullptr;
      }
      return seconds;
    };
  });
}

Action together(std::vector<Action> parts) {
  return Action([parts = std::make_shared<const std::vector<Action>>(std::move(parts))] {
    std::vector<Action::Run> runs;
    for (const Action& part : *parts) runs.push_back(part.begin());
    return [runs](const Action::Stage& stage, double seconds) mutable -> std::optional<double> {
      double min = seconds;
      bool ended = true;
      for (Action::Run& run : runs) {
        if (!run) continue;
        std::optional<double> left = run(stage, seconds);
        if (stage.stopped) return std::nullopt;
        if (left) {
          min = std::min(min, *left);
          run = nullptr;
        } else {
          ended = false;
        }
      }
      return ended ? std::optional(min) : std::nullopt;
    };
  });
}

Action repeat(int times, Action action) {
  return times > 0 ? repeated(times, std::move(action)) : delay(0);
}

Action forever(Action action) { return repeated(0, std::move(action)); }

Action speed(float factor, Action action) {
  if (factor <= 0) throw Error("an action's speed must be above 0, not " + std::to_string(factor));
  return Action([factor, action] {
    return [factor, run = action.begin()](const Action::Stage& stage,
                                          double seconds) -> std::optional<double> {
      std::optional<double> left = run(stage, seconds * factor);
      return left ? std::optional(*left / factor) : std::nullopt;
    };
  });
}

Action on(const Ref<Node>& node, Action action) {
  return Action([other = Weak<Node>(node), action] {
    Ref<Node> present = other.lock();
    return [tie = present ? Tie(*present) : Tie(), run = action.begin()](
               const Action::Stage& stage, double seconds) -> std::optional<double> {
      Ref<Node> node = tie.owner().as<Node>();
      if (!node) return seconds;
      return run({*node, stage.stopped}, seconds);
    };
  });
}

}  // namespace engine
