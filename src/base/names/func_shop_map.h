#pragma once

#include <optional>

#include "names/FunctionID.h"
#include "names/ShopType.h"

namespace vyn {

// The shop that opens with a function of the game.
inline std::optional<int> FuncShopMap(int functionId) {
  switch (functionId) {
    case FunctionID::ID_ARENA:
      return ShopType::ARENA;
    case FunctionID::ID_SHOP:
      return ShopType::NORMAL;
    case FunctionID::ID_MARCH:
      return ShopType::MARCH;
    case FunctionID::ID_GNOME_SHOP:
    case FunctionID::ID_TMP_GNOME_SHOP:
      return ShopType::GNOME;
    case FunctionID::ID_BLACK_SHOP:
    case FunctionID::ID_TMP_BLACK_SHOP:
      return ShopType::BLACK;
    case FunctionID::ID_SPACE:
    case FunctionID::ID_TMP_SPACE:
      return ShopType::SPACE;
  }
  return std::nullopt;
}

}  // namespace vyn
