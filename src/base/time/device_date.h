#pragma once

#include <cstdint>
#include <ctime>
#include <string>

namespace vyn {

// A moment as the device's own calendar shows it, filled in as strftime does.
inline std::string deviceDate(const std::string& format, int64_t seconds) {
  const auto time = static_cast<std::time_t>(seconds);
  std::tm fields{};
  char text[128];
  if (!localtime_r(&time, &fields)) return {};
  return {text, std::strftime(text, sizeof(text), format.c_str(), &fields)};
}

}  // namespace vyn
