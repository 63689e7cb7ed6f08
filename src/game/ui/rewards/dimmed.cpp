#include "game/ui/rewards/dimmed.h"

#include "engine/graphics/material.h"

namespace vyn {

void setDimmed(Node& icon, bool isDimmed) {
  if (!isDimmed) return icon.clearMaterial();
  icon.setMaterial(Material::mask(0.8f, 0.77f, 0.86f), true);
}

}  // namespace vyn
