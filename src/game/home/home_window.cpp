#include "game/home/home_window.h"

#include "base/models/events.h"
#include "base/pictures/feedback.h"
#include "base/tables/translation.h"
#include "base/windows/widget.h"
#include "engine/scene/action.h"
#include "names/event.h"

namespace vyn {

void HomeWindow::willOpen(const Value&) {
  for (int change :
       {event::REFRESH_MIDDLE_LOCK, event::PLAYER_LEVEL_UP, event::MAIN_SCENE_BOTTOM_NOTIFY,
        event::CHECK_MIDDLE_RED_MARK, event::MAIN_TOP_ACTIVITIES}) {
    listen(change, *this, [this](const Event&) { updateButtons(); });
  }
  updateButtons();
  comeIn();
}

bool HomeWindow::isShown(const HomeButton& button) {
  return hasFeature(button.feature.empty() ? button.id : button.feature) &&
         (!button.function || isFuncOpen(button.function)) && (!button.isShown || button.isShown());
}

void HomeWindow::updateButtons() {
  std::vector<const HomeButton*> buttons;
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (button.bar == bar_ && isShown(button)) buttons.push_back(&button);
  }
  if (buttons != shown_) build(buttons);
  for (size_t i = 0; i < buttons.size(); ++i) showRedPoint(*nodes_[i], hasNews(*buttons[i]));
}

void HomeWindow::build(const std::vector<const HomeButton*>& buttons) {
  for (const Ref<Node>& old : std::exchange(nodes_, {})) old->removeFromParent();
  Point next;
  for (const HomeButton* button : buttons) {
    const Ref<Node> node = makeButton(*button);
    nodes_.push_back(node);
    if (const Ref<Node> ownPlace = nodeByName(button->id)) {
      ownPlace->addChild(node);
    } else {
      this->node("buttons")->addChild(node);
      node->setPosition(next);
      next = next + step_;
    }
    // What opens while the player looks on is to be seen.
    const bool isNew = std::find(shown_.begin(), shown_.end(), button) == shown_.end();
    if (isNew && !shown_.empty()) {
      node->setScale(0);
      node->run(ease(Ease::BackOut, scaleTo(0.3, 1)));
    }
  }
  shown_ = buttons;
}

Ref<Node> HomeWindow::makeButton(const HomeButton& button) {
  Ref<BaseNode> node = make<BaseNode>();
  node->loadRes("windows/main_scene/button");
  node->setName(button.id);
  node->setAnchor(0.5f, 0.5f);
  node->picture("icon")->setPicture(button.picture);
  node->label("name")->setText(tr(button.text));
  onTap(*node, [&button] { button.open(); });
  setGuideBtns(node, button.id);
  return node;
}

bool HomeWindow::isMarked(std::string_view id) const {
  const Ref<Node> button = getButtonByName(id);
  return button && button->find("red_point");
}

void HomeWindow::comeIn() {
  const Size size = contentSize();
  const Point place{size.width / 2, size.height / 2};
  Node& content = *contentView();
  content.stopActions();
  content.setPosition(place + outside_);
  content.run(ease(Ease::CubicOut, moveTo(entranceSeconds, place)));
}

}  // namespace vyn
