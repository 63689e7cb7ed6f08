#pragma once

#include <optional>
#include <string_view>

// Looks up the names of the numbers in src/base/names, for data and log lines.
namespace vyn {

// "LOAD_HEROS" for ("mid", 49); empty for a number without a name.
std::string_view nameOf(std::string_view family, int value);
std::optional<int> valueOf(std::string_view family, std::string_view name);

}  // namespace vyn
