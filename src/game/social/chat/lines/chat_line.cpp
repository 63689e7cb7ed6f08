#include "game/social/chat/lines/chat_line.h"

#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "base/time/calendar.h"
#include "base/windows/window_manager.h"
#include "engine/scene/shapes.h"
#include "game/social/chat/chat_window.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

class NoticeLine : public ChatLine {
 public:
  explicit NoticeLine(std::string text) : text_(inOneLine(std::move(text))) {}
  float height() override { return lineHeight + 2 * margin; }
  std::string summary() const override { return text_; }

 private:
  static constexpr float margin = 5;

  Ref<Node> build() override {
    const Ref<Node> row = make<Node>();
    Label& head = row->add(chatLabel("[" + tr("ANNOUNCEMENT") + "]", color::CHAT_SYSTEM));
    head.setPosition(10, margin);
    Label& words = row->add(chatLabel(text_, color::CHAT_SYSTEM));
    words.setName("notice");
    words.setPosition(head.bounds().right() + 6, margin);
    words.setShrinkWidth(rowWidth - words.position().x);
    return row;
  }

  const std::string text_;
};

void enableTouchesBelow(Node& node) {
  if (TouchArea* area = node.touchArea()) area->setEnabled(true);
  for (const Ref<Node>& child : node.children()) enableTouchesBelow(*child);
}

}  // namespace

Node& ChatLine::cell() {
  if (!cell_) {
    cell_ = build();
    cell_->setContentSize({rowWidth, height()});
  }
  enableTouchesBelow(*cell_);  // a window that closes switches off all that stands on it
  return *cell_;
}

Ref<ChatLine> genLocalMessage(std::string text) { return make<NoticeLine>(std::move(text)); }

Ref<Label> chatLabel(std::string_view text, Color color) {
  const Ref<Label> label = make<Label>("", ChatLine::fontSize);
  label->setAnchor(0, 0);
  label->setTextColor(color);
  label->setLineHeight(ChatLine::lineHeight);
  label->setText(text);
  return label;
}

void underline(Label& label) {
  label.add(make<ColorLayer>(label.color(), Size{label.contentSize().width, 1}));
}

Ref<Label> genUserName(const std::string& name, int64_t playerID, Color color) {
  constexpr float widest = 300;
  const Ref<Label> label = chatLabel("[" + inOneLine(name) + "]", color);
  label->setName("name_txt");
  label->setShrinkWidth(widest);
  if (playerID == 0 || playerID == gameMasterID || playerID == selfPlayer().playerID) return label;
  underline(*label);
  const auto talk = [name, playerID] {
    withWindow<ChatWindow>("chat", [&](ChatWindow& chat) { chat.talkTo(playerID, name); });
  };
  onTap(*label, talk, {.scale = PressScale()});
  return label;
}

std::string genChatTime(int64_t time) { return time == 0 ? "" : date("%x %X", time); }

}  // namespace vyn
