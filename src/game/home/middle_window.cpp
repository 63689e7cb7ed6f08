#include "game/home/middle_window.h"

#include "base/pictures/feedback.h"
#include "base/tables/function_open.h"
#include "base/tables/translation.h"
#include "base/windows/widget.h"
#include "engine/scene/action.h"
#include "game/home/main_scene.h"

namespace vyn {
namespace {

const HomeButton* buttonAt(const Node& place) {
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (button.bar == HomeBar::Picture && button.id == place.name()) return &button;
  }
  return nullptr;
}

// The board is as wide as its text; the lock stands at its left end.
void writeSign(BaseNode& sign, const std::string& text) {
  const Ref<Label> name = sign.label("name");
  name->setText(text);
  const float width = name->contentSize().width + 44;
  const float left = (sign.contentSize().width - width) / 2;
  sign.node("plate")->setContentSize({width, 32});
  sign.node("lock")->setPosition(left, 17);
}

// The isles move with the view while the player turns it; that is no tap.
const TapOptions noDrag{.limit = {20, 20}};

}  // namespace

WINDOW(MainSceneMiddleWindow)

void MainSceneMiddleWindow::willOpen(const Value& params) {
  const Ref<Node> places = node("places");
  for (const Ref<Node>& place : places->children()) addSign(*place);
  HomeWindow::willOpen(params);
  double seconds = 3;  // each isle floats at its own pace
  for (const Ref<Node>& place : places->children()) {
    if (!place.as<Sprite>()) continue;
    seconds += 0.37;
    place->run(forever(sequence(ease(Ease::SineInOut, moveBy(seconds, {0, 7})),
                                ease(Ease::SineInOut, moveBy(seconds, {0, -7})))));
  }
  // They stand in the picture itself, so that heroes pass in front of them.
  if (const Ref<MainScene> home = director().runningScene().as<MainScene>()) {
    home->scenery().node("isle_layer")->addChild(places);
  }
}

void MainSceneMiddleWindow::onCleanup() {
  if (const Ref<Node> places = nodeByName("places")) places->removeFromParent();
  HomeWindow::onCleanup();
}

void MainSceneMiddleWindow::updateButtons() {
  for (const Ref<Node>& place : node("places")->children()) updatePlace(*place);
}

void MainSceneMiddleWindow::addSign(Node& place) {
  BaseNode& sign = place.add(make<BaseNode>());
  sign.loadRes("windows/main_scene/sign");
  sign.setName("sign");
  sign.setAnchor(0.5f, 0);
  sign.setPosition(place.contentSize().width / 2, 0);
  sign.setScale(1 / place.scaleX());  // as large on small isles as on others
  setGuideBtns(place, place.name());
}

void MainSceneMiddleWindow::updatePlace(Node& place) {
  const int function = place.tag();
  const HomeButton* button = buttonAt(place);
  const bool isLocked = !isFuncOpen(function), leadsOn = !isLocked && button && isShown(*button);
  BaseNode& sign = *place.childByName("sign").as<BaseNode>();
  sign.setVisible(isLocked || leadsOn);
  if (isLocked) {
    writeSign(sign, tr("HOME_LEVEL", tables::functionOpen->level(function)));
    onTap(
        place, [function] { requireFunction(function); }, noDrag);
  } else if (leadsOn) {
    writeSign(sign, tables::functionOpen->name(function));
    onTap(
        place, [button] { button->open(); }, noDrag);
    showRedPoint(*sign.node("plate"), hasNews(*button), {-6, 0});
  }
  sign.node("lock")->setVisible(isLocked);
  place.touch().setEnabled(sign.visible());
}

}  // namespace vyn
