#include "game/guide/guide_window.h"

#include "base/models/events.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/leaving.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "engine/scene/action.h"
#include "engine/scene/input.h"
#include "game/guide/guide_tables.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {
using Step = GuideStoryType;

int stepOfNow() { return guideStep(); }

// Some steps only say something: any touch ends them.
bool endsWithAnyTouch(int step) {
  return step == Step::GUIDE_SKILL_END ||
         (step > Step::GUIDE_CHAPTER_BOSS_START && step < Step::GUIDE_CHAPTER_BOSS_END);
}

Ref<BaseWindow> windowOf(const Node& control) {
  Ref<Node> node = control.parent();
  while (node && !node.as<BaseWindow>()) node = node->parent();
  return node.as<BaseWindow>();
}

FindControl just(Node& control) {
  return [control = Weak<Node>(&control)] { return control.lock(); };
}

}  // namespace

void showGuideWnd(Node& control, const GuideOptions& how) { showGuideWnd(just(control), how); }

void showGuideWnd(FindControl find, const GuideOptions& how) {
  if (tables::misc->getValue("guide_window_not_show").integer() == 1) return;
  for (const char* name : {"sign_in", "guide", "guide_new"}) closeWindow(name);
  openWindow("guide");
  withWindow<GuideWindow>("guide", [&](GuideWindow& guide) { guide.setStencil(find, how); });
}

void GuideWindow::willOpen(const Value&) {
  addBlockLayer(
      {.color = {0, 0, 0, 0}, .closes = false, .touchEnded = [] { toast(tr("GUIDE_TIPS")); }});
  touch().setFilter([this](Point world) { return takesTouch(world); });
  onTap("click_node", [this] {
    askToSkip([] {
      StoryData::get().setGuideID(Step::GUIDE_TREASURE_END);
      StoryData::get().persist();
      closeWindow("guide");
    });
  });
  eachFrame([this](double) { follow(); });
}

bool GuideWindow::checkOldGuide(int step) {
  return tables::guideNew->type(step) == GuideNewTable::Place;
}

void GuideWindow::setStencil(Node& control, const GuideOptions& how) {
  setStencil(just(control), how);
}

void GuideWindow::setStencil(FindControl find, const GuideOptions& how) {
  how_ = how;
  find_ = std::move(find);
  // Escape taps it, too, where it leads back.
  const Ref<Node> control = find_();
  if (control && isWayBack(*control)) {
    interceptBack(*this, [this] {
      const Ref<Node> lit = find_();
      if (lit) input().tapByKey(*lit, lit->worldBounds().middle());
    });
  }
  const int step = stepOfNow();
  const bool hasPlace = checkOldGuide(step);
  hasRow_ = tables::guideNew->has(step) && !hasPlace;
  if (hasRow_) return showRow(how.isMainScene ? tables::guideNew->nextId(step) : step, how);

  if (hasPlace) how_.tip = tables::guideNew->tamselPosition(step);
  // Clear of what has just been summoned.
  if (step == Step::GUIDE_SUMMON_FREE_THREE || step == Step::GUIDE_SUMMON_CRYSTAL_THREE) {
    how_.tip = {630, 200};
  }
  const std::string& text = how.text.empty() ? tables::guide->desc(step) : how.text;
  node("speech")->setVisible(!text.empty());
  if (!text.empty()) say(text, how.mirrored);
  node("click_node")
      ->setVisible(step > Step::GUIDE_CAMPAIGN_MAP_DETAIL && !endsWithAnyTouch(step) &&
                   !how.allowsOtherTaps);
  follow();
}

// Touches that it doesn't take reach the screens beneath.
bool GuideWindow::takesTouch(Point world) {
  if (!isSeen_) return false;
  if (endsWithAnyTouch(stepOfNow())) {
    StoryData::get().persist();
    close();
    return false;
  }
  if (!isTouchInContent(world)) return !how_.allowsOtherTaps;
  countTap();
  return false;
}

// The player may lack something that the control needs, or the server may keep refusing.
void GuideWindow::countTap() {
  constexpr int patience = 3;
  if (sinceTap_.running()) return;
  if (++taps_ > patience) return close();
  sinceTap_ = after(1, [] {});
}

void GuideWindow::follow() {
  const Ref<Node> control = find_ ? find_() : Ref<Node>();
  if (!control || !control->isRunning()) return close();
  const Rect bounds = control->worldBounds();
  const bool isSeen = control->isShown() && !isCovered(windowOf(*control), bounds.middle());
  // While it waited, the page may have filled.
  const bool appears = isSeen && !isSeen_;
  const Rect before = std::exchange(followed_, bounds);
  if (isSeen != isSeen_) setSeen(isSeen, before == Rect());
  if (hasRow_ || (bounds == before && !appears)) return;
  const Size size = how_.size == Size() ? Size{bounds.width, bounds.height} : how_.size;
  Spotlight::Style style = how_.style();
  if (stepOfNow() == Step::GUIDE_FIGHT_6_END) style.pulse = {1.2f, 1.2f * (1 + 50 / size.height)};
  light(how_.at.value_or(fromWorld(bounds.middle())), size, style);
  // The home screen's isles float all the time, which is no reason for the speaker to move.
  constexpr float floating = 10;
  if (!appears && (bounds.middle() - spokenAbout_).length() < floating) return;
  spokenAbout_ = bounds.middle();
  speakAt(how_.tip);
}

// A window that covers it later darkens the screen itself, in the same time as this fades out.
void GuideWindow::setSeen(bool isSeen, bool isNew) {
  isSeen_ = isSeen;
  stopActions();
  setOpacity(255);
  setVisible(isSeen || !isNew);
  if (isSeen || isNew) return;
  cascadeOpacityBelow();
  run(sequence(fadeOut(0.15), hide()));
}

void GuideWindow::didClose(const Value&) { dispatchEvent(event::GUIDE_WINODW_CLOSE); }

// The window "guide_only_dialog": she says something, and any tap goes on. Its params, each of
// which may be missing:
//
//   text         what she says, or else the text of the guide's current step
//   tipPosition  {x, y}
//   right        she stands to the right of her words
//   callback     called once it has closed
class GuideOnlyDialogWindow : public GuideWindowBase {
 public:
  void willOpen(const Value& params) override {
    addBlockLayer({.color = {0, 0, 0, 0}});
    beginDark({.hand = Side::None, .hasEdge = false});
    callback_ = params["callback"];
    say(params.has("text") ? params["text"].text() : tables::guide->desc(stepOfNow()),
        static_cast<bool>(params["right"]));
    node("click_node")->setVisible(false);
    node("hint")->setVisible(true);
    const Value& corner = params["tipPosition"];
    const auto x = static_cast<float>(corner["x"].number(200)),
               y = static_cast<float>(corner["y"].number(200));
    speakAt({x + 380, y + 62});
  }
  void didClose(const Value&) override { callback_(); }

 private:
  Value callback_;
};

WINDOW(GuideWindow)
WINDOW(GuideOnlyDialogWindow)

}  // namespace vyn
