#include "base/text/colors.h"

#include <charconv>

namespace vyn {
namespace {

std::optional<uint32_t> readHex(std::string_view digits) {
  uint32_t number = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
  if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
  return number;
}

Color fromBytes(uint32_t rgb, uint32_t alpha) {
  auto byte = [](uint32_t number) { return static_cast<uint8_t>(number & 255); };
  return {byte(rgb >> 16), byte(rgb >> 8), byte(rgb), byte(alpha)};
}

}  // namespace

Color color::HERO_QUALITY(int heroColor) {
  if (heroColor >= 15) return {234, 77, 84};
  if (heroColor >= 12) return {238, 145, 89};
  if (heroColor >= 7) return {238, 89, 237};
  if (heroColor >= 4) return {48, 228, 227};
  if (heroColor >= 2) return {175, 228, 48};
  return WHITE;
}

std::optional<Color> hex2color4b(std::string_view digits, bool hasAlpha) {
  std::optional<uint32_t> number = readHex(digits);
  if (!number) return std::nullopt;
  return hasAlpha ? fromBytes(*number >> 8, *number) : fromBytes(*number, 255);
}

std::optional<Color> convertHex2RGB(std::string_view text) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
  std::optional<uint32_t> number = readHex(text.substr(1));
  if (!number) return std::nullopt;
  return fromBytes(*number, text.size() == 9 ? *number >> 24 : 255);
}

std::string color4b2hex(Color color) {
  char digits[8];
  uint32_t number = static_cast<uint32_t>(color.r << 16 | color.g << 8 | color.b);
  return {digits, std::to_chars(digits, digits + sizeof(digits), number, 16).ptr};
}

}  // namespace vyn
