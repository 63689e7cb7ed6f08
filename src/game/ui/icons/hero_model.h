#pragma once

#include "base/figures/hero_animation.h"
#include "base/tables/media.h"
#include "game/state/hero/unit.h"

namespace vyn {

// A new figure of a hero or pet as screens show it, idling.
inline Ref<HeroAnimation> getHeroModel(const Unit& unit) {
  const int modelID = unit.getModelID();
  auto figure = make<HeroAnimation>(unit.getTableID(), modelID, tables::model->uiScale(modelID));
  figure->idle();
  return figure;
}

}  // namespace vyn
