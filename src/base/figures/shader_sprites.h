#pragma once

#include <array>

#include "base/figures/transition.h"
#include "engine/scene/sprite.h"

// Pictures whose colours pass through a shader of content/shaders.
namespace vyn {

// A picture that can change its light, at once or slowly: the background of a fight.
class ColoredSprite : public Sprite {
 public:
  explicit ColoredSprite(std::string_view name);

  // White shows the picture as it was drawn. The colour's alpha is the sprite's opacity.
  void setColorDelta(Color color, double seconds = 0, std::function<void()> done = {});
  // A change of colour that is under way ends together with this one.
  void setOpacity(uint8_t opacity, double seconds, std::function<void()> done = {});
  void setOpacity(uint8_t opacity) override { setOpacity(opacity, 0); }

 private:
  using Channels = std::array<float, 4>;
  void show(const Channels& color);

  Transition<Channels> color_{*this, {1, 1, 1, 1}, [this](const Channels& color) { show(color); }};
};

// A picture in grey: what the player can't use yet.
class GrayedSprite : public Sprite {
 public:
  explicit GrayedSprite(std::string_view name);
};

// A picture under a veil of one colour, which covers as far as it is opaque.
class MaskedSprite : public Sprite {
 public:
  explicit MaskedSprite(std::string_view name);
  void setMaskColor(std::array<float, 4> color = {0.5f, 0.5f, 0.5f, 0.5f});
  void unsetMaskColor() { setMaskColor({0, 0, 0, 0}); }
};

}  // namespace vyn
