#pragma once

#include "engine/core/callback.h"
#include "engine/scene/sprite.h"

namespace engine {

class Touch;

// A knob on a bar, which the player pulls from the lowest value on the left to the highest on the
// right. A touch anywhere on the bar brings it there.
class Slider : public Node {
 public:
  // Pictures of the bar, of what is filled up to the knob, and of the knob.
  explicit Slider(std::string_view bar = {}, std::string_view fill = {},
                  std::string_view knob = {});

  float value() const { return value_; }
  void setValue(float value);  // calls no listener
  void setRange(float lowest, float highest);
  // Hears every change that the player makes.
  void onChange(std::function<void(float value)> listener) {
    changed_.set(*this, std::move(listener));
  }

  void setContentSize(Size size) override;

 private:
  void touched(Touch& touch);
  void change(float value);
  void show();

  Ref<Sprite> bar_, fill_, knob_;
  float lowest_ = 0, highest_ = 100, value_ = 0, valueBefore_ = 0;
  Callback<float> changed_;
};

}  // namespace engine
