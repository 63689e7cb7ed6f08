#pragma once

#include <functional>
#include <string>

#include "base/vyn.h"
#include "engine/scene/label.h"

namespace vyn {

// Lets a text appear letter by letter. A word that won't fit into its line begins on the next one,
// instead of jumping there half written.
class Typewriter {
 public:
  // In place of the text before.
  void type(const Ref<Label>& label, std::string text, double secondsForLetter);
  // At the speed of all dialogs: each step adds three bytes, which are one Chinese letter or three
  // Latin ones.
  void talk(const Ref<Label>& label, std::string text);

  bool isTyping() const { return steps_.running(); }
  void finish();  // shows all of it
  void stop() { steps_.cancel(); }

 private:
  using Beginning = std::function<std::string(const std::string& text, int step)>;
  void start(const Ref<Label>& label, std::string text, double seconds, Beginning beginning);
  // Breaks the line before the last word when the whole of that word won't fit on it.
  std::string inItsLines(std::string beginning) const;

  Ref<Label> label_;
  std::string text_;
  Timer steps_;
};

}  // namespace vyn
