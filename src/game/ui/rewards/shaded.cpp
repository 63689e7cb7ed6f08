#include "game/ui/rewards/shaded.h"

#include "engine/graphics/material.h"

namespace vyn {

void setShaded(Node& icon, bool isShaded) {
  if (!isShaded) return icon.clearMaterial();
  icon.setMaterial(Material::mask(0.8f, 0.77f, 0.86f), true);
}

}  // namespace vyn
