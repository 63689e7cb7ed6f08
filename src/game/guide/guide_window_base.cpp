#include "game/guide/guide_window_base.h"

#include "base/tables/translation.h"
#include "base/tables/window.h"
#include "base/text/marked_text.h"
#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "engine/core/time.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "game/guide/guide_tables.h"

namespace vyn {
namespace {

constexpr Size speechSize{500, 220};  // of her and the widest bubble
constexpr float besideHer = -98;      // where her bubble begins

// Most steps follow each other within a frame, and the dark stays from one to the next.
struct LastDark {
  double end = -1;
  bool isJustOver() const { return end == clock().seconds(); }
};

Rect around(Point middle, Size size) {
  return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

}  // namespace

Spotlight::Style GuideOptions::style() const {
  Spotlight::Style style{.hand = hand,
                         .isRound = isRound && machine == 0,
                         .darkens = !allowsOtherTaps,
                         .handRise = handRise};
  if (isMainScene) {
    style.tapsAt = effectPos;
  } else if (machine != 0) {
    style.picture = "windows/guide_window/machine" + std::to_string(machine) + ".png";
  }
  return style;
}

Rect GuideWindowBase::spotlightArea() const {
  if (!spotlight_) return {};
  const Rect& place = spotlight_->place();
  const Point from = toWorld({place.x, place.y}), to = toWorld({place.right(), place.top()});
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

bool GuideWindowBase::isTouchInContent(Point world) const {
  if (!spotlight_) return false;
  const Rect& place = spotlight_->place();
  const Point at = fromWorld(world);
  return at.x > place.x && at.x < place.right() && at.y > place.y && at.y < place.top();
}

void GuideWindowBase::onExit() {
  if (isDark_ && visible()) singleton<LastDark>().end = clock().seconds();
  BaseWindow::onExit();
}

void GuideWindowBase::beginDark(Spotlight::Style style) {
  isDark_ = style.darkens;
  style.wasDark = singleton<LastDark>().isJustOver();
  spotlight_ = make<Spotlight>(style);
  addChild(spotlight_, -1);
}

void GuideWindowBase::light(Point middle, Size size, Spotlight::Style style) {
  if (!spotlight_) beginDark(style);
  spotlight_->lightUp(around(middle, size));
}

void GuideWindowBase::say(const std::string& text, bool mirrored) {
  const float side = mirrored ? -1 : 1;
  showSpeaker({-185 * side, -95}, mirrored);
  showBubble(text, {}, mirrored ? Side::Right : Side::Left);
  const float width = node("tip_bg")->contentSize().width;
  node("talk_container")->setPosition(side * (besideHer + width / 2), 0);
  node("speech")->setScale(0);
  node("speech")->run(ease(Ease::BackOut, scaleTo(0.3, 1)));
}

void GuideWindowBase::speakAt(Point middle) {
  const Size stage = contentSize();
  const Point min{speechSize.width / 2, speechSize.height / 2};
  const Point max{stage.width - min.x, stage.height - min.y};
  const Point wish{std::clamp(middle.x, min.x, max.x), std::clamp(middle.y, min.y, max.y)};
  const Rect lit = spotlight_ ? spotlight_->taken() : Rect();
  const Rect figure = around(node("card_pos")->position() + Point{0, 95}, {140, speechSize.height});
  const Rect bubble = around(node("talk_container")->position(), node("tip_bg")->contentSize());
  const std::vector<Rect> worthSeeing = areasToKeepVisible();
  Point best = wish;
  float lowest = unlimited;
  const auto consider = [&](Point at) {
    constexpr float worthOfWay = 8;  // cost of each pixel away from the wish, in hidden pixels
    if (!around(at, speechSize).within(lit).empty()) return;
    float cost = (at - wish).length() * worthOfWay;
    for (const Rect& place : worthSeeing) {
      if (cost >= lowest) return;
      for (const Rect& part : {figure, bubble}) {
        const Rect hidden = place.within({at.x + part.x, at.y + part.y, part.width, part.height});
        cost += hidden.width * hidden.height;
      }
    }
    if (cost < lowest) best = at, lowest = cost;
  };
  consider(wish);
  constexpr float step = 30;
  for (float x = min.x; x <= max.x; x += step) {
    for (float y = min.y; y <= max.y; y += step) consider({x, y});
  }
  node("speech")->setPosition(best);
}

// The texts and icons of the page in front. What moves there only decorates it, or is gone soon.
std::vector<Rect> GuideWindowBase::areasToKeepVisible() const {
  std::vector<Rect> places;
  const std::function<void(const Node&)> look = [&](const Node& node) {
    constexpr float largestIcon = 180;  // what is larger is a ground
    if (!node.visible() || node.opacity() == 0) return;
    const Rect world = node.worldBounds();
    const auto* text = dynamic_cast<const Label*>(&node);
    const bool isIcon =
        dynamic_cast<const Sprite*>(&node) && std::max(world.width, world.height) <= largestIcon;
    if ((isIcon || (text && !text->text().empty())) && !node.isActing()) {
      const Point corner = fromWorld({world.x, world.y});
      places.push_back({corner.x, corner.y, world.width, world.height});
    }
    for (const Ref<Node>& child : node.children()) look(*child);
  };
  const std::vector<Ref<BaseWindow>> windows = WindowManager::get().windowsInZOrder();
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
    if (window->as<GuideWindowBase>()) continue;
    look(**window);
    if ((*window)->coversStage()) break;
  }
  return places;
}

void GuideWindowBase::showSpeaker(Point feet, bool mirrored) {
  const Ref<Node> place = node("card_pos");
  place->removeAllChildren();
  place->setPosition(feet);
  place->addChild(makeSpeaker(speaker_, mirrored));
}

void GuideWindowBase::showBubble(const std::string& text, Point middle, Side tip) {
  const Ref<Label> words = label("tip_txt");
  setColoredText(*words, text);
  const Size size{words->contentSize().width + 56, words->contentSize().height + 46};
  node("talk_container")->setPosition(middle);
  node("tip_bg")->setContentSize(size);
  node("click_node")->setPosition(size.width / 2 - 60, -size.height / 2 - 6);
  node("hint")->setPosition(0, -size.height / 2 - 18);
  const Point way = directionTo(tip);
  node("tail")->setVisible(tip != Side::None);
  node("tail")->setRotation(rotationFor(way));
  node("tail")->setPosition(way.x * (size.width / 2 + 10), way.y * (size.height / 2 + 10));
}

void GuideWindowBase::showRow(int step, const GuideOptions& how) {
  using enum Side;
  static const std::vector<Side> hands{None, Below, Above, Right, Left};
  static const std::vector<Side> tips{Above, Below, Left, Right};
  const GuideNewTable& row = *tables::guideNew;
  const Point size = row.picSize(step);
  const int frame = row.picType(step);
  GuideOptions asRow = how;
  asRow.hand = nth(hands, row.handType(step));
  asRow.isRound = frame != row.Square && frame != row.DarkSquare;
  asRow.machine = frame == row.Machine1 ? 1 : frame == row.Machine2 ? 2 : 0;
  Spotlight::Style style = asRow.style();
  if (const std::vector<double>& pulse = row.picScale(step); pulse.size() == 2 && !asRow.isRound) {
    style.pulse = {static_cast<float>(pulse[0]), static_cast<float>(pulse[1])};
  }
  style.hasEdge = frame != row.NoEdge && frame != row.NoEdgeAtHome;
  light(row.picPosition(step), {size.x, size.y}, style);

  node("speech")->setPosition({});
  if (row.isTamsel(step) != 0) {
    showSpeaker(row.tamselPosition(step), row.tamselDirection(step) == 1);
  }
  showBubble(row.desc(step), row.dialoguePosition(step), nth(tips, row.dialogueDirection(step)));
  node("talk_container")->setVisible(row.dialogueType(step) != 0);
  node("click_node")->setVisible(row.isTamsel(step) == 2);
}

bool GuideWindowBase::isCovered(const Ref<BaseWindow>& page, Point world) const {
  const BaseWindow* front = nullptr;
  bool isLater = false;
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    const int layer = window->windowType();
    if (layer == WindowTable::layerOfDialogs && (!front || window->z() >= front->z()))
      front = window.get();
    const bool isScreen = layer < WindowTable::layerOfDialogs && window != page;
    if (isLater && isScreen && window->worldBounds().contains(world)) return true;
    isLater |= window == this;
  }
  return front && front != page;
}

void GuideWindowBase::askToSkip(std::function<void()> skip) {
  // The guide may be pointing at an alert, and a second one needs a name of its own.
  WindowManager::get().openAnnotherWindow("common_alert", {{"cloneNum", 1},
                                                           {"txt", tr("GUIDE_SKIP_TIP")},
                                                           {"colorMode", colorMode()},
                                                           {"rcallBefore", 0},
                                                           {"rcallback", std::move(skip)}});
}

}  // namespace vyn
