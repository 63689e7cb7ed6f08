#include "game/guide/function_guide.h"

#include "base/models/events.h"
#include "base/models/on_login.h"
#include "base/tables/function_open.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "game/guide/guide_tables.h"
#include "game/state/player/self_player.h"
#include "names/Abtests.h"
#include "names/event.h"

namespace vyn {
namespace {

bool isPlayed(int guide) {
  return selfPlayer().guideFuncList[std::to_string(guide)].integer() != 0;
}

// A step of an unknown type ends with a touch too, so that nobody gets stuck there.
bool endsByTouch(int type) { return type != GuideNewTable::Button; }

bool isItsTime(int guide, BaseWindow& window) {
  const GuideFunctionTable& row = *tables::guideFunction;
  if (row.stype(guide) != GuideFunctionTable::AtLevels) {
    return window.checkIfSatisfyGuide(row.stype(guide));
  }
  const int level = selfPlayer().lev;
  return nth(row.para(guide), 1) <= level && level <= nth(row.para(guide), 2);
}

// An interrupted guide resumes where it was left, unless that step is on another page.
int firstStep(int guide) {
  const int first = tables::guideFunction->guideNewId(guide), left = selfPlayer().reloadGuideID;
  const bool isHere = tables::guideNew->pageName(left) == tables::guideNew->pageName(first);
  return tables::guideNew->has(left) && isHere ? left : first;
}

const std::string& groupOfPlayer() {
  return selfPlayer().getAbtestGroupByKey(tables::abtest->uniqueKey(Abtests::MTSPY));
}

void beginDueGuide(BaseWindow& window) {
  if (groupOfPlayer() != "A") return;
  const WindowManager& windows = WindowManager::get();
  if (windows.isWindowOpen("guide") || windows.isWindowOpen("guide_new")) return;
  for (int guide : tables::guideFunction->getGuideWndIDs(window.name())) {
    if (isPlayed(guide) || !isItsTime(guide, window)) continue;
    return goNextGuideNewWnd(firstStep(guide), guide);
  }
}

struct FunctionGuides : Object {
  FunctionGuides() {
    groupOfPlayer();  // asks early, for the answer to be there when the first window opens
    listen(event::WINDOW_DID_OPEN, *this,
           [](const Event& event) { checkFirstInGuide(event["windowName"].text()); });
  }
};

const OnLogin guides{[](const Value&) { singleton<FunctionGuides>(); }};

}  // namespace

void goNextGuideNewWnd(int step, int guide) {
  openAnew("guide_new", {{"nowGuideID", step}, {"nowFuncID", guide}});
}

void checkFirstInGuide(const std::string& window) { withWindow(window, beginDueGuide); }

void sendGudieBtnClick(std::string_view button) {
  withWindow<GuideNewWindow>("guide_new",
                             [&](GuideNewWindow& guide) { guide.goToNextGuide(button); });
}

void GuideNewWindow::willOpen(const Value& params) {
  step_ = params["nowGuideID"].toInt();
  guide_ = params["nowFuncID"].toInt();
  if (!tables::guideNew->has(step_)) return close();
  next_ = params["nextGuideID"].toInt();
  if (next_ == 0) next_ = tables::guideNew->nextId(step_);
  showRow(step_, {.isMainScene = tables::guideNew->pageName(step_) == "main"});
  node("hint")->setVisible(endsByTouch(tables::guideNew->type(step_)));

  addBlockLayer({.color = {0, 0, 0, 0}, .closes = false, .touchEnded = [this] { touchEnded(); }});
  touch().setFilter([this](Point world) { return takesTouch(world); });
  // Its page may close while the player is still asked.
  onTap("click_node", [this] { askToSkip([guide = guide_] { finish(guide); }); });

  giveWay();
  eachFrame([this](double) { giveWay(); });
  listen(event::WINDOW_WILL_CLOSE, *this, [this](const Event& event) {
    if (event["windowName"] == Value(tables::guideNew->pageName(step_))) close();
  });
}

void GuideNewWindow::giveWay() {
  const GuideNewTable& row = *tables::guideNew;
  const Ref<BaseWindow> page = WindowManager::get().getWindow(row.pageName(step_));
  setVisible(!isCovered(page, toWorld(row.picPosition(step_))));
}

// Touches that it doesn't take reach the screens beneath.
bool GuideNewWindow::takesTouch(Point world) {
  const int type = tables::guideNew->type(step_);
  const bool letsThrough = type == GuideNewTable::Button || type == GuideNewTable::AnyTouch;
  if (!letsThrough || !isTouchInContent(world)) return true;
  if (type == GuideNewTable::AnyTouch) goOn();
  return false;
}

void GuideNewWindow::touchEnded() {
  const int type = tables::guideNew->type(step_);
  if (type == GuideNewTable::Button) return toast(tr("GUIDE_TIPS"));
  if (endsByTouch(type)) goOn();
}

void GuideNewWindow::goToNextGuide(std::string_view button) {
  if (button != tables::guideNew->btnName(step_)) return close();
  goOn();
}

void GuideNewWindow::goOn() {
  const GuideNewTable& row = *tables::guideNew;
  if (row.returnId(step_) != 0) selfPlayer().setPlayerReturnID(row.returnId(step_));
  if (next_ == 0) return finish(guide_);
  // Only a button brings the player to another page.
  const bool isThere =
      row.pageName(next_) == row.pageName(step_) || row.type(step_) == GuideNewTable::Button;
  if (!isThere) return close();
  goNextGuideNewWnd(next_, guide_);
}

void GuideNewWindow::finish(int guide) {
  if (guide != 0) selfPlayer().setPlayerGuideFunction(guide);
  closeWindow("guide_new");
}

WINDOW(GuideNewWindow)

}  // namespace vyn
