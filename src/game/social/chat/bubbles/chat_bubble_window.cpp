#include "base/requests/chat_room.h"
#include "game/social/chat/bubbles/chat_bubble.h"
#include "game/ui/speech/chat_bubble.h"
#include "game/ui/speech/chat_bubble_table.h"
#include "game/ui/window.h"

namespace vyn {

// The window "chat_bubble": the bubbles to choose from, and below them those still to be won.
class ChatBubbleWindow : public BaseWindow {
  void willOpen(const Value&) override {
    rows().setColumns(2);
    rows().setDragThreshold(10);
    refreshList();
  }

  // The rooms show others the bubble that the player had on entering.
  void willClose(const Value&) override {
    if (bubbles_.getBubbleID() != oldBubble_) reenterChatRooms();
  }

  void refreshList() {
    const std::vector<ChatBubble::Owned> owned = bubbles_.getBubbles();
    const std::vector<int> locked = bubbles_.getLockBubbles();
    const size_t secondTitle = owned.size() + 1;
    const auto isTitle = [=](size_t index) { return index == 0 || index == secondTitle; };
    rows().replaceRows({.count = [=] { return secondTitle + 1 + locked.size(); },
                        .length = [=](size_t index) { return isTitle(index) ? 48.f : 156.f; },
                        .fill =
                            [=, this](size_t index, const Ref<Node>&) {
                              if (index == 0) return title("CHAT_BUBBLE_TEXT_2");
                              if (index == secondTitle) return title("CHAT_BUBBLE_TEXT_3");
                              return index < secondTitle
                                         ? ownedCell(owned[index - 1])
                                         : lockedCell(locked[index - secondTitle - 1]);
                            },
                        .isTitle = isTitle});
  }

  static Ref<BaseNode> title(const char* text) {
    const Ref<BaseNode> row = make<BaseNode>();
    row->loadRes("windows/chat_window/chat_bubble_title");
    row->setTexts({{"txt", tr(text)}});
    return row;
  }

  static Ref<BaseNode> cellOf(int id) {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes("windows/chat_window/chat_bubble_item");
    cell->setName(format("bubble_%d", id));
    cell->setTexts({{"txt_name", tables::chatBubble->name(id)}});
    setBubble(*cell->node("bubble"), id);
    return cell;
  }

  Ref<BaseNode> ownedCell(const ChatBubble::Owned& bubble) {
    const Ref<BaseNode> cell = cellOf(bubble.id);
    cell->setShown({{"icon1", bubble.id == bubbles_.getBubbleID()},
                    {"lock", false},
                    {"bg_time", bubble.time >= 0}});
    if (bubble.time >= 0) {
      cell->setTexts({{"txt_time", tr("CHAT_BUBBLE_TEXT_5") + getTime(bubble.time)}});
      const Ref<Node> name = cell->node("txt_name");
      name->setPosition(name->position().x, 19);
    }
    cell->onTap("bubble", [this, id = bubble.id] {
      bubbles_.setBubble(id, ifOk([this] { refreshList(); }));
    });
    return cell;
  }

  static Ref<BaseNode> lockedCell(int id) {
    const Ref<BaseNode> cell = cellOf(id);
    cell->onTap("bubble", [id] { toast(tables::chatBubble->desc(id)); });
    return cell;
  }

  // Days or hours, rounded up.
  static std::string getTime(int64_t seconds) {
    constexpr int64_t hour = 3600, day = 24 * hour;
    if (seconds > day) return std::to_string((seconds + day - 1) / day) + tr("CHAT_BUBBLE_TEXT_6");
    return std::to_string((seconds + hour - 1) / hour) + tr("CHAT_BUBBLE_TEXT_7");
  }

  ListView& rows() { return *node<ListView>("list"); }

  ChatBubble& bubbles_ = model<ChatBubble>();
  const int oldBubble_ = bubbles_.getBubbleID();
};
WINDOW(ChatBubbleWindow)

}  // namespace vyn
