#include "base/windows/unasked_news.h"

#include <deque>

#include "base/windows/base_scene.h"
#include "base/windows/window_manager.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"

namespace vyn {

bool isPlayerFree() {
  const Ref<BaseScene> scene = director().runningScene().as<BaseScene>();
  if ((scene && scene->holdsPlayer()) || input().isTouched() || input().edited()) return false;
  return std::ranges::none_of(WindowManager::get().windows(), [](const Ref<BaseWindow>& window) {
    return window->isShown() && window->holdsPlayer();
  });
}

namespace {

class UnaskedNews : public Object {
 public:
  void add(std::function<void()> tell) {
    waiting_.push_back(std::move(tell));
    if (!timer_.running()) timer_ = scheduler().eachFrame(*this, [this](double) { tellNext(); });
  }

 private:
  void tellNext() {
    if (!isPlayerFree()) return;
    const std::function<void()> tell = std::move(waiting_.front());
    waiting_.pop_front();
    if (waiting_.empty()) timer_.cancel();
    fenced("news", tell);
  }

  std::deque<std::function<void()>> waiting_;
  Timer timer_;
};

}  // namespace

void tellWhenFree(std::function<void()> tell) { singleton<UnaskedNews>().add(std::move(tell)); }

}  // namespace vyn
