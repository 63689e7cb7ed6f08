#pragma once

#include <array>
#include <string>

#include "engine/core/object.h"

namespace engine {

// Two shaders that draw together. They build on what shaders.cpp puts before them (the shortest
// are "void main() { placeCorner(); }" and "void main() { gl_FragColor = pictureColor() * tint; }")
// and may have one uniform of their own, the setting: four numbers.
struct Program : Object {
  Program(std::string vertexText, std::string fragmentText, std::string setting = "setting");
  const std::string vertexText, fragmentText, setting;
};

// The program of two files. They are read once.
Ref<Program> shaderProgram(const std::string& vertexPath, const std::string& fragmentPath,
                           const std::string& setting);

// Changes the colours of a node on their way to the screen: Node::setMaterial().
struct Material {
  // Each row says how much red, green, blue and alpha go into one part of the new colour.
  std::array<std::array<float, 4>, 4> mix{{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};
  Ref<Program> program;  // instead of the mix
  std::array<float, 4> setting{1, 1, 1, 1};

  // Drawn by shaders of its own.
  static Material shader(Ref<Program> program, std::array<float, 4> setting = {1, 1, 1, 1});
  // Grey as the sum of the weighted parts.
  static Material gray(float red, float green, float blue, float alpha);
  // From 0, the picture's colours, to 1, all grey.
  static Material gray(float strength);
  // Multiplies. Parts above 1 make brighter.
  static Material mask(float red, float green, float blue, float alpha = 1);

  // First `inner`, then this.
  Material over(const Material& inner) const;
  friend bool operator==(const Material&, const Material&) = default;
};

}  // namespace engine
