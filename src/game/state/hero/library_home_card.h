#pragma once

#include "game/state/hero/skins/skin_tables.h"

namespace vyn {

// How far a model's portrait is moved where it is shown at full height.
struct LibraryHomeCardTable : CardPlaceTable {
  // Where it can be touched: on the still picture, and on the animated one.
  Column<std::optional<float>> headx{this, "head_x"}, heady{this, "head_y"};
  Column<std::optional<float>> breastx{this, "breast_x"}, breasty{this, "breast_y"};
  Column<float> dynamicHeadX{this, "dynamic_head_x"}, dynamicHeadY{this, "dynamic_head_y"};
  Column<float> dynamicBreastX{this, "dynamic_breast_x"}, dynamicBreastY{this, "dynamic_breast_y"};
  Column<float> live2dx{this, "live2d_x"}, live2dy{this, "live2d_y"};
  LibraryHomeCardTable() : CardPlaceTable("library_homecard") {}
};

TABLE(LibraryHomeCardTable, libraryHomeCard)

}  // namespace vyn
