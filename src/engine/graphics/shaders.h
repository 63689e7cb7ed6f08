#pragma once

#include <map>

#include "engine/graphics/material.h"

namespace engine {

// The shader programs of the graphics card, each built when it is first needed.
class Shaders {
 public:
  struct Shader {
    unsigned program = 0;
    // Where its uniforms are.
    int toScreen, pageScale, material, threshold, setting, maskAcross, maskDown, maskArea, inverted;
  };
  // What it has to do besides its own work.
  struct Duties {
    bool masked = false;   // a picture clips what is drawn
    bool shrinks = false;  // pictures are drawn much smaller than they are
    auto operator<=>(const Duties&) const = default;
  };

  Shaders();
  // Those that every screen needs. A phone takes longer than a frame to build one.
  void buildUsual();
  const Shader& forMaterial(const Material& material, Duties duties);
  const Shader& forStencil() { return find(stencil_, {}); }

 private:
  const Shader& find(const Ref<Program>& program, Duties duties);
  static Shader build(const Program& program, Duties duties);

  Ref<Program> plain_, mixing_, stencil_;
  std::map<std::pair<Program*, Duties>, Shader> built_;
};

}  // namespace engine
