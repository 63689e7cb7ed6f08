#include "game/home/bars/home_window.h"

#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/pictures/feedback.h"
#include "base/tables/translation.h"
#include "engine/scene/action.h"
#include "names/event.h"

namespace vyn {

void HomeWindow::willOpen(const Value&) {
  // What was new in a window may have been seen there.
  for (int change : {event::WINDOW_DID_CLOSE, event::REFRESH_MIDDLE_LOCK, event::PLAYER_LEVEL_UP,
                     event::MAIN_SCENE_BOTTOM_NOTIFY, event::CHECK_MIDDLE_RED_MARK,
                     event::MAIN_TOP_ACTIVITIES, event::BACKEND_REDMARK, event::DRINK_NOTIF}) {
    listen(change, *this, [this](const Event&) { updateSoon(); });
  }
  updateButtons();
  slideIn();
}

// One reply may bring several such events.
void HomeWindow::updateSoon() {
  if (!update_.running()) update_ = after(0, [this] { updateButtons(); });
}

void HomeWindow::updateButtons() {
  HomeButtons buttons;
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (button.bar == bar_ && button.exists() && button.isOpen()) buttons.push_back(&button);
  }
  if (buttons != shown_) build(buttons);
  for (const Entry& entry : entries_) showRedPoint(*entry.node, hasNews(entry.buttons));
}

void HomeWindow::build(const HomeButtons& buttons) {
  for (const Entry& old : std::exchange(entries_, {})) old.node->removeFromParent();
  HomeButtons row;
  for (const HomeButton* button : buttons) {
    if (const Ref<Node> ownPlace = nodeByName(button->id)) {
      addButton(*button, *ownPlace, {});
    } else {
      row.push_back(button);
    }
  }
  const size_t seen = row.size() > room_ ? room_ - 1 : row.size();
  for (size_t i = 0; i < seen; ++i) addButton(*row[i], *node("buttons"), step_ * i);
  if (seen < row.size()) addMore({row.begin() + seen, row.end()}, step_ * seen);
  shown_ = buttons;
}

void HomeWindow::addButton(const HomeButton& button, Node& parent, Point position) {
  const Ref<Node> node = makeHomeButton(button.id, button.picture, tr(button.text));
  node->setPosition(position);
  parent.addChild(node);
  onTap(*node, [&button] { button.open(); });
  setGuideBtns(node, button.id);
  entries_.push_back({node, {&button}});
  // A button that opens while the player looks on grows into view.
  if (!shown_.empty() && !isInTable(shown_, &button)) {
    node->setScale(0);
    node->run(ease(Ease::BackOut, scaleTo(0.3, 1)));
  }
}

void HomeWindow::addMore(const HomeButtons& folded, Point position) {
  const Ref<Node> more =
      makeHomeButton("fold_out", "images/icon/function/more.png", tr("HOME_MORE"));
  more->setPosition(position);
  node("buttons")->addChild(more);
  onTap(*more, [folded] { openHomeMenu(tr("HOME_MORE"), folded); });
  for (const HomeButton* button : folded) setGuideBtns(more, button->id);
  entries_.push_back({more, folded});
}

bool HomeWindow::isMarked(std::string_view id) const {
  const Ref<Node> button = getButtonByName(id);
  return button && button->find("red_point");
}

void HomeWindow::slideIn() {
  const Size size = contentSize();
  const Point place{size.width / 2, size.height / 2};
  Node& content = *contentView();
  content.stopActions();
  content.setPosition(place + outside_);
  content.run(ease(Ease::CubicOut, moveTo(entranceSeconds, place)));
}

}  // namespace vyn
