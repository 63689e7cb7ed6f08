#pragma once

#include <deque>
#include <map>

#include "base/data/config_table.h"
#include "base/storage/rows.h"
#include "game/social/chat/chat_message.h"

namespace vyn {

// Which channels the device remembers, and how many messages of each.
struct ChatConfigTable : ConfigTable {
  Column<int> isRecordOpen{this, "is_record_open"};
  Column<int> maxRecordNum{this, "max_record_num"};
  ChatConfigTable() { parse("chat_config"); }
};
TABLE(ChatConfigTable, chatConfig)

// The stored messages of all who have played on this device. What changes within a frame is
// written together, so a burst of messages costs one write, of those that stay.
class ChatMessageRecord : public LocalRecord {
 public:
  // Oldest first.
  std::vector<Value> getChatMessages(int64_t playerID, int64_t serverID, int channelID);
  // A record that lacks one of its owner, id, time, speaker and texts isn't stored.
  void addChatMessage(Value record);
  void deleteChatMessage(const std::string& id);

 private:
  void writeSoon();
  void write();

  db::Rows rows_{"chatMessageRecord"};
  std::vector<Value> added_;
  std::vector<std::string> deleted_;
  Timer writing_;
};

// The current player's last messages.
class ChatHistory {
 public:
  std::vector<ChatMessage> load(int channel);
  void save(const ChatMessage& message);

 private:
  std::map<int, std::deque<std::string>> stored_;  // the ids of each channel, oldest first
};

}  // namespace vyn
