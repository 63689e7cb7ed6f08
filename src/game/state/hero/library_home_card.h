#pragma once

#include "game/state/hero/skin_tables.h"

namespace vyn {

// How far a model's portrait is moved where it stands at full height.
struct LibraryHomeCardTable : CardPlaceTable {
  LibraryHomeCardTable() : CardPlaceTable("library_homecard") {}
};

TABLE(LibraryHomeCardTable, libraryHomeCard)

}  // namespace vyn
