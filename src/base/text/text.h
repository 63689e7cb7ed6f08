#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/text.h"

// Cutting, measuring and joining texts. Positions count whole UTF-8 characters, from 1.
namespace vyn {

// -- Lists in one text, as tables and the server write them: "3|5|9". Empty pieces stay.

std::vector<std::string> split(std::string_view text, char separator = '|');  // "" has no piece
std::vector<std::string> splitText(std::string_view text, char separator);    // "" has one, empty
// Pieces that aren't numbers are left out. For numbers with fractions ask splitToNumber<double>.
template <class Number = int>
std::vector<Number> splitToNumber(std::string_view text, char separator);

// "1|2|3" for the list 1, 2, 3.
template <class List>
std::string joinText(const List& list, std::string_view separator) {
  std::string text;
  for (const auto& piece : list) {
    if (&piece != &*std::begin(list)) text += separator;
    if constexpr (std::is_arithmetic_v<std::decay_t<decltype(piece)>>) {
      text += engine::numberText(static_cast<double>(piece));
    } else {
      text += piece;
    }
  }
  return text;
}

// Every whole number that stands in a text, whatever separates them: "a-3b12" holds -3 and 12.
std::vector<int> parseNumberArray(std::string_view text);
std::vector<int> parsePositiveNumberArray(std::string_view text);

std::string trimString(std::string_view text);
std::string rtrimString(std::string_view text);  // only the end

// -- Letters

int utf8len(std::string_view text);
// Up to `count` letters from letter `start` on.
std::string utf8str(std::string_view text, int start, int count);
// A head of at most `bytes` bytes, and the rest; no letter is cut in two.
std::pair<std::string, std::string> getSplitUtf8Str(std::string_view text, size_t bytes);

// -- Width on the screen: a Chinese letter counts 1, any other 0.5. The NewTTF font has wider
// digits: 0.65.

double getTextLen(std::string_view text);
double getTextLenNewTTF(std::string_view text);
// The letters from `start` on that fill the width. One more is taken while over half a letter's
// width is free.
std::string getTextstr(std::string_view text, int start, double width);
std::string getTextstrNewTTF(std::string_view text, int start, double width);
// The head up to the letter that reaches the width, and the rest.
std::pair<std::string, std::string> getSplitByTextLen(std::string_view text, double width);

// -- Numbers

// "1,234,567"
std::string num2ThousandsStr(int64_t number);

// A name that nothing else will ever have: "9f2c41aa-03b1-4e5d-a771-0c5e8f3b2d10".
std::string generateUUID();

}  // namespace vyn
