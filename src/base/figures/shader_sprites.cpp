#include "base/figures/shader_sprites.h"

#include "engine/graphics/material.h"

namespace vyn {
namespace {

Material material(const std::string& fragment, const std::string& setting = "setting",
                  std::array<float, 4> value = {}) {
  return Material::shader(
      shaderProgram("shaders/no_mvp.vsh", "shaders/" + fragment + ".fsh", setting), value);
}

}  // namespace

ColoredSprite::ColoredSprite(std::string_view name) : Sprite(name) { show(color_.value()); }

void ColoredSprite::show(const Channels& color) {
  setMaterial(material("colored_sprite", "colordelta", {color[0], color[1], color[2], 1}));
  // The alpha belongs to the node, so that opacity() returns it.
  Sprite::setOpacity(static_cast<uint8_t>(color[3] * 255 + 0.5f));
}

void ColoredSprite::setColorDelta(Color color, double seconds, std::function<void()> done) {
  const Channels target{color.r / 255.f, color.g / 255.f, color.b / 255.f, color.a / 255.f};
  color_.moveTo(target, seconds, std::move(done));
}

void ColoredSprite::setOpacity(uint8_t opacity, double seconds, std::function<void()> done) {
  Channels target = color_.target();
  target[3] = opacity / 255.f;
  color_.moveTo(target, seconds, std::move(done));
}

GrayedSprite::GrayedSprite(std::string_view name) : Sprite(name) {
  setMaterial(material("grayed_sprite"));
}

MaskedSprite::MaskedSprite(std::string_view name) : Sprite(name) { unsetMaskColor(); }

void MaskedSprite::setMaskColor(std::array<float, 4> color) {
  setMaterial(material("masked_sprite_no_vert_color", "maskColor", color));
}

}  // namespace vyn
