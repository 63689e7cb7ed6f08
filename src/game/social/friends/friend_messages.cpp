#include "game/social/friends/friend_messages.h"

#include "game/state/player/self_player.h"
#include "names/FriendMsgSelectType.h"
#include "names/FriendMsgType.h"

namespace vyn {

RECORD(FriendMessageRecord, "friendMessages")
RECORD(FriendNewMessagesCount, "newMessagesCount")
RECORD(FriendMessagesNewestTime, "newMessagesTime")

static Value conversation(int64_t playerID, int64_t friendID) {
  return {{"playerID", playerID}, {"friendID", friendID}};
}

FriendMessage FriendMessage::from(const Value& sender, const Value& payload, const Value& time) {
  Value content = engine::parseJson(payload.view()).value_or(Value());
  if (!content.isRecord()) content = {{"message", payload}};
  return {.playerID = selfPlayer().playerID,
          .friendID = sender.integer(),
          .time = time.integer(),
          .message = content["message"].text(),
          .msgType = content["msgType"].toInt(FriendMsgType::COMMON),
          .selectType = content["selectType"].toInt(FriendMsgSelectType::SOCIAL_SYSTEM),
          .roomID = content["roomID"].integer()};
}

bool FriendMessage::belongsToRoom() const {
  using Place = FriendMsgSelectType;
  return selectType == Place::ILLUSION || selectType == Place::OCCULT ||
         selectType == Place::ADVENTURE_ILLUSION || selectType == Place::ADVENTURE_DEFENSE ||
         selectType == Place::RAGNAROK;
}

std::vector<FriendMessage> FriendMessageRecord::getFriendMessages(int64_t playerID,
                                                                  int64_t friendID,
                                                                  int limit) const {
  std::vector<FriendMessage> messages;
  for (const Value& row : rows_.all(conversation(playerID, friendID), "time", limit)) {
    messages.push_back({playerID, friendID, row["time"].integer(), row["message"].text(),
                        row["msgType"].toInt(), row["isOwnSend"].toInt() == 1});
  }
  return messages;
}

void FriendMessageRecord::addFriendMessage(const FriendMessage& message) {
  if (message.friendID == 0) return;
  rows_.add(conversation(message.playerID, message.friendID)
                .set("time", message.time)
                .set("message", message.message)
                .set("msgType", message.msgType)
                .set("isOwnSend", message.isOwnSend ? 1 : 0));
}

void FriendMessageRecord::deleteFriendMessage(int64_t playerID, int64_t friendID) {
  rows_.remove(conversation(playerID, friendID));
}

void FriendMessageRecord::deleteRecordsIfOverlimit(int64_t playerID, int64_t friendID, int keep) {
  const Value key = conversation(playerID, friendID);
  if (rows_.count(key) > keep) rows_.trim(key, "time", keep);
}

int64_t ConversationNumbers::get(int64_t playerID, int64_t friendID) const {
  return rows_.get(conversation(playerID, friendID))[column_].integer();
}

void ConversationNumbers::set(int64_t playerID, int64_t friendID, int64_t number) {
  rows_.put(conversation(playerID, friendID), {{column_, number}});
}

void ConversationNumbers::remove(int64_t playerID, int64_t friendID) {
  rows_.remove(conversation(playerID, friendID));
}

}  // namespace vyn
