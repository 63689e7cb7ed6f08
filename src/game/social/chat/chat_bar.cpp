#include "game/social/chat/chat_bar.h"

#include "base/pictures/feedback.h"
#include "base/windows/window_manager.h"
#include "game/home/bars/bottom_window.h"
#include "game/social/chat/message_manager.h"
#include "game/state/player/bottom_marks.h"
#include "names/event.h"

namespace vyn {

static const Registered<HomeTicker> chatAtHome{{[](Node& place) {
  ChatBar& bar = place.add(make<ChatBar>());
  bar.setWidth(place.contentSize().width);
  bar.registerListeners();
}}};

ChatBar::ChatBar(Ref<Sprite> background, Ref<Node> chatIcon)
    : background_(background), icon_(chatIcon) {
  if (!icon_) icon_ = make<Sprite>("images/chat_icon.png");
  if (!background_) {
    background_ = make<Sprite>("images/chat_message_background.png");
    background_->setSlice(20, 19, 20, 19);
  }
  const Size size = background_->contentSize();
  background_->setAnchor(0, 0);
  background_->setPosition(halfIcon(), 0);
  background_->setVisible(false);
  background_->addChild(clip_);
  addChild(background_);

  icon_->setName("chat_icon");
  icon_->setAnchor(0.5f, 0.5f);
  icon_->setPosition(halfIcon(), size.height / 2);
  addChild(icon_, 10);
  onTap(*icon_, [] { openWindow("chat"); }, {.sound = "ui_button_click"});

  setContentSize(size);
  setWidth(size.width);
}

void ChatBar::setWidth(float width) {
  constexpr float roundEnd = 12;
  const float height = contentSize().height, strip = std::max(width - halfIcon(), roundEnd);
  setContentSize({width, height});
  background_->setContentSize({strip, height});
  clip_->setContentSize({strip - roundEnd, height});
}

void ChatBar::registerListeners() {
  listen(event::WINDOW_DID_OPEN, *this, [this](const Event& event) {
    if (event["windowName"].view() == "chat") isChatOpen_ = true;
  });
  listen(event::WINDOW_DID_CLOSE, *this, [this](const Event& event) {
    if (event["windowName"].view() != "chat") return;
    isChatOpen_ = false;
    if (std::exchange(isPending_, false)) showMessage();
  });
  // Of the lines of one frame only the last would be seen.
  listen(event::CHAT_UPDATE, *this, [this](const Event&) {
    isPending_ = isChatOpen_;
    if (!isChatOpen_ && !showing_.running()) showing_ = after(0, [this] { showMessage(); });
  });
  listen(event::MAIN_SCENE_BOTTOM_NOTIFY, *this, [this](const Event& event) {
    if (event.params()["index"].toInt() != BottomMarks::Chat) return;
    showRedPoint(*icon_, static_cast<bool>(event.params()["show"]));
  });
  showRedPoint(*icon_, model<MessageManager>().hasNews());
}

void ChatBar::showMessage() {
  constexpr double shownSeconds = 3;
  removeMessage();
  Node& message = clip_->add(model<MessageManager>().getLatestMessage(), 5);
  message.setName("msg-tag");
  message.setAnchor(0, 0.5f);
  message.setPosition(halfIcon() + 4, contentSize().height / 2);
  background_->setVisible(true);
  removal_ = after(shownSeconds, [this] { removeMessage(); });
}

void ChatBar::removeMessage() {
  removal_.cancel();
  clip_->removeAllChildren();
  background_->setVisible(false);
}

}  // namespace vyn
