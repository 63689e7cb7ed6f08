#pragma once

#include <array>
#include <deque>
#include <map>

#include "base/models/model.h"
#include "engine/widgets/list_view.h"
#include "game/social/chat/chat_history.h"
#include "game/social/chat/lines/chat_line.h"

namespace vyn {

// The chat: it enters the rooms, keeps the last lines of each channel, and raises the marks for
// what hasn't been read. CHAT_UPDATE announces a line that the chat window should show.
//
// What the player says in a room comes back from there like everybody else's words:
//
//   MessageManager& chat = model<MessageManager>();
//   if (chat.isCooledDown(chat.SERVICE_CHANNEL)) {
//     chat.say(chat.SERVICE_CHANNEL, toJson(invitation), ChatTextType::ILLUSION);
//   }
class MessageManager : public BaseModel {
 public:
  enum : int {
    WORLD_CHANNEL,
    PERSONAL_CHANNEL,
    GUILD_CHANNEL,
    GM_CHANNEL,
    SERVICE_CHANNEL,  // across all regions
    TEAM_CHANNEL,     // the invitations that are said there
    channelCount
  };
  using Lines = std::vector<Ref<ChatLine>>;

  void onRegister() override;
  // After the login: enters the rooms and reads the player's history.
  void begin();

  // -- Rooms

  int64_t getRoomID() const { return room_; }
  void setRoomID(int64_t id) { room_ = id; }
  void enterChatRoom(int64_t roomID);
  void enterServiceChatRoom(int64_t roomID);
  void enterLeagueChatRoom();
  bool hasLeague() const { return guildRoomId_.has_value(); }
  bool isLeagueSocketConnected() const { return leagueConnected_; }
  void setLeagueSocketConnected(bool connected = true) { leagueConnected_ = connected; }

  // -- Channels

  int getChannel() const { return currentChannel_; }
  void setChannel(int channel) { currentChannel_ = std::clamp(channel, 0, channelCount - 1); }
  const Lines& linesOf(int channel) const { return messageList_.at(channel); }
  // The current channel as it is now, for a list.
  ListRows sourceDelegate() const;
  float getTotalHeight() const;
  // The line that the last CHAT_UPDATE announced, as a new label.
  Ref<Label> getLatestMessage() const;
  void debugMessage(std::string text) {
    appendMsg(WORLD_CHANNEL, genLocalMessage(std::move(text)));
  }
  // All but the game masters' channel.
  void clear();

  // The team channel shows illusion, occult and adventure rooms as the player chooses.
  static constexpr int teamTypeNum = 3;
  std::array<bool, teamTypeNum> teamChoosen{true, true, true};
  void updateTeamList();

  // -- Marks

  std::array<bool, channelCount> isNews{};
  int unreadNum = 0;            // of the current channel, since its end was seen
  bool needCheckToEnd = false;  // somebody else has written since the last check
  bool hasNews() const;
  void notifyChat() const;
  // `playerID` becomes the recipient of private messages, unless the window shows this channel.
  void notifyChatWindow(int channel, int64_t playerID = 0, const std::string& playerName = {});

  // -- Saying

  // Into the world's, the guild's or the cross-server room; starts the channel's cool-down.
  void say(int channel, const std::string& text, int type = 0);
  // Shown once the server has taken it.
  void sayPrivately(int64_t playerID, const std::string& text);
  // Tells the player how long to wait when it isn't.
  bool isCooledDown(int channel) const;
  // Seconds left. A channel's slot is its number + 1.
  std::array<int, 6> chatLimit{};
  void setChatLimit(double seconds, int slot);
  // Whether a message {type, time} comes long enough after the last share of its type.
  bool checkShareTimes(const Value& message) const;
  std::map<int, int64_t> shareLastTime;

  // -- The game masters

  void loadGmQuestions(Done done);
  void askGmQuestion(const std::string& text, Done done);
  void onGmTalk();
  void setGmChannelStatus(int status) { hasGmResponse = status; }
  int hasGmResponse = 0;

 private:
  void listenToRooms();
  void listenToMessages();
  void setGuildRoom(const Value& roomID);
  void onRoomMessage(int channel, const Value& push);
  void onPrivateMessage(const Value& push);
  void onServiceMessage(const Value& push);
  void onGuildBroadcast(const Value& push);
  void keep(ChatMessage message, bool mayBeOwn = true);
  void appendMsg(int channel, Ref<ChatLine> line, bool isOwn = false);
  void insertTeamMessage(const Ref<ChatLine>& line);
  const Lines& shownLines() const;
  void coolDown();
  void onGlobalBroadcast(const Value& push);
  void showBroadcast(double duration, const Value& msgType);

  std::array<Lines, channelCount> messageList_;
  Lines teamMessage_;
  Ref<ChatLine> latest_;
  ChatHistory history_;
  int currentChannel_ = SERVICE_CHANNEL;
  int64_t room_ = 0;
  std::optional<int64_t> guildRoomId_;
  bool active_ = false;  // a room has opened since the player was told that the chat has stopped
  bool leagueConnected_ = false, waitGmAnswer_ = false;
  Timer cooling_, announcing_;
  std::deque<std::string> broadcastList_;
};

}  // namespace vyn
