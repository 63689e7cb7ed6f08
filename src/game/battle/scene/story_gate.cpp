#include "game/battle/scene/story_gate.h"

#include "base/tables/window.h"
#include "base/windows/window_manager.h"
#include "names/event.h"

namespace vyn {
namespace {

struct StoryGate : Object {
  Ref<Fight> fight;
  std::string window;
  std::function<void()> next;

  void pass() {
    if (auto step = std::exchange(next, {}); step && fight->hasHost()) step();
  }
};

void watchStory(const Ref<StoryGate>& gate) {
  if (!gate->next) return;
  if (!WindowManager::get().isWindowOpen(gate->window)) return gate->pass();
  gate->fight->after(0.25, [gate] { watchStory(gate); });
}

}  // namespace

void playStoryThen(Fight& fight, std::string_view name, Value params, int min, int max,
                   std::function<void()> next) {
  Ref<StoryGate> gate = make<StoryGate>();
  gate->fight = fight;
  gate->window = name;
  gate->next = std::move(next);
  const Ref<BaseWindow> story = tables::window->has(name) ? openWindow(name, params) : nullptr;
  if (story) {
    story->events().listen(event::STORY_COMPLETE, fight, [=](const Event& event) {
      const int state = event["state"].toInt();
      if (state >= min && state <= max) gate->pass();
    });
  }
  watchStory(gate);
}

}  // namespace vyn
