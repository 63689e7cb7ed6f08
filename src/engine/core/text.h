#pragma once

#include <optional>
#include <string>
#include <string_view>

// The few things about texts that the engine itself needs.
namespace engine {

// The text as a number: decimal with sign, fraction and exponent, or hexadecimal with 0x, and
// blanks around it. Nothing for any other text, even if it begins with a number.
std::optional<double> toNumber(std::string_view text);

// The shortest decimal text that reads back as the same number; a whole one without a fraction.
std::string numberText(double number);

// The letters of an UTF-8 text. Each broken byte becomes the sign for that, U+FFFD.
std::u32string lettersOf(std::string_view text);
// The way back to UTF-8.
std::string textOf(std::u32string_view letters);

}  // namespace engine
