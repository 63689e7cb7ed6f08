#include "engine/core/text.h"

#include <charconv>
#include <cmath>
#include <locale>

namespace engine {

std::optional<double> toNumber(std::string_view text) {
  // Nearly every number is a short whole one.
  int whole = 0;
  const auto [stop, fault] = std::from_chars(text.data(), text.data() + text.size(), whole);
  if (fault == std::errc() && stop == text.data() + text.size()) return whole;

  constexpr std::string_view blanks = " \t\r\n\v\f";
  size_t first = text.find_first_not_of(blanks);
  if (first == std::string_view::npos) return std::nullopt;
  text = text.substr(first, text.find_last_not_of(blanks) - first + 1);

  bool negative = text.front() == '-';
  if (negative || text.front() == '+') text.remove_prefix(1);
  // strtod_l would also take "inf", "nan" and a second sign.
  if (text.empty() || !(std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '.')) {
    return std::nullopt;
  }
  // Most phones' libraries have a from_chars only for whole numbers. And plain strtod would want a
  // comma where a window system has set the player's locale.
  static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
  const std::string digits(text);
  char* end = nullptr;
  const double number = strtod_l(digits.c_str(), &end, plain);
  if (end != digits.c_str() + digits.size() || std::isinf(number)) return std::nullopt;
  return negative ? -number : number;
}

std::string numberText(double number) {
  if (number == std::floor(number) && std::fabs(number) < 1e15) {
    return std::to_string(static_cast<long long>(number));
  }
  char digits[32];
  auto [end, error] = std::to_chars(digits, digits + sizeof(digits), number);
  return error == std::errc() ? std::string(digits, end) : "0";
}

std::u32string lettersOf(std::string_view text) {
  constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};  // by number of bytes
  std::u32string letters;
  letters.reserve(text.size());
  while (!text.empty()) {
    auto first = static_cast<unsigned char>(text[0]);
    size_t bytes = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : first >= 0xC0 ? 2 : 0;
    char32_t letter = bytes < 2 ? first : first & (0x7F >> bytes);
    bool whole = bytes > 0 && bytes <= text.size();
    for (size_t i = 1; whole && i < bytes; ++i) {
      auto next = static_cast<unsigned char>(text[i]);
      whole = (next & 0xC0) == 0x80;
      letter = letter << 6 | (next & 0x3F);
    }
    bool surrogate = letter >= 0xD800 && letter < 0xE000;
    whole = whole && letter >= smallest[bytes] && letter <= 0x10FFFF && !surrogate;
    letters += whole ? letter : U'\uFFFD';
    text.remove_prefix(whole ? bytes : 1);
  }
  return letters;
}

std::string textOf(std::u32string_view letters) {
  std::string text;
  text.reserve(letters.size());
  for (char32_t letter : letters) {
    if (letter < 0x80) {
      text += static_cast<char>(letter);
      continue;
    }
    const int following = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    text += static_cast<char>((0xFF00 >> (following + 1) & 0xFF) | letter >> (6 * following));
    for (int i = following - 1; i >= 0; --i) {
      text += static_cast<char>(0x80 | (letter >> (6 * i) & 0x3F));
    }
  }
  return text;
}

}  // namespace engine
