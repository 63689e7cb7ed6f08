#pragma once

#include "base/storage/rows.h"

// What friends write to each other, and what the device keeps of it. Every row names the player, so
// the accounts of one device keep their conversations apart.
namespace vyn {

struct FriendMessage {
  int64_t playerID = 0, friendID = 0, time = 0;
  std::string message = {};  // a text, the id of an emoticon or a shared report
  int msgType = 0;           // of FriendMsgType
  bool isOwnSend = false;
  // Where it belongs: a FriendMsgSelectType, and for a team's chat its room. Neither is stored.
  int selectType = 0;
  int64_t roomID = 0;

  // One that has come for the player. A payload that is no record counts as plain text.
  static FriendMessage from(const Value& sender, const Value& payload, const Value& time);
  bool belongsToRoom() const;
};

class FriendMessageRecord : public LocalRecord {
 public:
  // The newest ones, the oldest of them first.
  std::vector<FriendMessage> getFriendMessages(int64_t playerID, int64_t friendID, int limit) const;
  void addFriendMessage(const FriendMessage& message);
  void deleteFriendMessage(int64_t playerID, int64_t friendID);
  void deleteRecordsIfOverlimit(int64_t playerID, int64_t friendID, int keep);

 private:
  db::Rows rows_{"friendMessageRecord"};
};

// One number for each conversation; 0 without a row.
class ConversationNumbers : public LocalRecord {
 protected:
  ConversationNumbers(std::string_view table, const char* column) : rows_(table), column_(column) {}
  int64_t get(int64_t playerID, int64_t friendID) const;
  void set(int64_t playerID, int64_t friendID, int64_t number);
  void remove(int64_t playerID, int64_t friendID);

  db::Rows rows_;

 private:
  const char* column_;
};

// How many messages are unread.
class FriendNewMessagesCount : public ConversationNumbers {
 public:
  FriendNewMessagesCount() : ConversationNumbers("friendNewMessagesCount", "count") {}
  int64_t getCount(int64_t playerID, int64_t friendID) const { return get(playerID, friendID); }
  std::vector<Value> getAllCounts() const { return rows_.all(); }
  void setCount(int64_t playerID, int64_t friendID, int64_t n) { set(playerID, friendID, n); }
  void increaseCount(int64_t playerID, int64_t friendID, int64_t by) {
    set(playerID, friendID, get(playerID, friendID) + by);
  }
  void deleteCount(int64_t playerID, int64_t friendID) { remove(playerID, friendID); }
};

// When the newest message came.
class FriendMessagesNewestTime : public ConversationNumbers {
 public:
  FriendMessagesNewestTime() : ConversationNumbers("friendMessagesNewestTime", "time") {}
  int64_t getTime(int64_t playerID, int64_t friendID) const { return get(playerID, friendID); }
  std::vector<Value> getAllTimes() const { return rows_.all(); }
  void setTime(int64_t playerID, int64_t friendID, int64_t time) { set(playerID, friendID, time); }
  void deleteTime(int64_t playerID, int64_t friendID) { remove(playerID, friendID); }
};

}  // namespace vyn
