#include "base/models/model.h"
#include "base/requests/backend.h"
#include "base/tables/translation.h"
#include "base/tables/window.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "names/event.h"

// Keeps what open windows show up to date.
namespace vyn {
namespace {

template <class Test>
bool isAnyAbove(const BaseWindow& window, Test test) {
  const auto& windows = WindowManager::get().windows();
  return std::any_of(
      std::find(windows.begin(), windows.end(), &window), windows.end(),
      [&](const auto& other) { return other != &window && std::invoke(test, *other); });
}

// One that is closing doesn't count: the window that opened it shows the result.
bool isOpenDialog(const BaseWindow& window) {
  return window.windowType() == WindowTable::layerOfDialogs && WindowManager::isReady(window);
}

// A tap that was still meant for the window reaches nothing below it.
void closeUnasked(BaseWindow& window) {
  constexpr double reaction = 0.5;  // seconds
  const bool wasSeen = window.isRunning();
  window.close();
  if (wasSeen) input().noteScreenChange(reaction, false);
}

}  // namespace

void BaseWindow::loadState(Done loaded) {
  // When the window opens, the caller has already loaded what it shows.
  const Feature* feature = hasState_ ? featureNamed(name()) : nullptr;
  if (feature && feature->load) return feature->load(std::move(loaded));
  loaded();
}

void BaseWindow::beginState() {
  const auto isLoaded = std::make_shared<bool>(false);
  const auto begin = [this, isLoaded] {
    loadState(ifOk(
        [this, isLoaded] {
          if (std::exchange(*isLoaded, true)) return showStateSoon();  // both loads are done
          hasState_ = true;
          if (!isOver_ || outlastsEvents()) showState();
          if (!hasState_) return;
          subject_ = subject();
          listen(event::OUTDATED, *this, [this](const Event&) { renewState(); });
          // What the player has stands in many windows, and changes in others above them.
          for (int change :
               {event::BACKPACK_CHANGED, event::ECONOMY_AFTER, event::OWN_RECORD_CHANGED}) {
            listen(change, *this, [this](const Event&) {
              if (isAnyAbove(*this, isOpenDialog)) showStateSoon();
            });
          }
        },
        [this] { close(); }));
  };
  begin();
  if (*isLoaded) return;
  // Some loads never report a failure. One that was lost is repeated once the network is back.
  listen(event::OUTDATED, *this, [isLoaded, begin](const Event&) {
    if (!*isLoaded) backend().askQuietly(begin);
  });
}

void BaseWindow::renewState() {
  if (isOver_) return;  // the server would refuse, and say so in the middle of the last game
  backend().askQuietly([this] {
    loadState(ifOk([this] {
      const Value before = std::exchange(subject_, subject());
      if (subject_ != before) closeAboveSoon();
      // Others may show the same.
      for (const auto& window : WindowManager::get().windows()) window->showStateSoon();
    }));
  });
}

void BaseWindow::showStateSoon() {
  if (!hasState_ || redraw_.running()) return;
  redraw_ = scheduler().eachFrame(*this, [this](double) {
    if (input().isTouched() || input().edited() || !mayShowState()) return;
    if (isAnyAbove(*this, &BaseWindow::coversStage)) return;  // until it can be seen again
    redraw_.cancel();
    if (!isOver_ || outlastsEvents()) showState();
  });
}

void BaseWindow::closeAboveSoon(std::string_view news) {
  if (!news.empty()) farewell_ = news;
  if (aging_.running()) return;
  aging_ = scheduler().eachFrame(*this, [this](double) {
    if (state_ == State::Closing) return aging_.cancel();
    if (state_ != State::Open) return;
    if (input().isTouched() || input().edited() || !mayShowState() || outlastsEvents()) return;
    if (isAnyAbove(*this, &BaseWindow::outlastsEvents)) return;  // the player is busy there
    if (!WindowManager::get().closeAbove(*this)) return;
    aging_.cancel();
    if (const std::string key = std::exchange(farewell_, {}); !key.empty()) toast(tr(key));
    if (isOver_) close();
  });
}

void BaseWindow::follow(BaseModel& model) {
  const auto take = [this](const BaseModel::Standing& now) {
    isOver_ |= now.isOver;
    closeAboveSoon(now.news);
  };
  const BaseModel::Standing first = model.standing();
  if (first.isOver) take(first);  // over before the window opened, as after a fight
  model.onChange(*this, [this, &model, take, last = first]() mutable {
    const BaseModel::Standing now = model.standing();
    if (!std::exchange(last, now).isSameAs(now)) take(now);
    showStateSoon();
  });
}

bool BaseWindow::outlastsEvents() const { return tables::window->whenOutdated(name()) == "stays"; }

// Pages that outlast their event are those in which a game was begun.
bool BaseWindow::holdsPlayer() const {
  return !mayShowState() || (tables::window->kind(name()) == "page" && outlastsEvents());
}

void BaseWindow::closeWhenStale() {
  closesWhenStale_ = true;
  for (int name : {event::NEW_DAY, event::REQUEST_UNCONFIRMED}) {
    listen(name, *this, [this](const Event&) { closeUnasked(*this); });
  }
}

void BaseWindow::closeAt(int64_t time) {
  constexpr int64_t onItsWay = 1;  // an answer in the last second would reach the server too late
  startCountdown(time - onItsWay, *this, [this](int64_t left) {
    if (left == 0) closeUnasked(*this);
  });
}

}  // namespace vyn
