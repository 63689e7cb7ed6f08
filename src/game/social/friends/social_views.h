#pragma once

#include "game/social/friends/friend_messages.h"

// What the model of the friends asks of its windows while they are open.
namespace vyn {

// The window "social_system_chat_window".
class FriendChatView {
 public:
  virtual ~FriendChatView() = default;
  virtual void addMsgItem(const FriendMessage& message) = 0;

  Value currentFriend;
};

// The window "social_system_waiting".
class ChallengeView {
 public:
  virtual ~ChallengeView() = default;
  virtual void setHasRefusedShow() = 0;
};

}  // namespace vyn
