#pragma once

#include "base/windows/widget.h"

namespace vyn {

// What a character says, one line after the other.
struct Speech {
  // Where the speaker can be touched, relative to the bubble's tip.
  Point touchPosition = {};
  Size touchAreaSize = {};
  bool noTouch = false;

  std::vector<std::string> msgs = {};
  std::vector<std::string> sounds = {};  // of each line; may be missing
  std::vector<double> times = {};        // seconds; a line without one gets the default
  std::string name = {};                 // the speaker's name, if it is shown
  bool atRandom = false;                 // otherwise the lines come in order
  int hero = 0;                          // whose voice is downloaded first

  // For a swipe to the right and to the left.
  std::function<void()> lastFunc = {}, nextFunc = {};
};

// A speech bubble whose tip is its position. A tap on the speaker shows the next line.
class SpeakCell : public BaseNode {
 public:
  explicit SpeakCell(Speech speech);

  void onclick();
  // Shows a single line at once, with a voice if there is one.
  void say(const std::string& line, double seconds, const std::string& sound = {});
  void removeDelay();  // removes the line

 private:
  void touched(const Touch& touch);
  void sayNext();

  Speech speech_;
  std::optional<size_t> last_;
};

}  // namespace vyn
