#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/windows/base_window.h"

// What a player sees of the running scene: how it looks and what it says, and nothing of what lies
// behind it.
namespace vyn {

// Something that takes touches.
struct Control {
  Ref<Node> node;
  std::string place;      // "arena/tickets/plus"
  std::string words;      // that stand on it
  bool isMarked = false;  // with a red point

  std::string name() const { return place.substr(place.rfind('/') + 1); }
  std::string told() const { return place + (words.empty() ? "" : " \"" + words + "\""); }
};
Control seen(Node& node);
// By its place (walks/finger.h). Empty where nothing is shown.
std::optional<Control> seenAt(std::string_view place);
std::vector<Control> controlsOf(const Node& root);
// Of the window in front, or of the home screen.
std::vector<Control> controlsInFront();
std::optional<Control> firstInFront(const std::function<bool(const Control&)>& isMeant);

// The texts that can be read there: "Arena | 3 of 5 | Fight".
std::string wordsOn(const Node& node);
bool contains(std::string_view words, std::string_view piece);
std::string withoutNumbers(std::string words);
// "ends in 3d 12h" and "11:59:03" are new each time, and say nothing new.
std::string withoutTimes(const std::string& words);
// The short text that passes over everything. Each is a window of its own.
Ref<BaseWindow> shownToast();

// Those that have opened over the home screen, from the back to the front.
std::vector<Ref<BaseWindow>> openedWindows();
// The front one in which something can be tapped. Empty at home.
Ref<BaseWindow> frontWindow();
bool isInFront(std::string_view window);
// Whether it only asks for a yes or no.
bool isQuestion(const BaseWindow& window);

// All that a player would notice: texts but for times, what is there, how buttons look, and where
// one writes.
std::string describeScreen();
// Whether it is a lit button, and not the chosen one of several tabs or boxes.
bool isActionable(const Node& node);

}  // namespace vyn
