#pragma once

#include <compare>
#include <string>
#include <string_view>
#include <tuple>

namespace vyn {

// A version such as 1.8.0, compared number by number: 1.10.0 is newer than 1.9.9.
struct Version {
  int main = 0, mid = 0, sub = 0;
  // As it was read, for showing.
  std::string text;

  Version() = default;
  // Takes the first three numbers joined by dots, wherever they stand: "build-1.8.0-rc". A text
  // without them is 0.0.0.
  explicit Version(std::string_view text);

  friend std::strong_ordering operator<=>(const Version& a, const Version& b) {
    return std::tie(a.main, a.mid, a.sub) <=> std::tie(b.main, b.mid, b.sub);
  }
  friend bool operator==(const Version& a, const Version& b) { return (a <=> b) == 0; }
};

// Where the device remembers the version of the files that the last update brought.
inline constexpr std::string_view USER_DEFAULTS_VERSION_KEY = "__version__";

// The version of the game's files: that of the last update, else the app's own.
std::string version();

}  // namespace vyn
