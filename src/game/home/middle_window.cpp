#include "game/home/middle_window.h"

#include "base/tables/function_open.h"
#include "base/tables/translation.h"
#include "base/windows/widget.h"
#include "engine/action.h"
#include "game/home/main_scene.h"

namespace vyn {
namespace {

const HomeButton* buttonAt(const Node& place) {
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (button.bar == HomeBar::Picture && button.id == place.name()) return &button;
  }
  return nullptr;
}

}  // namespace

WINDOW(MainSceneMiddleWindow)

void MainSceneMiddleWindow::willOpen(const Value& params) {
  HomeWindow::willOpen(params);
  double seconds = 3;  // each isle floats at its own pace
  for (const Ref<Node>& place : node("places")->children()) {
    if (!place.as<Sprite>()) continue;
    seconds += 0.37;
    place->run(forever(sequence(ease(Ease::SineInOut, moveBy(seconds, {0, 7})),
                                ease(Ease::SineInOut, moveBy(seconds, {0, -7})))));
  }
  eachFrame([this](double) { followView(); });
}

void MainSceneMiddleWindow::followView() {
  constexpr float nearness = 0.5f;
  if (const Ref<MainScene> home = director().runningScene().as<MainScene>()) {
    node("places")->setPosition(home->scenery().shift(nearness), 0);
  }
}

void MainSceneMiddleWindow::updateButtons() {
  for (const Ref<Node>& place : node("places")->children()) updatePlace(*place);
}

void MainSceneMiddleWindow::updatePlace(Node& place) {
  const int function = place.tag();
  const HomeButton* button = buttonAt(place);
  if (!isFuncOpen(function)) {
    putSign(place, tr("HOME_LEVEL", tables::functionOpen->level(function)), true);
    onTap(place, [function] { requireFunction(function); });
  } else if (button && isShown(*button)) {
    putSign(place, tables::functionOpen->name(function), false);
    onTap(place, [button] { button->open(); });
    setMarked(*button, place);
  }
}

void MainSceneMiddleWindow::putSign(Node& place, const std::string& text, bool isLocked) {
  Ref<BaseNode> sign = place.childByName("sign").as<BaseNode>();
  if (!sign) {
    sign = make<BaseNode>();
    sign->loadRes("windows/main_scene/sign");
    sign->setName("sign");
    sign->setAnchor(0.5f, 0);
    sign->setPosition(place.contentSize().width / 2, 0);
    sign->setScale(1 / place.scaleX());  // as large on small isles as on others
    place.addChild(sign);
    setGuideBtns(place, place.name());
  }
  const Ref<Label> name = sign->label("name");
  name->setText(text);
  const float width = name->contentSize().width + 44,
              left = (sign->contentSize().width - width) / 2;
  sign->node("plate")->setContentSize({width, 32});
  sign->node("lock")->setPosition(left, 17);
  sign->node("lock")->setVisible(isLocked);
  sign->node("mark")->setPosition(left + width - 6, 32);
}

}  // namespace vyn
