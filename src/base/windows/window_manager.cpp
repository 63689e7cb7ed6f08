#include "base/windows/window_manager.h"

#include <algorithm>

#include "base/assets/preload.h"
#include "base/console.h"
#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/pictures/picture_budget.h"
#include "base/requests/ask.h"
#include "base/tables/media.h"
#include "base/tables/window.h"
#include "base/widgets/frames.h"
#include "base/windows/base_scene.h"
#include "base/windows/music.h"
#include "base/windows/window_variant.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/scene/action.h"
#include "engine/scene/input.h"
#include "names/WindowAnimation.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr int middleOfStage = 4;  // as a layout type
constexpr double animationSeconds = 0.15;
constexpr std::string_view topBar = "main_scene_top";

Ref<BaseWindow> makeWindow(std::string_view name, const Value& params) {
  // The last one that was registered wins, so that a test's comes before the game's.
  const auto& variants = Registered<WindowVariant>::all();
  for (auto variant = variants.rbegin(); variant != variants.rend(); ++variant) {
    if (variant->window == name && variant->fits(params)) return variant->make();
  }
  return WindowClass::make(tables::window->className(name));
}

// Windows that close with a sound open with one. Rewards, in front of the rest, bring their own.
bool opensWithSound(const BaseWindow& window) {
  const WindowTable& table = *tables::window;
  if (table.priority(window.name()) != 0) return false;
  const Ref<DialogFrame> dialog = window.background().as<DialogFrame>();
  const Ref<PageFrame> page = window.background().as<PageFrame>();
  return table.tapBeside(window.name()) == "closes" ||
         (dialog && dialog->closeButton()->parent()) || (page && page->hasTopBar);
}

// Ignores taps while a window comes or goes; not for bars, guides and news, which come unasked.
void holdTouches(const BaseWindow& window, const Ref<Node>& blockLayer, double seconds) {
  const bool coversOthers =
      window.windowType() == WindowTable::layerOfDialogs || (blockLayer && seconds > 0);
  if (!coversOthers) return;
  // A page may open because the player goes back to it, so it doesn't count as new.
  const bool isPage = tables::window->isOpaque(window.name());
  input().noteScreenChange(seconds, WindowManager::isReady(window) && !isPage);
}

}  // namespace

WindowManager& WindowManager::get() { return singleton<WindowManager>(); }

// -- Opening

Ref<BaseWindow> WindowManager::openWindow(std::string_view name, Value params, Value opened) {
  console("open window " + std::string(name));
  constexpr std::string_view spared[] = {"loading", "new_loading", "toast"};
  if (noCacheMode_ && !isInTable(spared, name)) dropUnusedPictures();
  return open(std::string(name), name, std::move(params), std::move(opened));
}

Ref<BaseWindow> WindowManager::openAnnotherWindow(std::string_view name, Value params,
                                                  Value opened) {
  int64_t number = params["cloneNum"].integer();
  std::string key = std::string(name) + (number ? std::to_string(number) : "");
  return open(key, name, std::move(params), std::move(opened), true);
}

Ref<BaseWindow> WindowManager::open(const std::string& key, std::string_view name, Value params,
                                    Value opened, bool isCopy) {
  if (!tables::window->hasWindow(name)) {
    completeOpening({}, key, params, {std::move(opened)}, isCopy);
    return {};
  }
  if (Ref<BaseWindow> present = getWindow(key)) {
    if (present->isReady()) {
      completeOpening(present, key, params, {std::move(opened)}, isCopy);
      return present;
    }
    if (present->state_ == State::Loading) {
      present->waitingForOpen_.push_back(std::move(opened));
      return present;
    }
    remove(present, {});
  }

  Ref<BaseWindow> window = makeWindow(name, params);
  window->setName(std::string(name));
  window->key_ = key;
  window->windowLayer_ = params["window_layer"].toInt(-1);
  window->touch().setSwallow(tables::window->canTouch(name));
  window->waitingForOpen_.push_back(std::move(opened));
  // A window that names another one in "below" comes up behind it.
  windows_.insert(std::ranges::find(windows_, getWindow(params["below"].text())), window);
  preloadWindowsByName(window->name(), [this, window, params] { show(window, params); });
  return window;
}

// Brings what comes after this window in the order to the front of their layer again.
static void raiseAbove(std::vector<Ref<BaseWindow>> order, BaseWindow& window) {
  Node& layer = *window.parent();
  for (auto above = std::ranges::find(order, Ref(&window)) + 1; above != order.end(); ++above) {
    if ((*above)->parent() == &layer) layer.addChild(*above, (*above)->z());
  }
}

void WindowManager::show(Ref<BaseWindow> window, Value params) {
  if (window->state_ != State::Loading) return;  // closed before its files had come
  Trail here("window", window->key_);
  fenced("opening", [&] {
    if (!window->loadRes()) return;
    window->state_ = State::Opening;
    if (tables::window->whenOutdated(window->name()) == "closes") window->closeWhenStale();
    window->willOpen(params);
    if (!window->isReady()) return;
    window->beginState();
    if (const int64_t end = params["until"].integer()) window->closeAt(end);
    if (!window->isReady()) return;
    window->completeFrame();
    place(*window);
    if (params.has("below")) raiseAbove(windows_, *window);
    keepPicturesInBudget();
  });
  if (window->state_ == State::Closed) return;  // it has closed itself
  if (!window->isRunning()) return forget(*window);

  if (opensWithSound(*window)) playSound("ui_open_window");
  // The animation runs on the window itself and ends with it, so a plain pointer is safe.
  playWindowAnimations(*window, tables::window->openAnimations(window->name()),
                       [this, shown = window.get(), params] { finishOpening(shown, params); });
  checkBgEffectVisible();
  checkHideTouchWindow();
}

void WindowManager::finishOpening(Ref<BaseWindow> window, const Value& params) {
  window->state_ = State::Open;
  fenced("didOpen()", [&] { window->didOpen(params); });
  completeOpening(window, window->key_, params, std::exchange(window->waitingForOpen_, {}),
                  window->key_ != window->name());
  if (window->isReady()) {
    dispatchEvent(event::WINDOW_DID_OPEN, {{"windowName", window->key_}, {"params", params}});
  }
}

void WindowManager::place(BaseWindow& window) {
  Ref<BaseScene> scene = director().runningScene().as<BaseScene>();
  if (!scene) throw Error("windows can only open while a BaseScene is shown");
  Node& layer = this->layer(window.windowType());
  if (!layer.parent()) scene->addWindowLayer(layer, window.windowType());

  const Size stage = stageSize();
  const Size size{std::min(window.contentSize().width, stage.width),
                  std::min(window.contentSize().height, stage.height)};
  window.setContentSize(size);
  // The row's code counts the places from the top left, three in each row.
  auto part = [](int code) { return static_cast<float>(std::clamp(code, 0, 2)) / 2; };
  const int code = window.layoutType();
  const Point corner{part(code % 3) * (stage.width - size.width),
                     (1 - part(code / 3)) * (stage.height - size.height)};
  window.setPosition(corner + tables::window->offset(window.name()));
  layer.addChild(window, tables::window->priority(window.name()));
  window.resetBlockLayer();
}

void WindowManager::completeOpening(Ref<BaseWindow> window, const std::string& key,
                                    const Value& params, const std::vector<Value>& opened,
                                    bool isCopy) {
  for (const Value& callback : opened) {
    fenced("a window's opening", [&] { callback(window); });
  }
  setBackground(key);
  if (window && !window->isReady()) return;  // a callback has closed it
  if (window) {
    closeExceptWindow(*window);
    setHideWindows(*window, false);
    setSideWindows(*window, false);
  }
  addWindowHistory(key, params, opened.empty() ? Value() : opened.front());
  if (window && !isCopy)
    fenced("afterCompleteOpenWindow()", [&] { window->afterCompleteOpenWindow(); });
}

// -- Closing

void WindowManager::closeWindow(std::string_view name, Closing how) {
  if (Ref<BaseWindow> window = getWindow(name)) return closeWindow(*window, std::move(how));
  completeClosing({}, std::string(name), {std::move(how.closed)});
}

void WindowManager::closeWindow(BaseWindow& closing, Closing how) {
  const Ref<BaseWindow> window = closing;  // kept until we are done
  Trail here("window", window->key_);
  if (window->state_ == State::Closed) {
    return completeClosing({}, window->key_, {std::move(how.closed)});
  }
  window->waitingForClose_.push_back(std::move(how.closed));
  if (window->state_ == State::Closing) {
    if (how.immediately) remove(window, how.params);
    return;
  }
  if (window->state_ == State::Loading) {
    forget(*window);
    return completeClosing({}, window->key_, std::exchange(window->waitingForClose_, {}));
  }

  window->state_ = State::Closing;
  window->swallowTouches();
  for (const std::string& child : tables::window->childWindowNames(window->name())) {
    if (isWindowOpen(child)) closeWindow(child, {.immediately = true, .params = how.params});
  }
  fenced("closing", [&] { window->willClose(how.params); });
  endMusic(*window);
  dispatchEvent(event::WINDOW_WILL_CLOSE, {{"windowName", window->key_}});
  if (window->state_ == State::Closed) return;  // a listener has closed it at once
  window->stopActions();
  if (how.immediately || !window->isRunning()) {
    remove(window, how.params);
  } else {
    if (window->blockLayer_) window->blockLayer_->run(fadeOut(animationSeconds));
    playWindowAnimations(closing, tables::window->closeAnimations(window->name()),
                         [this, &closing, params = how.params] { remove(closing, params); });
  }
  checkBgEffectVisible();
}

void WindowManager::remove(Ref<BaseWindow> window, Value params) {
  if (window->state_ == State::Closed) return;
  const std::string key = window->key_;
  holdTouches(*window, window->blockLayer_, 0);
  forget(*window);
  fenced("didClose()", [&] { window->didClose(params); });
  completeClosing(window, key, std::exchange(window->waitingForClose_, {}));
  dispatchEvent(event::WINDOW_DID_CLOSE, {{"windowName", key}});
  checkHideTouchWindow();
}

void WindowManager::forget(BaseWindow& window) {
  const Ref<BaseWindow> kept = window;
  window.state_ = State::Closed;
  endMusic(window);
  if (window.parent()) {
    window.removeFromParent();
  } else {
    window.onCleanup();
  }
  std::erase(windows_, kept);
  dropEmptyLayer(window.windowType());
  trimPicturesSoon();
}

// In the next frame, when nobody holds what has just left the screen.
void WindowManager::trimPicturesSoon() {
  if (!trimming_.running()) trimming_ = scheduler().once(0, *this, keepPicturesInBudget);
}

void WindowManager::completeClosing(const Ref<BaseWindow>& window, const std::string& key,
                                    const std::vector<Value>& closed) {
  for (const Value& callback : closed) {
    fenced("a window's closing", [&] { callback(window); });
  }
  setBackground(key);
  if (window) {
    setHideWindows(*window, true);
    setSideWindows(*window, true);
  }
  if (!isWindowOpen(key)) deleteWindowHistory(key);  // a callback may have opened it again
}

void WindowManager::closeAllWindows() {
  // As many turns as windows: what opens meanwhile stays.
  for (size_t turns = windows_.size(); turns > 0 && !windows_.empty(); --turns) {
    closeWindow(*windows_.front(), {.immediately = true, .params = {{"close_all", true}}});
  }
  history_.clear();
}

void WindowManager::closeAllWindowsForGuide() {
  constexpr std::string_view staying[] = {topBar, "main_scene_middle", "main_scene_left",
                                          "main_scene_bottom"};
  const std::vector<Ref<BaseWindow>> present = windows_;
  for (const Ref<BaseWindow>& window : present) {
    if (isInTable(staying, window->key_) || window->state_ == State::Closed) continue;
    closeWindow(*window, {.immediately = true, .params = {{"close_all", true}}});
  }
}

bool WindowManager::closeAbove(const BaseWindow& window) {
  std::vector<Ref<BaseWindow>> above;
  for (auto other = windows_.rbegin(); other != windows_.rend() && *other != &window; ++other) {
    if ((*other)->windowType() != WindowTable::layerOfDialogs || !(*other)->isReady()) continue;
    if (!(*other)->mayShowState()) return false;
    above.push_back(*other);
  }
  for (const Ref<BaseWindow>& other : above) closeWindow(*other, {});
  return true;
}

void WindowManager::leaveScene() {
  closeAllWindows();
  while (!windows_.empty()) forget(*windows_.back());  // opened while the others closed
  layers_.clear();
  trimPicturesSoon();
}

void WindowManager::hideAllWindows() {
  for (const Ref<BaseWindow>& window : windows_) window->setVisible(false);
}

// -- Which windows there are

Ref<BaseWindow> WindowManager::getWindow(std::string_view name) const {
  for (const Ref<BaseWindow>& window : windows_) {
    if (window->key_ == name) return window;
  }
  return {};
}

std::vector<Ref<BaseWindow>> WindowManager::windowsInZOrder() const {
  std::vector<Ref<BaseWindow>> windows = windows_;
  std::ranges::stable_sort(windows, {}, [](const Ref<BaseWindow>& window) {
    return std::pair(window->windowType(), window->z());
  });
  return windows;
}

bool WindowManager::isWindowVisible(std::string_view name) const {
  Ref<BaseWindow> window = getWindow(name);
  return window && window->visible();
}

bool WindowManager::isMoving() const {
  return std::ranges::any_of(
      windows_, [](const Ref<BaseWindow>& window) { return window->state_ != State::Open; });
}

bool WindowManager::isInMainWindow() const {
  constexpr std::string_view own[] = {topBar, "main_scene_middle", "main_scene_left",
                                      "main_scene_bottom", "main_scene_touch"};
  return std::ranges::all_of(
      windows_, [&](const Ref<BaseWindow>& window) { return isInTable(own, window->key_); });
}

bool WindowManager::hasMajorWindow() const {
  constexpr std::string_view minor[] = {topBar, "main_scene_right"};
  return std::ranges::any_of(
      windows_, [&](const Ref<BaseWindow>& window) { return !isInTable(minor, window->key_); });
}

void WindowManager::addWindowHistory(std::string_view name, Value params, Value opened) {
  deleteWindowHistory(name);
  history_.push_back({std::string(name), std::move(params), std::move(opened)});
}

void WindowManager::deleteWindowHistory(std::string_view name) {
  std::erase_if(history_, [&](const Entry& entry) { return entry.name == name; });
}

// -- Layers and animations

Node& WindowManager::layer(int index) {
  Ref<Node>& layer = layers_[index];
  if (!layer) {
    layer = make<Node>();
    layer->setContentSize(stageSize());
    if (index == WindowTable::layerOfDialogs) layer->touch().setSwallow(true);
  }
  return *layer;
}

void WindowManager::dropEmptyLayer(int index) {
  auto layer = layers_.find(index);
  if (layer == layers_.end() || !layer->second->children().empty()) return;
  layer->second->removeFromParent();
  layers_.erase(layer);
}

void WindowManager::playWindowAnimations(BaseWindow& window, const std::vector<int>& animations,
                                         std::function<void()> completion) {
  const Ref<Node>& content = window.contentView();
  std::vector<Action> parts;
  for (int animation : content ? animations : std::vector<int>()) {
    switch (animation) {
      case WindowAnimation::FADE_IN:
        content->setOpacity(0);
        parts.push_back(fadeIn(animationSeconds));
        break;
      case WindowAnimation::FADE_OUT:
        parts.push_back(fadeOut(animationSeconds));
        break;
      case WindowAnimation::BOX_IN:
        content->setScale(0);
        parts.push_back(ease(Ease::BackOut, scaleTo(animationSeconds, 1)));
        break;
      case WindowAnimation::BOX_OUT:
        parts.push_back(ease(Ease::BackIn, scaleTo(animationSeconds, 0)));
        break;
    }
  }
  const double seconds = parts.empty() ? 0 : animationSeconds;
  holdTouches(window, window.blockLayer_, seconds);
  if (parts.empty()) return completion();
  content->cascadeOpacityBelow();  // also for what the window has added
  window.run(sequence(on(content, together(std::move(parts))), call(std::move(completion))));
}

// -- How windows affect each other

void WindowManager::setBackground(std::string_view name) {
  if (name == topBar) return;
  withWindow<MainSceneTop>(topBar, [&](MainSceneTop& top) {
    top.setBgVisible(std::ranges::any_of(
        windows_, [](const Ref<BaseWindow>& window) { return window->showBackground(); }));
  });
}

void WindowManager::closeExceptWindow(const BaseWindow& window) {
  std::vector<std::string> closing;
  for (const Entry& entry : history_) {
    if (window.isExcept(entry.name)) closing.push_back(entry.name);
  }
  for (const std::string& name : closing) closeWindow(name);
}

void WindowManager::setHideWindows(BaseWindow& window, bool closing) {
  window.setVisible(!closing);
  std::vector<Ref<BaseWindow>> others;  // the last opened first
  for (auto entry = history_.rbegin(); entry != history_.rend(); ++entry) {
    Ref<BaseWindow> other = getWindow(entry->name);
    if (other && other != &window) others.push_back(other);
  }
  auto isHiddenByOneOf = [](const std::vector<Ref<BaseWindow>>& windows, const BaseWindow& hidden) {
    return std::ranges::any_of(windows, [&](const Ref<BaseWindow>& other) {
      return other != &hidden && other->isHide(hidden.name());
    });
  };
  auto appear = [](BaseWindow& other) {
    other.setVisible(true);
    fenced("a window's appearance", [&] { other.onAppear(); });
  };
  auto hide = [](BaseWindow& other) {
    other.setVisible(false);
    fenced("a window's hiding", [&] { other.onHide(); });
  };
  for (const Ref<BaseWindow>& other : others) {
    if (window.isHide(other->name())) {
      if (!closing) {
        hide(*other);
      } else if (!isHiddenByOneOf(others, *other)) {
        appear(*other);
      }
    } else if (window.isShowWnd(other->name())) {
      if (!closing) {
        appear(*other);
      } else if (isHiddenByOneOf(windows_, *other)) {
        hide(*other);
      }
    }
  }
}

void WindowManager::setSideWindows(BaseWindow& window, bool closing) {
  if (window.layoutType() != middleOfStage) return;
  std::vector<Ref<BaseWindow>> row;
  for (const Ref<BaseWindow>& other : windows_) {
    if (other != &window && window.isBySided(other->name()) && other->visible() &&
        other->windowType() == window.windowType() && other->layoutType() == middleOfStage) {
      row.push_back(other);
    }
  }
  if (row.empty()) return;
  if (!closing) row.push_back(window);

  constexpr float gap = 20;
  float width = -gap;
  for (const Ref<BaseWindow>& one : row) width += one->contentSize().width + gap;
  float x = (stageSize().width - width) / 2;
  for (const Ref<BaseWindow>& one : row) {
    one->setPosition(x, one->position().y);
    one->resetBlockLayer();
    x += one->contentSize().width + gap;
  }
}

void WindowManager::checkBgEffectVisible() {
  if (windows_.empty()) return;
  bool hidden = std::ranges::any_of(windows_, [](const Ref<BaseWindow>& window) {
    return tables::window->hideBgEffect(window->name()) == 1;
  });
  dispatchEvent(event::BG_EFFECT_VISIBLE, {{"show", !hidden}});
}

void WindowManager::checkHideTouchWindow() {
  if (windows_.empty()) return;
  bool hidden = std::ranges::any_of(windows_, [](const Ref<BaseWindow>& window) {
    return tables::window->hideTouch(window->name()) == 1;
  });
  dispatchEvent(event::TOUCH_VISIBLE, {{"show", !hidden}});
}

Ref<BaseWindow> openWindow(std::string_view name, Value params, Value opened) {
  return WindowManager::get().openWindow(name, std::move(params), std::move(opened));
}

Ref<BaseWindow> openAnew(std::string_view name, Value params, Value opened) {
  closeWindow(name, {.immediately = true});
  return openWindow(name, std::move(params), std::move(opened));
}

void closeWindow(std::string_view name, Closing how) {
  WindowManager::get().closeWindow(name, std::move(how));
}

void closeWindows(const std::vector<std::string>& names) {
  for (const std::string& name : names) closeWindow(name);
}

void askThenOpen(Object& asker, int mid, Value params, const std::string& window) {
  Ask(asker, mid, std::move(params)).onOk([window](const Value& reply) {
    openWindow(window, reply);
  });
}

}  // namespace vyn
