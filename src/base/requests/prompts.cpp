#include "base/requests/prompts.h"

#include "base/requests/loading.h"
#include "engine/core/singleton.h"

namespace vyn {
namespace {

class NoLoading : public Loading {
  void add(double) override {}
  void remove() override {}
  void reset() override {}
};

struct LoadingSlot {
  std::unique_ptr<Loading> loading = std::make_unique<NoLoading>();
};

}  // namespace

Loading& loading() { return *singleton<LoadingSlot>().loading; }

void setLoading(std::unique_ptr<Loading> loading) {
  singleton<LoadingSlot>().loading = std::move(loading);
}

Prompts& prompts() { return singleton<Prompts>(); }

void Prompts::show(Prompt prompt) {
  for (const auto& [number, other] : waiting_) {
    if (other.text == prompt.text) return;
  }
  int number = ++lastNumber_;
  prompt.onRight = answer(number, std::move(prompt.onRight));
  if (prompt.onLeft) prompt.onLeft = answer(number, std::move(prompt.onLeft));
  waiting_.emplace_back(number, std::move(prompt));
  if (!timer_.running()) timer_ = scheduler().eachFrame(*this, [this](double) { openNext(); });
}

void Prompts::toast(const std::string& text) {
  if (windows_) windows_->toast(text);
}

void Prompts::openNext() {
  if (waiting_.empty()) return timer_.cancel();
  if (windows_ && windows_->isFree()) windows_->open(waiting_.front().second);
}

std::function<void()> Prompts::answer(int number, std::function<void()> action) {
  return [this, number, action = std::move(action)] {
    if (waiting_.empty() || waiting_.front().first != number) return;  // answered before
    auto chosen = action;  // the next line ends this function's own copy
    waiting_.pop_front();
    if (chosen) chosen();
  };
}

}  // namespace vyn
