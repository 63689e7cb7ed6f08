#include "base/version.h"

#include <charconv>

#include "engine/device/host.h"
#include "engine/device/user_defaults.h"

namespace vyn {
namespace {

// Reads digits at the start of the text and steps over them.
bool readNumber(std::string_view& text, int& number) {
  if (text.empty() || text[0] < '0' || text[0] > '9') return false;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  text.remove_prefix(static_cast<size_t>(end - text.data()));
  return error == std::errc();
}

bool readDot(std::string_view& text) {
  if (!text.starts_with('.')) return false;
  text.remove_prefix(1);
  return true;
}

}  // namespace

Version::Version(std::string_view source) : text(source) {
  while (!source.empty()) {
    std::string_view rest = source;
    int first = 0, second = 0, third = 0;
    if (readNumber(rest, first) && readDot(rest) && readNumber(rest, second) && readDot(rest) &&
        readNumber(rest, third)) {
      main = first, mid = second, sub = third;
      return;
    }
    // On to the next run of digits.
    source.remove_prefix(std::min(source.find_first_not_of("0123456789"), source.size()));
    source.remove_prefix(std::min(source.find_first_of("0123456789"), source.size()));
  }
}

std::string version() {
  std::string updated = engine::userDefaults().text(USER_DEFAULTS_VERSION_KEY);
  return updated.empty() ? engine::host().getVersionName() : updated;
}

}  // namespace vyn
