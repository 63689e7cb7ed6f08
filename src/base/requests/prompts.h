#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// A question or notice that must not get lost.
struct Prompt {
  std::string text;
  std::string right = {};  // the button's caption; empty: the alert's own
  std::function<void()> onRight = {};
  std::function<void()> onLeft = {};  // without it there is one button
};

// How prompts are shown. Implemented where the windows are.
class PromptWindows {
 public:
  virtual ~PromptWindows() = default;
  // Whether a prompt can open now: a scene runs, and no other alert is open or closing.
  virtual bool isFree() const = 0;
  // A button closes the alert and then calls its function.
  virtual void open(const Prompt& prompt) = 0;
  // A short text that disappears by itself.
  virtual void toast(const std::string& text) = 0;
  // The toast and the alert that are open.
  virtual std::vector<Ref<Object>> shown() const { return {}; }
};

// Shows prompts one after the other. One that has to wait for another alert, or that a change of
// scene closed before it was answered, opens as soon as it can.
class Prompts : public Object {
 public:
  // Does nothing while one with the same text still waits for its answer.
  void show(Prompt prompt);
  void toast(const std::string& text);
  std::vector<Ref<Object>> shown() const {
    return windows_ ? windows_->shown() : std::vector<Ref<Object>>();
  }
  void setWindows(std::unique_ptr<PromptWindows> windows) { windows_ = std::move(windows); }

 private:
  void openNext();
  std::function<void()> answer(int number, std::function<void()> action);

  std::deque<std::pair<int, Prompt>> waiting_;  // numbered; the first one may be open
  int lastNumber_ = 0;
  std::unique_ptr<PromptWindows> windows_;
  Timer timer_;
};
Prompts& prompts();

}  // namespace vyn
