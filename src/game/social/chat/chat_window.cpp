#include "game/social/chat/chat_window.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/text/colors.h"
#include "base/widgets/chosen_tab.h"
#include "engine/device/host.h"
#include "engine/scene/keys.h"
#include "game/activities/centre/activity_list.h"
#include "game/social/chat/bubbles/chat_bubble.h"
#include "game/social/chat/lines/barrage.h"
#include "game/social/chat/message_manager.h"
#include "game/social/chat/writing/emoticon_pager.h"
#include "game/social/chat/writing/filter_word_manager.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/typed_text.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

WINDOW(ChatWindow)

namespace {

using Chat = MessageManager;

// A reader this near to the end follows new lines, and one who drags this near has read them all.
constexpr float followsWithin = 200, hasReadWithin = 100;

const OnPush barrageLines{Push::WorldNotice, NoticeType::BARRAGE, [](const Value& record) {
                            withWindow<ChatWindow>(
                                "chat", [&](ChatWindow& chat) { chat.addBarrageMessage(record); });
                          }};

}  // namespace

ChatWindow::ChatWindow() : messages_(model<MessageManager>()) {}
ChatWindow::~ChatWindow() = default;

void ChatWindow::willOpen(const Value& params) {
  addBlockLayer({.color = {0, 0, 0, 70}});
  initMainScene();
  initChatBox();
  initTeamChoose();
  initLabelTag();
  follow(selfPlayer());
  if (params.has("player_id")) talkTo(params["player_id"].integer(), params["player_name"].text());

  // Many lines may come in one frame; the list follows them once.
  listen(event::CHAT_UPDATE, *this, [this](const Event& event) {
    planMove(static_cast<bool>(event.params()["needReload"]));
    if (!updating_.running()) updating_ = after(0, [this] { updateList(); });
  });
  listen(event::CHAT_WINDOW_NOTIFY, *this, [this](const Event& event) {
    showRedPoint(tab(event.params()["channel"].toInt()), true);
  });
}

void ChatWindow::didOpen(const Value&) {
  if (selfPlayer().playerName.empty()) openFeature("edit_player_name");
}

void ChatWindow::didClose(const Value&) {
  dispatchEvent(event::MAIN_SCENE_ACTION_START, {{"params", Value::record()}});
}

// -- Tabs

Button& ChatWindow::tab(int channel) const { return *button(format("tag_btn%d", channel)); }

void ChatWindow::initLabelTag() {
  std::vector<int> channels{Chat::WORLD_CHANNEL,   Chat::PERSONAL_CHANNEL, Chat::GUILD_CHANNEL,
                            Chat::SERVICE_CHANNEL, Chat::TEAM_CHANNEL,     Chat::GM_CHANNEL};
  if (!messages_.hasLeague()) std::erase(channels, Chat::GUILD_CHANNEL);
  if (LANGUAGE_VERSION == LanguageVersion::CN) std::erase(channels, Chat::TEAM_CHANNEL);
  enterRoom(messages_.getChannel());
  for (int channel : channels) {
    showRedPoint(tab(channel), messages_.isNews[channel]);
    const auto choose = [this, channel] {
      if (slidingTabs_ > 0) return;
      playTabButtonSound();
      enterRoom(channel);
    };
    onTap(tab(channel), choose, {.sound = "none"});
  }
  runTagBtnAction(channels);
}

void ChatWindow::runTagBtnAction(const std::vector<int>& channels) {
  constexpr float step = 90, way = 100;
  for (int channel : channels) {
    Button& next = tab(channel);
    const int place = slidingTabs_++;
    next.setVisible(true);
    next.cascadeOpacityBelow();
    next.setOpacity(0);
    next.setPosition(-way, -step * place);
    next.run(sequence(delay(0.12 * place), together(moveBy(0.2, {way, 0}), fadeIn(0.2)),
                      call([this] { --slidingTabs_; })));
  }
}

void ChatWindow::enterRoom(int channel) {
  messages_.setChannel(channel);
  barrage_->clearBarrages();
  updateTagBtn(channel);
  updateBarrageBtn();
  if (channel == Chat::GM_CHANNEL) {
    switchToGMChannel();
  } else {
    scrollToEnd(true);
  }
  showRedPoint(tab(channel), false);
  messages_.isNews.at(channel) = false;
  messages_.notifyChat();
}

void ChatWindow::updateTagBtn(int channel) {
  for (int other = 0; other < Chat::channelCount; ++other) {
    showChosen(tab(other), other == channel);
    tab(other).touch().setEnabled(other != channel);
  }
  const bool isTeams = channel == Chat::TEAM_CHANNEL;
  setShown({{"bg_top", isTeams}, {"channel_tip", isTeams}, {"container_bottom", !isTeams}});
  setTexts({{"channel_about", isTeams ? "" : tr(format("CHAT_ABOUT_%d", channel))}});
}

void ChatWindow::switchToGMChannel() {
  refreshMainScene();
  messages_.loadGmQuestions(ifOk([this] {
    messages_.setGmChannelStatus(0);
    scrollToEnd(true);
  }));
}

void ChatWindow::talkTo(int64_t playerID, const std::string& name, bool keepsChannel) {
  updatePersonLabel(name, keepsChannel);
  toPlayerID = playerID;
}

void ChatWindow::updatePersonLabel(const std::string& name, bool keepsChannel) {
  constexpr double room = 4;
  tab(Chat::PERSONAL_CHANNEL)
      .setTitle(inOneLine(getTextLen(name) > room ? getTextstr(name, 0, room) + "..." : name));
  if (!keepsChannel) enterRoom(Chat::PERSONAL_CHANNEL);
}

void ChatWindow::initTeamChoose() {
  for (int kind = 0; kind < Chat::teamTypeNum; ++kind) {
    Node& toggle = *node(format("click_node%d", kind + 1));
    Node& tick = *toggle.find("icon_chosen");
    bool& isChosen = messages_.teamChoosen[kind];
    tick.setVisible(isChosen);
    const auto flip = [this, &tick, &isChosen] {
      isChosen = !isChosen;
      tick.setVisible(isChosen);
      messages_.updateTeamList();
      scrollToEnd(true);
    };
    onTap(toggle, flip, {.scale = PressScale()});
  }
  messages_.updateTeamList();
}

// -- The list

void ChatWindow::initMainScene() {
  Node& content = *node("chat_area");
  list_ = make<ListView>(content.contentSize());
  list_->setName("lines");
  content.addChild(list_);
  list_->onScroll([this] {
    if (!list_->touch().isTouched()) return;
    gliding_.cancel();
    if (seenUpTo() < messages_.getTotalHeight() - hasReadWithin) return;
    messages_.unreadNum = 0;
    showUnread();
  });
  onTap("unread_message", [this] { scrollToEnd(true); });

  barrage_ = make<Barrage>();
  barrage_->setAnchor(0.5f, 0.5f);
  barrage_->setPosition(middleOf(*this));
  addChild(barrage_, 1);
}

float ChatWindow::seenUpTo() const { return list_->scrolled() + list_->contentSize().height; }

void ChatWindow::scrollToEnd(bool reload) {
  planMove(reload);
  updateList();
}

void ChatWindow::planMove(bool reload) {
  const bool mayStay = std::exchange(messages_.needCheckToEnd, false);
  const bool isOnItsWay = move_ != Move::None || gliding_.running();
  if (reload || !mayStay || isOnItsWay || seenUpTo() > messages_.getTotalHeight() - followsWithin) {
    move_ = std::max(move_, reload ? Move::Jump : Move::Glide);
    messages_.unreadNum = 0;
  }
}

void ChatWindow::updateList() {
  constexpr double glideSeconds = 1;
  list_->replaceRows(messages_.sourceDelegate());
  showUnread();
  const Move move = std::exchange(move_, Move::None);
  if (move == Move::None) return;
  list_->scrollTo(list_->lastPosition(), move == Move::Glide ? glideSeconds : 0);
  gliding_.cancel();
  if (move == Move::Glide) gliding_ = after(glideSeconds, [] {});
}

void ChatWindow::showUnread() {
  setShown({{"unread_container", messages_.unreadNum > 0}});
  setTexts({{"unread_text", tr("CHAT_UNREAD_NUM", messages_.unreadNum)}});
}

void ChatWindow::refreshMainScene(const std::vector<std::string>& texts) {
  Node& pinned = *node("pinned");
  pinned.removeAllChildren();
  float height = 0;
  const auto addText = [&](const std::string& text, float x) -> Label& {
    Label& label = pinned.add(make<Label>(text, 26));
    label.setTextColor(color::CHAT_HANGUP);
    label.setLineHeight(35);
    label.setWrapWidth(ChatLine::rowWidth - x);
    label.setAnchor(0, 1);
    label.setPosition(x, -height);
    return label;
  };
  for (const std::string& text : texts) {
    const Size head = addText("[" + tr("ANNOUNCEMENT") + "]", 0).contentSize();
    height += std::max(head.height, addText(text, head.width).contentSize().height);
  }
  const Size whole = node("chat_area")->contentSize();
  list_->setContentSize({whole.width, std::max(whole.height - height, 0.f)});
  scrollToEnd(true);
}

// -- Writing

EditBox& ChatWindow::input() const { return *node<EditBox>("input_box"); }

std::string ChatWindow::filteredInput() const {
  return model<FilterWordManager>().warningStrGsub(input().text()).text;
}

void ChatWindow::initChatBox() {
  emoticons_ = EmoticonPager::addTo(
      *this, "emoticon_btn",
      {.columns = 5, .first = {0, 109}, .step = {147, 110}, .wraps = true, .moves = true},
      [this](int id) {
        sendMsg(emoticonText(id), true);
        emoticons_->close();
      });
  input().setCapitalFirst(true);
  input().onEdit([this](EditEvent event) {
    if (event == EditEvent::Began || event == EditEvent::Return) input().setText(filteredInput());
  });
  onTap("send_btn", [this] {
    const bool hasText = !input().text().empty();
    sendMsg();
    if (isDesktop() && hasText) input().edit();  // ready for the next line
  });
  tapWithKey(Key::Return, *node("send_btn"));
  onTap("btn_bubble",
        [this] { model<ChatBubble>().loadBubble(ifOk([this] { openWindow("chat_bubble"); })); });
  const auto flipBarrage = [this] {
    isBarrageMessage_ = !isBarrageMessage_;
    updateBarrageBtn();
  };
  onTap("barrage_btn", flipBarrage, {.scale = PressScale()});
}

void ChatWindow::sendMsg(std::optional<std::string> given, bool isEmoticon) {
  const int channel = messages_.getChannel();
  if (!messages_.isCooledDown(channel)) return;
  const std::string text = given ? *given : filteredInput();
  if (!given && hasEmoticonMarker(text)) return input().setText("");
  if (text.empty() || (channel != Chat::GM_CHANNEL && runCommand(text))) return;

  input().setText("");
  switch (channel) {
    case Chat::GM_CHANNEL:
      return messages_.askGmQuestion(text, ifOk([this] { scrollToEnd(); }));
    case Chat::WORLD_CHANNEL:
    case Chat::GUILD_CHANNEL:
      return messages_.say(channel, text);
    case Chat::SERVICE_CHANNEL:
      return sendAcrossRegions(text, isEmoticon);
    case Chat::PERSONAL_CHANNEL:
      if (toPlayerID == 0) return toast(tr("PERSONAL_CHAT_TO_NO_MAN"));
      return messages_.sayPrivately(toPlayerID, text);
  }
}

// Returns whether the text is a command, and so isn't to be sent.
bool ChatWindow::runCommand(const std::string& text) {
  const bool isDebug = host().isDebug();
  if (text[0] != '@' && !(text[0] == '!' && isDebug)) return false;
  for (const ChatCommands& commands : Registered<ChatCommands>::all()) {
    if (text == "@debug") {
      commands.debugInfo();
    } else if (isDebug && text == "@report") {
      commands.showReport();
    } else if (isDebug) {
      (text[0] == '@' ? commands.gmOperation : commands.helperOperation)(text.substr(1));
    }
  }
  return true;
}

void ChatWindow::sendAcrossRegions(const std::string& text, bool isEmoticon) {
  if (activityList().isActivityOpen(Activities::Ragnarok)) Ask(*this, mid::RAGNAROK_MISSION_CHAT);
  if (!isBarrageMessage_ || isEmoticon) return messages_.say(Chat::SERVICE_CHANNEL, text);
  input().setText(text);  // it stays in the box until it is paid for
  if (!checkLegible(text)) return;
  offer(*this,
        {.cost = {{tables::misc->chatBarrageItem, 1}},
         .words = tr("SEND_BARRAGE_COST_TIP", tables::misc->chatBarrageLength)},
        [this, text] { sendBarrage(text); });
}

// -- The barrage

void ChatWindow::sendBarrage(const std::string& text) {
  if (utf8len(text) > tables::misc->chatBarrageLength) return toast(tr("SEND_BARRAGE_LEN_TIP"));
  input().setText("");
  Ask(messages_, mid::SEND_BARRAGE_MESSAGE, {{"msg", text}})
      .spend(tables::misc->chatBarrageItem, 1)
      .then(ifOk([this] { updateBarrageBtn(); }));
  messages_.say(Chat::SERVICE_CHANNEL, text);
}

void ChatWindow::updateBarrageBtn() {
  const int64_t held = itemCount(tables::misc->chatBarrageItem);
  if (held <= 0) isBarrageMessage_ = false;
  setShown({{"barrage_btn", held > 0 && messages_.getChannel() == Chat::SERVICE_CHANNEL},
            {"barrage_on", isBarrageMessage_}});
  setTexts({{"barrage_txt", tr("CHAT_BARRAGE", held)}});
}

void ChatWindow::addBarrageMessage(const Value& record) {
  if (messages_.getChannel() == Chat::SERVICE_CHANNEL) barrage_->queue(record);
}

}  // namespace vyn
