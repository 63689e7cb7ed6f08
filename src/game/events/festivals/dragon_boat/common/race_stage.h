#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

// What the races of both regattas have in common on the screen. The nodes are in each race's own
// layout:
//
//   dragon_boat_back_sea1, dragon_boat_back_sea2   two strips of the sea, each a screen wide
//   mask_red                                       the flash after a wrong stroke
//   text_state1, text_state2 ...                   words, of which one shows at a time
//   sprite_1, sprite_2, sprite_3                   the digits before the start; all are hidden
class RaceStage {
 public:
  // The names that the layout gives to its words and digits.
  explicit RaceStage(LayoutHost& race, std::string words = "text_state",
                     std::string digits = "sprite_");

  void showDigit(int digit);  // 0: none
  void showWord(int word);    // 0: none
  void showWordBriefly(int word);
  int word() const { return word_; }  // that shows now

  void flash(double delay);  // red, which begins to fade after `delay` seconds
  // Moves the sea to where it lies after `way` units of the course.
  void placeSea(double way);

 private:
  void show(const std::string& kind, int& shown, int number);

  LayoutHost& race_;
  const std::string words_, digits_;
  int word_ = 0, digit_ = 0;
};

// Reads "01'23\"45", from hundredths of a second.
std::string raceClock(int64_t hundredths);
// From the seconds that requests and records name, with their two decimals.
int64_t hundredthsOf(const Value& seconds);

}  // namespace vyn
