#include "engine/graphics/edge_fade.h"

#include <algorithm>

namespace engine {
namespace {

constexpr const char* vertexText = R"(
varying vec2 spot;
void main() {
  placeCorner();
  spot = place;
})";

constexpr const char* fragmentText = R"(
uniform mat4 material;
// The first end, its slope, the last end, its slope. The first slope is below 0 for a sideways fade.
uniform vec4 ends;
varying vec2 spot;
void main() {
  vec4 mixed = pictureColor() * tint * material;
  float along = ends.y > 0.0 ? spot.y : spot.x;
  vec2 shown = clamp(vec2(along - ends.x, ends.z - along) * abs(ends.yw), 0.0, 1.0);
  gl_FragColor = vec4(min(mixed.rgb, vec3(mixed.a)), mixed.a) * shown.x * shown.y;
})";

}  // namespace

const Ref<Program>& EdgeFade::program() {
  static const Ref<Program> program = make<Program>(vertexText, fragmentText, "ends");
  return program;
}

Material EdgeFade::material() const {
  constexpr float atOnce = 0.01f;
  const float sign = isUpright ? 1.f : -1.f;
  return Material::shader(program(), {first, sign / std::max(firstWidth, atOnce), last,
                                      1 / std::max(lastWidth, atOnce)});
}

}  // namespace engine
