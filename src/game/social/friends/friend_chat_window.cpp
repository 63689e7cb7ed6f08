#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "game/social/chat/chat_links.h"
#include "game/social/chat/chat_message.h"
#include "game/social/chat/writing/emoticon_pager.h"
#include "game/social/chat/writing/emotion.h"
#include "game/social/chat/writing/filter_word_manager.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_views.h"
#include "game/ui/window.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgType.h"

namespace vyn {
namespace {

constexpr float widestWords = 470, bubbleMargin = 18;
constexpr int maxLettersShown = 300;

// A payload that isn't what its kind says shows as plain text.
Ref<Node> contentOfMessage(const FriendMessage& message) {
  const int emoticon = Value(message.message).toInt();
  if (message.msgType == FriendMsgType::EMOTICON && tables::emoticon->has(emoticon)) {
    return createEmoticon(emoticon, false);
  }
  Value report;
  if (message.msgType == FriendMsgType::REPORT) {
    report = engine::parseJson(message.message).value_or(Value());
  }
  const std::optional<std::string> link = chatLinkText(ChatTextType::REPORT, report);
  const Ref<Label> words = createLabel(utf8str(link.value_or(message.message), 1, maxLettersShown),
                                       link ? "good" : "body");
  words->setName("words");
  words->setWrapWidth(widestWords);
  if (link) onTap(*words, [report] { openChatLink(report, false); }, {.swallow = false});
  return words;
}

// The player's own messages stand at the right.
Ref<Node> lineOfMessage(const FriendMessage& message, float width) {
  const Ref<Node> content = contentOfMessage(message);
  const Size inner = content->contentSize();
  const Size size{inner.width + 2 * bubbleMargin, inner.height + 1.5f * bubbleMargin};
  const float side = message.isOwnSend ? 1 : 0, edge = 8 + side * (width - 16);
  const Ref<Node> line = make<Node>();
  line->setContentSize({width, size.height + 34});

  Sprite& bubble =
      addPicture(*line, message.isOwnSend ? "images/ui/row_alt.png" : "images/ui/row.png",
                 {side, 0}, {edge, 4});
  bubble.setSlice(16, 16, 16, 16);
  bubble.setContentSize(size);
  displaySpriteOnContainer(content, bubble, false);
  Label& time = line->add(createLabel(date("%m-%d %H:%M", message.time), "fine"));
  time.setAnchor(side, 0);
  time.setPosition(edge, size.height + 6);
  return line;
}

// The window "social_system_chat_window" {friend}: the conversation with one friend.
class FriendChatWindow : public BaseWindow, public FriendChatView {
  void willOpen(const Value& params) override {
    currentFriend = params["friend"];
    setTexts({{"title", inOneLine(currentFriend["player_name"].text())}});
    onTap("send_btn", [this] { sendWords(); });
    emoticons_ = EmoticonPager::addTo(
        *this, "btn_emotion", {.columns = 4, .first = {10, 135}, .step = {148, 110}},
        [this](int id) {
          emoticons_->close();
          social_.sendFriendMessage(friendID(), std::to_string(id), FriendMsgType::EMOTICON);
        });
    for (const FriendMessage& message : db::record<FriendMessageRecord>().getFriendMessages(
             selfPlayer().playerID, friendID(), tables::misc->offlineMessageNumber)) {
      lines_.push_back(message);
    }
    showLines();
  }

  int64_t friendID() const { return currentFriend["player_id"].integer(); }

  void addMsgItem(const FriendMessage& message) override {
    lines_.push_back(message);
    if (std::ssize(lines_) > tables::misc->offlineMessageNumber) lines_.pop_front();
    showLines();
  }

  void showLines() {
    const Ref<CellList> talk = list("talk");
    talk->clear();
    for (const FriendMessage& line : lines_) {
      talk->push(lineOfMessage(line, talk->contentSize().width));
    }
    talk->scrollTo(talk->lastPosition());
    db::record<FriendNewMessagesCount>().deleteCount(selfPlayer().playerID, friendID());
  }

  // The words stay in the box until the server has them.
  void sendWords() {
    const std::string words = trimString(node<EditBox>("input")->text());
    if (words.empty()) return node<EditBox>("input")->edit();
    social_.sendFriendMessage(friendID(), model<FilterWordManager>().warningStrGsub(words).text,
                              FriendMsgType::COMMON,
                              ifOk([this] { node<EditBox>("input")->setText(""); }));
  }

  SocialSystem& social_ = model<SocialSystem>();
  std::deque<FriendMessage> lines_;
  Ref<EmoticonPager> emoticons_;
};
WINDOW(FriendChatWindow)

}  // namespace
}  // namespace vyn
