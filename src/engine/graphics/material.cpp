#include "engine/graphics/material.h"

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"

namespace engine {
namespace {

struct Programs {
  std::map<std::vector<std::string>, Ref<Program>> known;
};

std::string textOf(const std::string& path) {
  std::optional<std::string> text = files().read(path);
  if (!text) reportError(path + ": the shader is missing");
  return text.value_or("");
}

}  // namespace

Program::Program(std::string vertexText, std::string fragmentText, std::string setting)
    : vertexText(std::move(vertexText)),
      fragmentText(std::move(fragmentText)),
      setting(std::move(setting)) {}

Ref<Program> shaderProgram(const std::string& vertexPath, const std::string& fragmentPath,
                           const std::string& setting) {
  Ref<Program>& program = singleton<Programs>().known[{vertexPath, fragmentPath, setting}];
  if (!program) program = make<Program>(textOf(vertexPath), textOf(fragmentPath), setting);
  return program;
}

Material Material::shader(Ref<Program> program, std::array<float, 4> setting) {
  Material material;
  material.program = std::move(program);
  material.setting = setting;
  return material;
}

Material Material::gray(float red, float green, float blue, float alpha) {
  std::array<float, 4> weights{red, green, blue, alpha};
  return {{{weights, weights, weights, {0, 0, 0, 1}}}, {}, {}};
}

Material Material::gray(float strength) {
  Material material;
  Material full = gray(0.299f, 0.587f, 0.114f, 0);  // as bright as the eye sees it
  for (size_t row = 0; row < 3; ++row) {
    for (size_t column = 0; column < 3; ++column) {
      float& part = material.mix[row][column];
      part += (full.mix[row][column] - part) * strength;
    }
  }
  return material;
}

Material Material::mask(float red, float green, float blue, float alpha) {
  // Colours are multiplied by their alpha already, so less alpha also means less of each.
  Material material;
  material.mix[0][0] = red * alpha;
  material.mix[1][1] = green * alpha;
  material.mix[2][2] = blue * alpha;
  material.mix[3][3] = alpha;
  return material;
}

Material Material::over(const Material& inner) const {
  Material both = inner.program ? inner : *this;
  for (size_t row = 0; row < 4; ++row) {
    for (size_t column = 0; column < 4; ++column) {
      float sum = 0;
      for (size_t i = 0; i < 4; ++i) sum += mix[row][i] * inner.mix[i][column];
      both.mix[row][column] = sum;
    }
  }
  return both;
}

}  // namespace engine
