#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/core/value.h"

namespace vyn {

std::string formatValues(std::string_view text, std::initializer_list<engine::Value> values);

// Fills values into a text that comes from a table: format("%s has %d wins", name, wins).
//
// It knows %s, %d, %i, %u, %f, %x, %c and %%, with flags, width and precision, and leaves
// everything else as it stands. A missing value is shown as nothing, and surplus ones are ignored.
//
// This is an object instead of a function, so that argument-dependent lookup never picks
// std::format.
inline constexpr struct {
  template <class... Values>
  std::string operator()(std::string_view text, const Values&... values) const {
    return formatValues(text, {engine::Value(values)...});
  }
} format;

}  // namespace vyn
