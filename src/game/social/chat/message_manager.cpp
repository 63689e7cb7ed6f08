#include "game/social/chat/message_manager.h"

#include "base/look_up.h"
#include "base/models/on_login.h"
#include "base/pictures/labels.h"
#include "base/requests/chat_room.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/marked_text.h"
#include "base/text/text.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "engine/device/host.h"
#include "game/social/chat/chat_window.h"
#include "game/social/friends/social_system.h"
#include "game/state/player/bottom_marks.h"
#include "game/state/player/self_player.h"
#include "names/ChatPlayerType.h"
#include "names/ChatTextType.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(MessageManager)

namespace {

constexpr size_t maxChatLines = 50, linesDroppedAtOnce = 10;

// The server's notices to the player come through the world's room as well.
const OnLogin chatBegins{[](const Value&) { model<MessageManager>().begin(); }};
const OnPush gmTalk{Push::Notice, NoticeType::GM_TALK,
                    [](const Value&) { model<MessageManager>().onGmTalk(); }};

bool isChatOpen() {
  return withWindow("chat", [](BaseWindow&) {});
}

bool isBlocked(const Value& playerID) {
  return model<SocialSystem>().isInBlackList(playerID.integer());
}

}  // namespace

void MessageManager::onRegister() {
  listenToRooms();
  listenToMessages();
}

void MessageManager::begin() {
  const SelfPlayer& player = selfPlayer();
  room_ = player.region;
  enterChatRoom(room_);
  enterServiceChatRoom(crossServerRoom);
  if (player.guildID != 0) setGuildRoom(player.guildID);

  for (int channel = 0; channel < channelCount; ++channel) {
    messageList_[channel].clear();
    for (ChatMessage& message : history_.load(channel)) {
      messageList_[channel].push_back(genChatMessage(std::move(message)));
    }
  }
  updateTeamList();
}

// -- Rooms

void MessageManager::enterChatRoom(int64_t roomID) { worldRoom().enter(roomID); }
void MessageManager::enterServiceChatRoom(int64_t roomID) { serviceRoom().enter(roomID); }
void MessageManager::enterLeagueChatRoom() {
  if (guildRoomId_) guildRoom().enter(guildRoomId_);
}

void MessageManager::setGuildRoom(const Value& roomID) {
  if (roomID.isNothing()) {
    guildRoomId_.reset();
    guildRoom().close();
    // Its tab is hidden from now on.
    isNews[GUILD_CHANNEL] = false;
    if (currentChannel_ == GUILD_CHANNEL) {
      setChannel(SERVICE_CHANNEL);
      withWindow<ChatWindow>("chat", [](ChatWindow& chat) { chat.enterRoom(SERVICE_CHANNEL); });
    }
    notifyChat();
  } else if (guildRoomId_ != roomID.integer()) {
    guildRoomId_ = roomID.integer();
    enterLeagueChatRoom();
  }
}

void MessageManager::listenToRooms() {
  const auto entered = [this](int channel, const std::string& room) {
    active_ = true;
    appendMsg(channel, genLocalMessage(tr("CHAT_ROOM_ENTERED", room)));
  };
  registerEvent(event::CHAT_SESSION_OPENED, [=, this](const Event& event) {
    setRoomID(event.params()["room_id"].integer());
    const SelfPlayer& player = selfPlayer();
    const bool isHome = room_ == player.region && !player.regionName.empty();
    entered(WORLD_CHANNEL, isHome ? player.regionName : "S" + std::to_string(room_));
  });
  registerEvent(event::LEAGUE_CHAT_SESSION_OPENED,
                [=](const Event&) { entered(GUILD_CHANNEL, tr("GUILD")); });
  registerEvent(event::SERVICE_CHAT_SESSION_OPENED,
                [=](const Event&) { entered(SERVICE_CHANNEL, tr("SERVICE_CHAT_CHANNEL")); });
  registerEvent(event::CHAT_SESSION_CLOSED, [this](const Event&) {
    if (!std::exchange(active_, false)) return;
    appendMsg(WORLD_CHANNEL, genLocalMessage(tr("CHAT_ROOM_STOPPED")));
  });
  registerEvent(event::CLOSE_GUILD_CHAT, [this](const Event&) { setGuildRoom({}); });
  registerEvent(event::ROOMID_UPDATE, [this](const Event& event) {
    if (event.params()) setGuildRoom(event.params()["roomID"]);
  });
}

// -- What arrives

void MessageManager::listenToMessages() {
  const auto hear = [this](int name, auto handler) {
    registerEvent(name, [handler](const Event& event) { handler(event.params()); });
  };
  hear(event::CHAT_ROOM_MESSAGE, [this](const Value& push) { onRoomMessage(WORLD_CHANNEL, push); });
  hear(event::LEAGUE_CHAT_ROOM_MESSAGE,
       [this](const Value& push) { onRoomMessage(GUILD_CHANNEL, push); });
  hear(event::PERSONAL_CHAT_MESSAGE, [this](const Value& push) { onPrivateMessage(push); });
  hear(event::SERVICE_CHAT_ROOM_MESSAGE, [this](const Value& push) { onServiceMessage(push); });
  hear(event::LEAGUE_CHAT_ROOM_BROADCAST, [this](const Value& push) { onGuildBroadcast(push); });
  hear(event::GM_BROADCAST, [this](const Value& push) { onGlobalBroadcast(push); });

  constexpr std::pair<int, BroadcastTemplate> broadcasts[] = {
      {event::RUNE_MAX_MESSAGE, RuneMax},
      {event::HERO_SUMMON_MESSAGE, HeroSummon},
      {event::HERO_EVOLVE_MESSAGE, HeroEvolve},
      {event::SECRET_DUNGEON_MESSAGE, SecretDungeon}};
  for (const auto& [name, sentence] : broadcasts) {
    hear(name, [this, sentence = sentence](const Value& push) {
      appendMsg(WORLD_CHANNEL, genBroadcastMessage(sentence, push["params"]));
    });
  }
}

void MessageManager::onRoomMessage(int channel, const Value& push) {
  if (isBlocked(push["player_id"])) return;
  keep(ChatMessage::ofRoom(channel, push));
  isNews[channel] = true;
  notifyChatWindow(channel);
}

void MessageManager::onPrivateMessage(const Value& push) {
  if (isBlocked(push["player_id"]) || isBlocked(push["from_player_id"])) return;
  const ChatMessage message = ChatMessage::ofPrivate(PERSONAL_CHANNEL, push);
  keep(message);
  isNews[PERSONAL_CHANNEL] = true;
  notifyChatWindow(PERSONAL_CHANNEL, message.isOwn() ? 0 : message.speakerID, message.speakerName);
}

// Messages within a war camp are shown by the camp's own panel.
void MessageManager::onServiceMessage(const Value& push) {
  const int type = push["type"].toInt();
  if (isBlocked(push["player_id"]) || type == ChatTextType::WAR_CAMP) return;
  keep(ChatMessage::ofRoom(isRoomInvitation(type) ? TEAM_CHANNEL : SERVICE_CHANNEL, push));
}

void MessageManager::onGuildBroadcast(const Value& push) {
  keep(ChatMessage::ofGuildBroadcast(GUILD_CHANNEL, push), false);
  isNews[GUILD_CHANNEL] = true;
  notifyChatWindow(GUILD_CHANNEL);
}

void MessageManager::keep(ChatMessage message, bool mayBeOwn) {
  message.refreshOwnProfile();
  history_.save(message);
  appendMsg(message.channel, genChatMessage(message), mayBeOwn && message.isOwn());
}

void MessageManager::appendMsg(int channel, Ref<ChatLine> line, bool isOwn) {
  Lines& lines = messageList_[channel];
  const bool drops = channel != GM_CHANNEL && lines.size() >= maxChatLines;
  if (drops) {
    while (lines.size() >= maxChatLines) {
      lines.erase(lines.begin(), lines.begin() + linesDroppedAtOnce);
    }
    updateTeamList();
  }
  if (channel == currentChannel_) ++unreadNum;
  lines.push_back(line);
  if (channel == TEAM_CHANNEL) insertTeamMessage(line);

  if (channel == GM_CHANNEL || (!isOwn && channel != currentChannel_)) return;
  if (!isOwn) needCheckToEnd = true;
  latest_ = line;
  dispatchEvent(event::CHAT_UPDATE, {{"params", {{"needReload", drops}}}});
}

// -- Channels

const MessageManager::Lines& MessageManager::shownLines() const {
  return currentChannel_ == TEAM_CHANNEL ? teamMessage_ : messageList_[currentChannel_];
}

ListRows MessageManager::sourceDelegate() const {
  const auto lines = std::make_shared<const Lines>(shownLines());
  return {.count = [lines] { return lines->size(); },
          .length = [lines](size_t index) { return (*lines)[index]->height(); },
          .fill = [lines](size_t index,
                          const Ref<Node>&) { return Ref<Node>(&(*lines)[index]->cell()); },
          .areLent = true};
}

float MessageManager::getTotalHeight() const {
  float height = 0;
  for (const Ref<ChatLine>& line : shownLines()) height += line->height();
  return height;
}

Ref<Label> MessageManager::getLatestMessage() const {
  constexpr int maxLetters = 100;  // more than any ticker shows
  return createLabel(latest_ ? inOneLine(utf8str(latest_->summary(), 1, maxLetters)) : "", "light");
}

void MessageManager::clear() {
  for (int channel = 0; channel < channelCount; ++channel) {
    if (channel != GM_CHANNEL) messageList_[channel].clear();
  }
  updateTeamList();
}

void MessageManager::updateTeamList() {
  teamMessage_.clear();
  for (const Ref<ChatLine>& line : messageList_[TEAM_CHANNEL]) insertTeamMessage(line);
}

void MessageManager::insertTeamMessage(const Ref<ChatLine>& line) {
  const int type = line->invitationType();
  const bool isAdventure =
      type == ChatTextType::ADVENTURE_ILLUSION || type == ChatTextType::ADVENTURE_DEFENSE;
  if ((type == ChatTextType::ILLUSION && teamChoosen[0]) ||
      (type == ChatTextType::OCCULT && teamChoosen[1]) || (isAdventure && teamChoosen[2]) ||
      type == ChatTextType::RAGNAROK) {
    teamMessage_.push_back(line);
  }
}

// -- Marks

bool MessageManager::hasNews() const {
  const int beingRead = isChatOpen() ? currentChannel_ : -1;
  for (int channel = 0; channel < channelCount; ++channel) {
    if (isNews[channel] && channel != beingRead) return true;
  }
  return false;
}

void MessageManager::notifyChat() const {
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY,
                {{"params", {{"index", BottomMarks::Chat}, {"show", hasNews()}}}});
}

void MessageManager::notifyChatWindow(int channel, int64_t playerID,
                                      const std::string& playerName) {
  notifyChat();
  withWindow<ChatWindow>("chat", [&](ChatWindow& window) {
    if (channel == currentChannel_) {
      isNews.at(channel) = false;
      return;
    }
    dispatchEvent(event::CHAT_WINDOW_NOTIFY, {{"params", {{"channel", channel}}}});
    if (playerID != 0) window.talkTo(playerID, playerName, true);
  });
}

// -- Saying

void MessageManager::say(int channel, const std::string& text, int type) {
  if (channel == GUILD_CHANNEL && !hasLeague()) return;
  Value message{{"message", text}, {"channel", channel}};
  if (type != 0) message.set("type", type);
  ask(mid::SEND_CHAT_MESSAGE, message);
  if (channel != GUILD_CHANNEL) setChatLimit(tables::misc->chatLimitTime, channel + 1);
}

void MessageManager::sayPrivately(int64_t playerID, const std::string& text) {
  ask(mid::CHAT_TO_PLAYER, {{"message", text}, {"to_player_id", playerID}})
      .onOk([text](const Value&) {
        SelfPlayer& player = selfPlayer();
        const Value echo{{"message", text},
                         {"from_player_id", player.playerID},
                         {"from_player_name", player.playerName},
                         {"from_player_type", player.playerType},
                         {"from_player_avatar_id", player.getMyCurrentAvatarID()},
                         {"from_player_avatar_frame_id", player.avatarFrame},
                         {"from_player_lev", player.lev},
                         {"np_info", SpeakerExtras::own()}};
        dispatchEvent(event::PERSONAL_CHAT_MESSAGE, {{"params", echo}});
      });
}

bool MessageManager::isCooledDown(int channel) const {
  if (channel != WORLD_CHANNEL && channel != SERVICE_CHANNEL) return true;
  const int left = chatLimit[channel + 1];
  if (left > 0) toast(tr("TIME_TO_CHAT_ALERT", left));
  return left <= 0;
}

void MessageManager::setChatLimit(double seconds, int slot) {
  const bool isExempt =
      host().isDebug() || selfPlayer().playerType == ChatPlayerType::FreshManGuide;
  chatLimit.at(slot) = isExempt ? 0 : static_cast<int>(std::ceil(seconds));
  if (!cooling_.running()) cooling_ = scheduler().every(1, *this, [this] { coolDown(); });
}

void MessageManager::coolDown() {
  if (std::ranges::max(chatLimit) <= 0) return cooling_.cancel();
  for (int& left : chatLimit) left = std::max(left - 1, 0);
}

bool MessageManager::checkShareTimes(const Value& message) const {
  constexpr int64_t pause = 180;
  return message["time"].integer() > lookUp(shareLastTime, message["type"].toInt()) + pause;
}

// -- The game masters

void MessageManager::loadGmQuestions(Done done) {
  ask(mid::LOAD_GM_QUESTIONS)
      .onOk([this](const Value& reply) {
        const Value::List& records = reply["list"].items();
        if (records.empty()) return;
        messageList_[GM_CHANNEL].clear();
        for (const Value& record : records) appendMsg(GM_CHANNEL, genGmChatMessage(record));
        if (records.back()["talker_id"].integer() != gameMasterID) waitGmAnswer_ = true;
      })
      .then(done);
}

void MessageManager::askGmQuestion(const std::string& text, Done done) {
  ask(mid::ASK_GM_QUESTION, {{"msg", text}})
      .userdata({{"msg", text}})
      .onOk([this, text](const Value&) {
        Lines& lines = messageList_[GM_CHANNEL];
        if (std::exchange(waitGmAnswer_, true) && !lines.empty()) lines.erase(lines.begin());
        const int64_t own = selfPlayer().playerID;
        appendMsg(GM_CHANNEL,
                  genGmChatMessage({{"talker_id", own}, {"player_id", own}, {"msg", text}}));
      })
      .then(done);
}

void MessageManager::onGmTalk() {
  isNews[GM_CHANNEL] = true;
  notifyChatWindow(GM_CHANNEL);
  if (currentChannel_ != GM_CHANNEL) return;
  withWindow<ChatWindow>("chat", [](ChatWindow& window) { window.switchToGMChannel(); });
}

// The first announcement sets the pace and the type of all that queue up behind it.
void MessageManager::onGlobalBroadcast(const Value& push) {
  constexpr double band = 690, lettersPerSecond = 1.8, bytesPerLetter = 3;
  broadcastList_.push_back(push["msg"].text());
  if (announcing_.running()) return;
  const double letters =
      band / rollingWidthPerWorld(30) + broadcastList_.back().size() / bytesPerLetter;
  const double duration = letters / lettersPerSecond;
  const Value type = push["msg_type"];
  announcing_ = scheduler().every(duration + 1, *this, [this, duration, type] {
    if (broadcastList_.empty()) return announcing_.cancel();
    showBroadcast(duration, type);
  });
  showBroadcast(duration, type);
}

void MessageManager::showBroadcast(double duration, const Value& msgType) {
  const Value news{{"msg", broadcastList_.front()}, {"time", duration}, {"msg_type", msgType}};
  broadcastList_.pop_front();
  dispatchEvent(event::SHOW_BROADCAST, {{"params", news}});
}

}  // namespace vyn
