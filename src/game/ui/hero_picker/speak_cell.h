#pragma once

#include "base/windows/widget.h"

namespace vyn {

// What somebody has to say, one line after the other.
struct Speech {
  // Where the speaker can be touched, seen from the bubble's tip.
  Point touchPosition = {};
  Size touchAreaSize = {};
  bool noTouch = false;

  std::vector<std::string> msgs = {};
  std::vector<std::string> sounds = {};  // of each line; may be missing
  std::vector<double> times = {};        // seconds; a line without has the usual time
  std::string name = {};                 // whose bubble it is, if that has to be said
  bool atRandom = false;                 // else they come in their order
  int hero = 0;                          // whose voice is brought to the device first

  // For a swipe to the right and to the left.
  std::function<void()> lastFunc = {}, nextFunc = {};
};

// A speech bubble whose tip is its position. A tap on the speaker shows the next line.
class SpeakCell : public BaseNode {
 public:
  explicit SpeakCell(Speech speech);

  void onclick();
  // A line of the moment, with a voice if there is one.
  void say(const std::string& line, double seconds, const std::string& sound = {});
  void removeDelay();  // takes the line down

 private:
  void touched(const Touch& touch);
  void sayNext();

  Speech speech_;
  std::optional<size_t> last_;
};

}  // namespace vyn
