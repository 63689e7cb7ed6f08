#include "engine/graphics/shaders.h"

#include <GLES2/gl2.h>

#include "engine/core/fence.h"
#include "engine/graphics/edge_fade.h"

namespace engine {
namespace {

// Every vertex shader begins with this.
constexpr const char* vertexStart = R"(
attribute vec2 place;         // in pixels from the bottom left
attribute vec2 picturePlace;  // in pixels from the top left of its page
attribute vec4 color;
uniform vec4 toScreen;
uniform vec2 pageScale;
varying vec2 point;
varying vec2 pixel;
varying vec4 tint;
void placeCorner() {
  gl_Position = vec4(place * toScreen.xy + toScreen.zw, 0.0, 1.0);
  point = picturePlace * pageScale;
  pixel = picturePlace;
  tint = vec4(color.rgb * color.a, color.a);
}
)";

// And every fragment shader with this. Colours are multiplied by their alpha.
constexpr const char* fragmentStart = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D picture;
varying vec2 point;
varying vec2 pixel;
varying vec4 tint;
vec4 pictureColor() {
#if defined(SHRINKS) && defined(GL_OES_standard_derivatives) && defined(GL_FRAGMENT_PRECISION_HIGH)
  // A single sample would miss most of the pixels that shrink into this one, so four are averaged.
  // What the same call draws in its own size, such as text, would only blur. So would everything on
  // a card without high precision.
  vec2 right = dFdx(pixel), above = dFdy(pixel);
  if (max(dot(right, right), dot(above, above)) < 2.25) return texture2D(picture, point);
  vec2 across = dFdx(point) * 0.25, up = dFdy(point) * 0.25;
  return 0.25 * (texture2D(picture, point - across - up) + texture2D(picture, point + across - up) +
                 texture2D(picture, point - across + up) + texture2D(picture, point + across + up));
#else
  return texture2D(picture, point);
#endif
}
)";

constexpr const char* plainVertex = "void main() { placeCorner(); }";
constexpr const char* plainFragment = "void main() { gl_FragColor = pictureColor() * tint; }";

constexpr const char* mixingFragment = R"(
uniform mat4 material;
void main() {
  vec4 mixed = pictureColor() * tint * material;
  gl_FragColor = vec4(min(mixed.rgb, vec3(mixed.a)), mixed.a);
})";

constexpr const char* stencilFragment = R"(
uniform float threshold;
void main() {
  if (pictureColor().a * tint.a <= threshold) discard;
  gl_FragColor = vec4(1.0);
})";

// Wrapped around any of them when a picture clips what it draws.
constexpr const char* maskedStart = "#define main drawPicture\n";
constexpr const char* maskedEnd = R"(
#undef main
uniform sampler2D mask;
uniform vec3 maskAcross, maskDown;  // from the screen to the mask's page
uniform vec4 maskArea;
uniform float threshold, inverted;
void main() {
  drawPicture();
  vec3 here = vec3(gl_FragCoord.xy, 1.0);
  vec2 place = vec2(dot(here, maskAcross), dot(here, maskDown));
  vec2 inside = step(maskArea.xy, place) * step(place, maskArea.zw);
  float opaque = texture2D(mask, place).a * inside.x * inside.y;
  // The edge is one pixel wide, however slowly the mask fades.
#ifdef GL_OES_standard_derivatives
  float edge = max(fwidth(opaque), 0.004);
#else
  float edge = 0.5;
#endif
  float shown = clamp((opaque - threshold) / edge, 0.0, 1.0);
  gl_FragColor *= abs(inverted - shown);
})";

GLuint compile(GLenum kind, const std::string& text) {
  GLuint shader = glCreateShader(kind);
  const char* start = text.c_str();
  glShaderSource(shader, 1, &start, nullptr);
  glCompileShader(shader);
  GLint works = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &works);
  if (works) return shader;
  char complaint[1000] = "";
  glGetShaderInfoLog(shader, sizeof complaint, nullptr, complaint);
  throw Error(std::string("a shader doesn't compile: ") + complaint);
}

}  // namespace

Shaders::Shaders()
    : plain_(make<Program>(plainVertex, plainFragment)),
      mixing_(make<Program>(plainVertex, mixingFragment)),
      stencil_(make<Program>(plainVertex, stencilFragment)) {}

void Shaders::buildUsual() {
  for (const Ref<Program>& program : {plain_, mixing_, EdgeFade::program()}) {
    for (bool masked : {false, true}) {
      for (bool shrinks : {false, true}) find(program, {masked, shrinks});
    }
  }
  forStencil();
}

const Shaders::Shader& Shaders::forMaterial(const Material& material, Duties duties) {
  if (material.program) return find(material.program, duties);
  return find(material == Material() ? plain_ : mixing_, duties);
}

const Shaders::Shader& Shaders::find(const Ref<Program>& program, Duties duties) {
  auto [known, fresh] = built_.try_emplace(std::pair(program.get(), duties));
  if (fresh &&
      !fenced("a shader", [&, known = known] { known->second = build(*program, duties); })) {
    known->second = build(*plain_, duties);
  }
  return known->second;
}

Shaders::Shader Shaders::build(const Program& program, Duties duties) {
  std::string fragment = "#extension GL_OES_standard_derivatives : enable\n";
  if (duties.shrinks) fragment += "#define SHRINKS\n";
  fragment += fragmentStart;
  if (duties.masked) fragment += maskedStart;
  fragment += program.fragmentText;
  if (duties.masked) fragment += maskedEnd;

  GLuint built = glCreateProgram();
  glAttachShader(built, compile(GL_VERTEX_SHADER, vertexStart + program.vertexText));
  glAttachShader(built, compile(GL_FRAGMENT_SHADER, fragment));
  glBindAttribLocation(built, 0, "place");
  glBindAttribLocation(built, 1, "picturePlace");
  glBindAttribLocation(built, 2, "color");
  glLinkProgram(built);
  GLint works = 0;
  glGetProgramiv(built, GL_LINK_STATUS, &works);
  if (!works) throw Error("a vertex shader and a fragment shader can't be linked");

  auto uniform = [&](const char* name) { return glGetUniformLocation(built, name); };
  glUseProgram(built);
  glUniform1i(uniform("mask"), 1);  // the second texture
  return {built,
          uniform("toScreen"),
          uniform("pageScale"),
          uniform("material"),
          uniform("threshold"),
          uniform(program.setting.c_str()),
          uniform("maskAcross"),
          uniform("maskDown"),
          uniform("maskArea"),
          uniform("inverted")};
}

}  // namespace engine
