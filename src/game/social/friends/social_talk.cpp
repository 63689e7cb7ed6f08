#include <map>
#include <span>

#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_views.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

// What friends write to each other.
namespace vyn {

void SocialSystem::chatToFriend(const Value& params, Done done) {
  ask(mid::CHAT_TO_FRIEND, params).then(done);
}

void SocialSystem::chatToFriends(const Value& params, Done done) {
  const std::string payload = toJson(Value{{"message", params["data"]["text"]},
                                           {"msgType", params["data"]["msgType"]},
                                           {"selectType", params["select_type"]},
                                           {"roomID", params["room_id"]}});
  int index = 0;
  for (const Value& id : params["player_ids"]) {
    chatToFriend({{"player_id", id.integer()}, {"msg", payload}},
                 {*this, [done, index = ++index](int code, const Value& reply) {
                    done(code, (reply.isRecord() ? Value(reply) : Value()).set("index", index));
                  }});
  }
}

void SocialSystem::sendFriendMessage(int64_t friendID, const std::string& text, int msgType,
                                     Done done) {
  const std::string payload = toJson(Value{{"message", text}, {"msgType", msgType}});
  const auto keep = [=, this] {
    const FriendMessage message{
        selfPlayer().playerID, friendID, serverTime().getServerTime(), text, msgType, true};
    db::record<FriendMessageRecord>().addFriendMessage(message);
    showInChat(message);
  };
  chatToFriend({{"player_id", friendID}, {"msg", payload}}, done.after(*this, keep));
}

void SocialSystem::storeReceived(int64_t friendID, const std::vector<FriendMessage>& messages) {
  // Others must not be able to fill the device, also while the player never looks.
  const auto max = static_cast<size_t>(tables::misc->offlineMessageNumber);
  const int64_t self = selfPlayer().playerID;
  FriendMessageRecord& record = db::record<FriendMessageRecord>();
  const auto latest = std::span(messages).last(std::min(messages.size(), max));
  for (const FriendMessage& message : latest) record.addFriendMessage(message);
  record.deleteRecordsIfOverlimit(self, friendID, static_cast<int>(max));
  db::record<FriendNewMessagesCount>().increaseCount(self, friendID, std::ssize(messages));
  auto& newest = db::record<FriendMessagesNewestTime>();
  const int64_t time = std::ranges::max(messages, {}, &FriendMessage::time).time;
  if (time > newest.getTime(self, friendID)) newest.setTime(self, friendID, time);
  for (const FriendMessage& message : latest) showInChat(message);  // which counts as read there
}

void SocialSystem::storeOfflineMessages(const Value& messages) {
  std::map<int64_t, std::vector<FriendMessage>> byFriend;
  for (const Value& entry : messages) {
    const auto message = FriendMessage::from(entry["player_id"], entry["message"], entry["time"]);
    byFriend[message.friendID].push_back(message);
  }
  for (auto& [friendID, lines] : byFriend) {
    std::ranges::stable_sort(lines, {}, &FriendMessage::time);  // the last ones are kept
    storeReceived(friendID, lines);
  }
}

void SocialSystem::onFriendChatMessage_(const Value& push) {
  const auto message = FriendMessage::from(push["friend_id"], push["message"], push["time"]);
  if (message.belongsToRoom()) return;
  storeReceived(message.friendID, {message});
  setPlayerOnlineState(message.friendID, 1);
  refreshRedMark();
  changed();
}

void SocialSystem::showInChat(const FriendMessage& message) {
  withWindow<FriendChatView>("social_system_chat_window", [&](FriendChatView& view) {
    if (view.currentFriend["player_id"].integer() == message.friendID) view.addMsgItem(message);
  });
}

void SocialSystem::handleFriendMessageDB() {
  for (const Value& record : friendlist) {
    db::record<FriendMessageRecord>().deleteRecordsIfOverlimit(
        selfPlayer().playerID, record["player_id"].integer(), tables::misc->offlineMessageNumber);
  }
}

}  // namespace vyn
