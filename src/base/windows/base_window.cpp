#include "base/windows/base_window.h"

#include "base/assets/asset_loader.h"
#include "base/data/lists.h"
#include "base/names/window_names.h"
#include "base/registered.h"
#include "base/tables/system_color.h"
#include "base/tables/window.h"
#include "base/widgets/frames.h"
#include "base/windows/leaving.h"
#include "base/windows/message_box.h"
#include "base/windows/tied.h"
#include "base/windows/window_manager.h"
#include "engine/graphics/canvas.h"
#include "engine/scene/action.h"
#include "engine/scene/clip.h"
#include "engine/scene/input.h"
#include "engine/scene/shapes.h"
#include "engine/scene/skeleton.h"

namespace vyn {
namespace {

constexpr int lowestZ = -100;  // of the theme's pictures

std::multimap<std::string, std::function<Ref<BaseWindow>()>>& classes() {
  static std::multimap<std::string, std::function<Ref<BaseWindow>()>> classes;
  return classes;
}

void checkName(const std::string& name) {
  if (classes().count(name) > 1) throw Error("two window classes are called " + name);
}

void addTouchable(Node& node, std::vector<Ref<Node>>& found) {
  if (node.touchArea()) found.emplace_back(node);
  for (const Ref<Node>& child : node.children()) addTouchable(*child, found);
}

}  // namespace

WindowClass::WindowClass(std::string name, std::function<Ref<BaseWindow>()> make) {
  classes().emplace(std::move(name), std::move(make));
}

Ref<BaseWindow> WindowClass::make(const std::string& name) {
  auto found = classes().find(name);
  if (found == classes().end()) throw Error("there is no window class " + name);
  checkName(name);
  return found->second();
}

void WindowClass::checkNames() {
  for (const auto& [name, make] : classes()) checkName(name);
}

// For windows that need nothing but their layout.
WINDOW(BaseWindow)

bool BaseWindow::loadRes() {
  const std::string& path = tables::window->resource(name());
  if (!path.empty() && !setupContentView(path)) return false;
  prepareFrame();
  const std::string& beside = tables::window->tapBeside(name());
  if (beside == "closes") addBlockLayer();
  if (beside == "blocked") addBlockLayerWithNoTouchEvent();
  if (path == Template::CommonWithSidebar) {
    for (const Sidebars& bars : Registered<Sidebars>::all()) {
      bars.addLeft(*this);
      bars.addTop(*this);
    }
  }
  return true;
}

void BaseWindow::prepareFrame() {
  Ref<Node> closeButton = nodeByName("close");
  if (const Ref<DialogFrame> dialog = background().as<DialogFrame>()) {
    dialog->fillIn(tables::window->title(name()), colorMode());
    if (!closeButton) closeButton = dialog->closeButton();
  }
  if (closeButton) onTap(*closeButton, [this] { close(); }, {.sound = "ui_close_window"});
  const Ref<PageFrame> page = background().as<PageFrame>();
  // Until its pictures have come, nothing shines through.
  if (page && tables::window->isOpaque(name())) {
    page->addChild(make<ColorLayer>(Color{43, 36, 64}, page->contentSize()), lowestZ - 1);
  }
  if (page && page->hasBackdrop()) return;
  if (tables::window->isAddTheme(name()) == 1 && colorMode() > 0) addThemeBG();
}

void BaseWindow::completeFrame() {
  const Ref<PageFrame> page = background().as<PageFrame>();
  if (!page || !page->hasTopBar) return;
  for (const Sidebars& bars : Registered<Sidebars>::all()) bars.addTop(*this);
}

void BaseWindow::swallowTouches() {
  std::vector<Ref<Node>> nodes;  // all of them first: a touch that is cancelled may take some away
  addTouchable(*this, nodes);
  for (const Ref<Node>& node : nodes) node->touch().setEnabled(false);
}

void BaseWindow::close(Value closed) {
  WindowManager::get().closeWindow(*this, {.closed = std::move(closed)});
}

Value BaseWindow::tiedParams(Value params) {
  for (const auto& [field, value] : Value::Record(params.fields())) {
    if (value.isFunction()) params.set(field, tied(*this, value));
  }
  return params;
}

void BaseWindow::openWindow(std::string_view name, Value params, Value opened) {
  vyn::openWindow(name, tiedParams(std::move(params)), tied(*this, std::move(opened)));
}

void BaseWindow::openAnew(std::string_view name, Value params, Value opened) {
  vyn::openAnew(name, tiedParams(std::move(params)), tied(*this, std::move(opened)));
}

void BaseWindow::confirm(Value text, Value action, Value settings) {
  if (!settings.has("colorMode")) settings.set("colorMode", colorMode());
  const Ref<BaseWindow> question = vyn::confirm(std::move(text), tied(*this, std::move(action)),
                                                tiedParams(std::move(settings)));
  // Without this window, a yes would do nothing.
  if (question && closesWhenStale_) question->closeWhenStale();
}

void BaseWindow::notice(Value text, Value action, Value settings) {
  if (!settings.has("colorMode")) settings.set("colorMode", colorMode());
  vyn::notice(std::move(text), tied(*this, std::move(action)), tiedParams(std::move(settings)));
}

void BaseWindow::addBlockLayer(BlockLayer settings) {
  if (blockLayer_) blockLayer_->removeFromParent();
  blockLayer_ = make<ColorLayer>(settings.color, director().visibleSize());
  addChild(blockLayer_, settings.z);
  resetBlockLayer();
  blockLayer_->setOpacity(0);
  blockLayer_->run(fadeTo(0.15, settings.color.a));
  if (!settings.takesTouches) return;
  if (settings.closes) blockLayer_->setName(std::string(besideWindow));
  auto tapped = [this, settings] {
    if (settings.touchEnded) settings.touchEnded();
    if (!settings.closes) return;
    // A tap that only dismisses the keyboard, even a double tap, keeps the window and what was
    // typed in it.
    if (input().hasEndedTyping()) return input().noteScreenChange(0, true);
    playTapSound("ui_close_window");
    close();
  };
  engine::onTap(*blockLayer_, tapped, {.scale = PressScale()});
}

void BaseWindow::addBlockLayerWithNoTouchEvent(Color color) {
  addBlockLayer({.color = color, .closes = false});
}

void BaseWindow::resetBlockLayer() {
  if (blockLayer_) blockLayer_->setPosition(fromWorld({0, 0}));
}

void BaseWindow::addThemeBG() {
  const Ref<Node> background = this->background();
  if (!background) return;
  const Size size = background->contentSize();
  int z = lowestZ;
  for (const std::string& name : tables::systemColor->bgSources(colorMode())) {
    Ref<Node> picture = loadSprite(name);
    picture->setContentSize(size);
    if (z == lowestZ + 2) {
      changeBG_ = picture;
      picture = make<ClipNode>(size);
      picture->addChild(changeBG_);
    }
    background->addChild(picture, z++);
  }
  addBgEffect(z);
}

void BaseWindow::addBgEffect(int z, Ref<Node> parent, float shiftX) {
  if (!parent) parent = background();
  Ref<Skeleton> effect = make<Skeleton>("skeletons/ui_effect/sys_bg_effect/bg_effect");
  const Size size = parent->contentSize();
  effect->setPosition(size.width / 2 - 155 + shiftX, size.height / 2 + 35);
  if (const auto animations = effect->animations(); !animations.empty()) {
    effect->play(animations.front(), true);
  }
  parent->addChild(effect, z);
  bgEffect_ = effect;
}

void BaseWindow::shiftTheme(float x) {
  if (!changeBG_) return;
  changeBG_->setPosition(x, changeBG_->position().y);
  if (bgEffect_) bgEffect_->setPosition(bgEffect_->position() + Point{x, 0});
}

int BaseWindow::windowType() const {
  return windowLayer_ >= 0 ? windowLayer_ : tables::window->windowType(name());
}
int BaseWindow::layoutType() const { return tables::window->layoutType(name()); }
int BaseWindow::colorMode() const { return tables::window->colorMode(name()); }
bool BaseWindow::showBackground() const { return tables::window->showBackground(name()); }

bool BaseWindow::isExcept(std::string_view other) const {
  return isInTable(tables::window->exceptNames(name()), other);
}
bool BaseWindow::isHide(std::string_view other) const {
  return isInTable(tables::window->hideNames(name()), other);
}
bool BaseWindow::isShowWnd(std::string_view other) const {
  return isInTable(tables::window->showNames(name()), other);
}
bool BaseWindow::isBySided(std::string_view other) const {
  return isInTable(tables::window->sideBySideNames(name()), other);
}

bool BaseWindow::coversStage() const {
  return state_ == State::Open && wasDrawnWhole_ && visible() && tables::window->isOpaque(name());
}

void BaseWindow::drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) {
  LayoutHost::drawAll(canvas, toScreen, inherited);
  if (state_ == State::Open && !wasDrawnWhole_) wasDrawnWhole_ = canvas.complete();
}

void BaseWindow::setGuideBtns(const Ref<Node>& button, std::string name) {
  guideButtons_.emplace_back(std::move(name), button);
}

Ref<Node> BaseWindow::getButtonByName(std::string_view name) const {
  for (auto button = guideButtons_.rbegin(); button != guideButtons_.rend(); ++button) {
    if (button->first == name) return button->second.lock();
  }
  return {};
}

}  // namespace vyn
