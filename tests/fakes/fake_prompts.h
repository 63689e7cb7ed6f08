#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/requests/prompts.h"

namespace vyn {

// A player who looks at one alert at a time, and presses when the test says so.
class FakePrompts : public PromptWindows {
 public:
  // Takes the place of the screen for this run.
  static FakePrompts& install() {
    auto made = std::make_unique<FakePrompts>();
    FakePrompts& screen = *made;
    prompts().setWindows(std::move(made));
    return screen;
  }

  bool isFree() const override { return !shown && !otherAlert; }
  void open(const Prompt& prompt) override { shown = prompt; }
  void toast(const std::string& text) override { toasts.push_back(text); }

  std::string text() {
    scheduler().advance(0);
    return shown ? shown->text : "";
  }
  void pressRight() { std::exchange(shown, {}).value().onRight(); }
  void pressLeft() { std::exchange(shown, {}).value().onLeft(); }

  std::optional<Prompt> shown;
  bool otherAlert = false;
  std::vector<std::string> toasts;
};

}  // namespace vyn
