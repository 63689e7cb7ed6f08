#include "game/home/bars/middle_window.h"

#include "base/pictures/feedback.h"
#include "base/tables/function_open.h"
#include "base/tables/translation.h"
#include "base/windows/add_layout.h"
#include "base/windows/widget.h"
#include "engine/scene/action.h"
#include "game/home/main_scene.h"

namespace vyn {
namespace {

HomeButtons buttonsAt(const Node& place) {
  HomeButtons buttons;
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    const bool isHere = button.bar == HomeBar::Picture && button.placeName() == place.name();
    if (isHere && button.exists()) buttons.push_back(&button);
  }
  return buttons;
}

// What keeps a place closed, or 0: its own function, or else the earliest of its buttons'.
int lockOf(const Node& place, const HomeButtons& buttons) {
  if (place.tag() != 0 && !isFuncOpen(place.tag())) return place.tag();
  if (buttons.empty() || std::ranges::any_of(buttons, &HomeButton::isOpen)) return 0;
  const auto level = [](const HomeButton* one) {
    return tables::functionOpen->level(one->function);
  };
  return std::ranges::min(buttons, {}, level)->function;
}

std::string nameOfPlace(const Node& place) {
  return place.tag() ? tables::functionOpen->name(place.tag()) : tr("HOME_PLACE_" + place.name());
}

void enterPlace(const Node& place) {
  const HomeButtons buttons = buttonsAt(place);
  if (buttons.size() == 1) return buttons.front()->open();
  openHomeMenu(nameOfPlace(place), buttons);
}

// The board is as wide as its text; the lock stands at its left end.
void writeSign(BaseNode& sign, const std::string& text) {
  const Ref<Label> name = sign.label("name");
  name->setText(text);
  const Size size = name->contentSize();
  const float width = size.width + 44, left = (sign.contentSize().width - width) / 2;
  sign.node("plate")->setContentSize({width, std::max(size.height + 8, 32.f)});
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
  BaseNode& sign = addLayout(place, "windows/main_scene/sign");
  sign.setName("sign");
  sign.setAnchor(0.5f, 0);
  sign.setPosition(place.contentSize().width / 2, 0);
  sign.setScale(1 / place.scaleX());  // as large on small isles as on others
  setGuideBtns(place, place.name());
}

void MainSceneMiddleWindow::updatePlace(Node& place) {
  const HomeButtons buttons = buttonsAt(place);
  const int function = lockOf(place, buttons);
  const bool isLocked = function != 0, leadsOn = !isLocked && !buttons.empty();
  BaseNode& sign = *place.childByName("sign").as<BaseNode>();
  sign.setVisible(isLocked || leadsOn);
  if (isLocked) {
    writeSign(sign,
              nameOfPlace(place) + "\n" + tr("HOME_LEVEL", tables::functionOpen->level(function)));
    onTap(
        place, [function] { requireFunction(function); }, noDrag);
  } else if (leadsOn) {
    writeSign(sign, nameOfPlace(place));
    onTap(
        place, [&place] { enterPlace(place); }, noDrag);
    showRedPoint(*sign.node("plate"), hasNews(buttons), {-6, 0});
  }
  sign.node("lock")->setVisible(isLocked);
  place.touch().setEnabled(sign.visible());
}

}  // namespace vyn
