#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/tables/translation.h"

namespace vyn {

// The names of a few things that have a number, in the player's language. A number without a name
// gives an empty text.
std::string currencyName(int currency);         // of Currency
std::string attributeName(int attribute);       // of HeroAttribute
std::string heroTypeName(int type);             // of HeroType
std::string stageLevelName(int level);          // of StageLevel
std::string arenaBuffAwardName(int buffAward);  // of ArenaBuffAwardType

// "Lv.12". Scales of their own have their own letters: levelText(3, "LV") is "LV3".
std::string levelText(int level, std::string_view letters = "Lv.");

// How many there are of what an icon shows: "x1,200", or "X 1,200".
std::string countText(int64_t count, std::string_view sign = "x");

// What may have a fraction: "1,200.5".
std::string amountText(double amount);

// How long ago somebody was last here: "3 hours ago".
std::string lastLoginTimeString(int64_t serverTime);

// Why something with heroes can't be done (AlertInfo), with what the text asks for.
std::string_view alertKey(int info);
template <class... Values>
std::string alertMessage(int info, const Values&... values) {
  return tr(alertKey(info), values...);
}

}  // namespace vyn
