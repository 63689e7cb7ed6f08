#include "game/social/chat/chat_history.h"

#include "base/text/text.h"
#include "game/state/player/self_player.h"

namespace vyn {

RECORD(ChatMessageRecord, "chatMessages")

std::vector<Value> ChatMessageRecord::getChatMessages(int64_t playerID, int64_t serverID,
                                                      int channelID) {
  write();
  return rows_.all({{"playerID", playerID}, {"serverID", serverID}, {"channelID", channelID}},
                   "time");
}

void ChatMessageRecord::addChatMessage(Value record) {
  for (const char* needed : {"serverID", "playerID", "channelID", "id", "time", "message",
                             "speakerName", "speakerID", "npInfo"}) {
    if (!record.has(needed)) return;
  }
  added_.push_back(std::move(record));
  writeSoon();
}

void ChatMessageRecord::deleteChatMessage(const std::string& id) {
  if (std::erase_if(added_, [&](const Value& row) { return row["id"].view() == id; }) > 0) return;
  deleted_.push_back(id);
  writeSoon();
}

void ChatMessageRecord::writeSoon() {
  if (!writing_.running()) writing_ = scheduler().once(0, *this, [this] { write(); });
}

void ChatMessageRecord::write() {
  if (added_.empty() && deleted_.empty()) return;
  Sqlite& file = db::openChatMessageData();
  file.run("BEGIN");
  for (const std::string& id : std::exchange(deleted_, {})) rows_.remove({{"id", id}});
  for (Value& row : std::exchange(added_, {})) rows_.add(std::move(row));
  if (!file.run("COMMIT")) file.run("ROLLBACK");
}

static bool keepsHistory(int channel) {
  return db::isOpen() && tables::chatConfig->isRecordOpen(channel) == 1;
}

std::vector<ChatMessage> ChatHistory::load(int channel) {
  if (!keepsHistory(channel)) return {};
  std::vector<ChatMessage> messages;
  stored_[channel].clear();
  for (const Value& row : db::record<ChatMessageRecord>().getChatMessages(
           selfPlayer().playerID, selfPlayer().region, channel)) {
    stored_[channel].push_back(row["id"].text());
    messages.push_back({.channel = channel,
                        .speakerID = row["speakerID"].integer(),
                        .speakerName = row["speakerName"].text(),
                        .playerType = row["isGM"].toInt(),
                        .avatar = row["speakerAvatar"].toInt(),
                        .frame = row["speakerFrame"].toInt(),
                        .lev = row["speakerLev"].toInt(),
                        .npInfo = row["npInfo"].text(),
                        .type = row["messageType"].toInt(),
                        .text = row["message"].text(),
                        .time = row["time"].integer()});
  }
  return messages;
}

void ChatHistory::save(const ChatMessage& message) {
  if (!keepsHistory(message.channel)) return;
  ChatMessageRecord& record = db::record<ChatMessageRecord>();
  std::deque<std::string>& ids = stored_[message.channel];
  ids.push_back(generateUUID());
  record.addChatMessage({{"id", ids.back()},
                         {"serverID", selfPlayer().region},
                         {"playerID", selfPlayer().playerID},
                         {"channelID", message.channel},
                         {"speakerID", message.speakerID},
                         {"speakerName", message.speakerName},
                         {"isGM", message.playerType},
                         {"speakerAvatar", message.avatar},
                         {"speakerFrame", message.frame},
                         {"speakerLev", message.lev},
                         {"npInfo", message.npInfo},
                         {"messageType", message.type},
                         {"message", message.text},
                         {"time", message.time}});
  if (std::ssize(ids) <= tables::chatConfig->maxRecordNum(message.channel)) return;
  record.deleteChatMessage(ids.front());
  ids.pop_front();
}

}  // namespace vyn
