#include "base/models/model.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "names/event.h"

// What an open window shows stays right.
namespace vyn {

void BaseWindow::loadState(Done loaded) {
  // At the opening, whoever has opened the window has loaded it.
  const Feature* feature = hasState_ ? featureNamed(name()) : nullptr;
  feature && feature->load ? feature->load(std::move(loaded)) : loaded();
}

void BaseWindow::beginState() {
  loadState(ifOk(
      [this] {
        hasState_ = true;
        showState();
        if (!hasState_) return;
        subject_ = subject();
        listen(event::OUTDATED, *this, [this](const Event&) { renewState(); });
      },
      [this] { close(); }));
}

void BaseWindow::renewState() {
  loadState(ifOk([this] {
    const Value before = std::exchange(subject_, subject());
    if (subject_ != before) WindowManager::get().closeAbove(*this);
    // Others may show the same.
    for (const auto& window : WindowManager::get().windows()) window->showStateSoon();
  }));
}

void BaseWindow::showStateSoon() {
  if (!hasState_ || redraw_.running()) return;
  redraw_ = scheduler().eachFrame(*this, [this](double) {
    if (input().isTouched() || input().edited() || !mayShowState()) return;
    redraw_.cancel();
    showState();
  });
}

void BaseWindow::follow(BaseModel& model) {
  model.onChange(*this, [this] { showStateSoon(); });
}

void BaseWindow::closeWhenOutdated() {
  listen(event::OUTDATED, *this, [this](const Event&) { close(); });
}

}  // namespace vyn
