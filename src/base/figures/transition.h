#pragma once

#include <array>

#include "base/vyn.h"
#include "engine/core/fence.h"

namespace vyn {

// A value of a node that moves evenly to its target: how full a bar is, the colour of a background.
// A new target interrupts the move to the old one, whose callback runs then, so that every callback
// runs once.
template <class Value>
class Transition {
 public:
  using Done = std::function<void()>;
  // `show` is called with every value on the way, the last time with exactly the target.
  Transition(Node& node, Value value, std::function<void(const Value&)> show)
      : node_(node), value_(value), target_(value), show_(std::move(show)) {}

  const Value& value() const { return value_; }
  const Value& target() const { return target_; }

  // Without seconds it is there at once.
  void moveTo(Value target, double seconds = 0, Done done = {}) {
    Ref<Node> node(node_);  // a callback may take it off the screen
    end();
    timer_.cancel();  // the callback may have chosen a target of its own
    done_ = std::move(done);
    target_ = target;
    if (seconds <= 0) return arrive();
    timer_ = node_.eachFrame([this, seconds, passed = 0.0, from = value_](double elapsed) mutable {
      passed += elapsed;
      if (passed >= seconds) return arrive();
      show_(value_ = between(from, target_, static_cast<float>(passed / seconds)));
    });
  }

 private:
  void arrive() {
    show_(value_ = target_);
    end();
  }
  void end() {
    timer_.cancel();
    if (Done done = std::exchange(done_, nullptr)) fenced("the end of a transition", done);
  }

  static float between(float from, float to, float share) { return from + (to - from) * share; }
  template <size_t count>
  static std::array<float, count> between(std::array<float, count> from,
                                          const std::array<float, count>& to, float share) {
    for (size_t i = 0; i < count; ++i) from[i] = between(from[i], to[i], share);
    return from;
  }

  Node& node_;
  Value value_, target_;
  std::function<void(const Value&)> show_;
  Timer timer_;
  Done done_;
};

}  // namespace vyn
