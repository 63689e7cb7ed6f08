#pragma once

#include "game/social/friends/friend_messages.h"

// What the model of the friends asks of its windows while they are open.
namespace vyn {

// The window "social_system".
class SocialView {
 public:
  enum State {
    FriendList = 1,
    ApplyYList,
    NoticeMsg,
    BlackList,
    InviteFriend,
    FriendShip,
    RecallFriend,
    Chating,
  };
  virtual ~SocialView() = default;
  // With a new message the list goes back to its top, where the writer now stands.
  virtual void updateRightList(bool hasNewMessage = false) = 0;
  virtual void updateRedMark() = 0;
  virtual void updateReadNoticeBtnShow() = 0;
  virtual void gotoTeacher(int tab) = 0;  // counted from 1

  State windowState = FriendList;
};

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
