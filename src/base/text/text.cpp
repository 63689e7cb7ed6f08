#include "base/text/text.h"

#include <algorithm>
#include <charconv>
#include <random>

#include "engine/core/value.h"

namespace vyn {
namespace {

constexpr std::string_view blanks = " \t\n\v\f\r";

// Clamps a number that is too large for its type.
template <class Number>
Number asNumber(double number) {
  if constexpr (std::is_same_v<Number, int>) return engine::Value(number).toInt();
  if constexpr (std::is_same_v<Number, int64_t>) return engine::Value(number).integer();
  return static_cast<Number>(number);
}

template <class Take>
void eachPiece(std::string_view text, char separator, Take take) {
  for (size_t start = 0; start <= text.size();) {
    size_t end = std::min(text.find(separator, start), text.size());
    take(text.substr(start, end - start));
    start = end + 1;
  }
}

uint8_t byteAt(std::string_view text, size_t position) {
  return static_cast<uint8_t>(text[position]);
}

// Where the next letter begins.
size_t next(std::string_view text, size_t position) {
  uint8_t first = byteAt(text, position);
  size_t length = first >= 240 ? 4 : first >= 224 ? 3 : first >= 192 ? 2 : 1;
  return std::min(position + length, text.size());
}

size_t skip(std::string_view text, size_t position, int letters) {
  for (; letters > 0 && position < text.size(); --letters) position = next(text, position);
  return position;
}

double widthAt(std::string_view text, size_t position, double digit) {
  uint8_t first = byteAt(text, position);
  if (first >= 226 && first <= 240) return 1;
  return first >= '0' && first <= '9' ? digit : 0.5;
}

double width(std::string_view text, double digit) {
  double sum = 0;
  for (size_t i = 0; i < text.size(); i = next(text, i)) sum += widthAt(text, i, digit);
  return sum;
}

std::string fill(std::string_view text, int start, double width, double digit) {
  size_t begin = skip(text, 0, start - 1), end = begin;
  while (width > 0.5 && end < text.size()) {
    width -= widthAt(text, end, digit);
    end = next(text, end);
  }
  return std::string(text.substr(begin, end - begin));
}

constexpr double narrow = 0.5, newTtfDigit = 0.65;

}  // namespace

std::vector<std::string> split(std::string_view text, char separator) {
  return text.empty() ? std::vector<std::string>() : splitText(text, separator);
}

std::vector<std::string> splitText(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  eachPiece(text, separator, [&](std::string_view piece) { pieces.emplace_back(piece); });
  return pieces;
}

template <class Number>
std::vector<Number> splitToNumber(std::string_view text, char separator) {
  std::vector<Number> numbers;
  eachPiece(text, separator, [&](std::string_view piece) {
    if (auto number = engine::toNumber(piece)) numbers.push_back(asNumber<Number>(*number));
  });
  return numbers;
}
template std::vector<int> splitToNumber(std::string_view, char);
template std::vector<int64_t> splitToNumber(std::string_view, char);
template std::vector<double> splitToNumber(std::string_view, char);

std::vector<int> parseNumberArray(std::string_view text) {
  std::vector<int> numbers;
  for (size_t i = 0; i < text.size();) {
    size_t signs = i;
    while (i < text.size() && text[i] == '-') ++i;
    signs = i - signs;
    int number = 0;
    auto [end, error] = std::from_chars(&text[0] + i, &text[0] + text.size(), number);
    size_t stop = static_cast<size_t>(end - &text[0]);
    if (error == std::errc() && signs < 2) numbers.push_back(signs == 1 ? -number : number);
    i = std::max(stop, i + (signs == 0 ? 1 : 0));
  }
  return numbers;
}

std::vector<int> parsePositiveNumberArray(std::string_view text) {
  std::vector<int> numbers = parseNumberArray(text);
  std::erase_if(numbers, [](int number) { return number <= 0; });
  return numbers;
}

std::string rtrimString(std::string_view text) {
  return std::string(text.substr(0, text.find_last_not_of(blanks) + 1));
}

std::string trimString(std::string_view text) {
  return rtrimString(text.substr(std::min(text.find_first_not_of(blanks), text.size())));
}

int utf8len(std::string_view text) {
  int letters = 0;
  for (size_t i = 0; i < text.size(); i = next(text, i)) ++letters;
  return letters;
}

std::string utf8str(std::string_view text, int start, int count) {
  size_t begin = skip(text, 0, start - 1);
  return std::string(text.substr(begin, skip(text, begin, count) - begin));
}

std::pair<std::string, std::string> getSplitUtf8Str(std::string_view text, size_t bytes) {
  if (bytes >= text.size()) return {std::string(text), ""};
  while (bytes > 0 && (byteAt(text, bytes) & 0xC0) == 0x80) --bytes;
  return {std::string(text.substr(0, bytes)), std::string(text.substr(bytes))};
}

double getTextLen(std::string_view text) { return width(text, narrow); }
double getTextLenNewTTF(std::string_view text) { return width(text, newTtfDigit); }

std::string getTextstr(std::string_view text, int start, double width) {
  return fill(text, start, width, narrow);
}

std::string getTextstrNewTTF(std::string_view text, int start, double width) {
  return fill(text, start, width, newTtfDigit);
}

std::pair<std::string, std::string> getSplitByTextLen(std::string_view text, double width) {
  double sum = 0;
  for (size_t i = 0; i < text.size();) {
    sum += widthAt(text, i, narrow);
    i = next(text, i);
    if (sum >= width) return getSplitUtf8Str(text, i);
  }
  return {std::string(text), ""};
}

std::string num2ThousandsStr(int64_t number) {
  std::string text = std::to_string(number);
  size_t first = number < 0 ? 1 : 0;
  for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, 1, ',');
  return text;
}

std::string generateUUID() {
  // Not dice, which begin with one of 2^32 seeds: devices would share accounts, and others could
  // guess them.
  std::random_device chance;
  std::string text = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
  for (char& letter : text) {
    if (letter == 'x') letter = "0123456789abcdef"[chance() % 16];
    if (letter == 'y') letter = "89ab"[chance() % 4];
  }
  return text;
}

}  // namespace vyn
