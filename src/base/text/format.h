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
// everything else as it stands. A value too few shows as nothing, one too many is harmless.
//
// This is an object and no function, so that std::format never steps in for it.
inline constexpr struct {
  template <class... Values>
  std::string operator()(std::string_view text, const Values&... values) const {
    return formatValues(text, {engine::Value(values)...});
  }
} format;

}  // namespace vyn
