#include "engine/look.h"

#include "engine/fence.h"
#include "engine/files.h"
#include "engine/one.h"

namespace engine {
namespace {

struct Programs {
  std::map<std::vector<std::string>, Ref<Program>> known;
};

std::string textOf(const std::string& path) {
  std::optional<std::string> text = files().read(path);
  if (!text) reportMistake(path + ": the shader is missing");
  return text.value_or("");
}

}  // namespace

Program::Program(std::string vertexText, std::string fragmentText, std::string setting)
    : vertexText(std::move(vertexText)),
      fragmentText(std::move(fragmentText)),
      setting(std::move(setting)) {}

Ref<Program> shaderProgram(const std::string& vertexPath, const std::string& fragmentPath,
                           const std::string& setting) {
  Ref<Program>& program = theOne<Programs>().known[{vertexPath, fragmentPath, setting}];
  if (!program) program = make<Program>(textOf(vertexPath), textOf(fragmentPath), setting);
  return program;
}

Look Look::shader(Ref<Program> program, std::array<float, 4> setting) {
  Look look;
  look.program = std::move(program);
  look.setting = setting;
  return look;
}

Look Look::gray(float red, float green, float blue, float alpha) {
  std::array<float, 4> weights{red, green, blue, alpha};
  return {{{weights, weights, weights, {0, 0, 0, 1}}}, {}, {}};
}

Look Look::gray(float strength) {
  Look look;
  Look full = gray(0.299f, 0.587f, 0.114f, 0);  // as bright as the eye sees it
  for (size_t row = 0; row < 3; ++row) {
    for (size_t column = 0; column < 3; ++column) {
      float& part = look.mix[row][column];
      part += (full.mix[row][column] - part) * strength;
    }
  }
  return look;
}

Look Look::mask(float red, float green, float blue, float alpha) {
  // Colours are multiplied by their alpha already, so less alpha also means less of each.
  Look look;
  look.mix[0][0] = red * alpha;
  look.mix[1][1] = green * alpha;
  look.mix[2][2] = blue * alpha;
  look.mix[3][3] = alpha;
  return look;
}

Look Look::over(const Look& inner) const {
  Look both = inner.program ? inner : *this;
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
