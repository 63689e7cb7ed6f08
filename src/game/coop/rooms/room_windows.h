#pragma once

#include "base/windows/base_window.h"
#include "game/coop/rooms/room_rules.h"
#include "game/coop/rooms/team_room.h"
#include "game/social/chat/group_chat.h"

// The bases of the windows of all rooms. A feature's class names its room, and its row in the
// window table the layout:
//
//   struct OccultInviteWindow : RoomInviteWindow {
//     OccultInviteWindow() : RoomInviteWindow(model<Occult>()) {}
//   };
namespace vyn {

// A push opens no window over a battle or another scene: the room is shown when the player is back.
bool mayShowRoom();
// If the window is open, closes it and tells the player why: `reason` is the key of a text.
void closeRoomWindow(std::string_view name, const char* reason);

// A push may close a room's window at any time. What it has asked the player goes with it, and so
// does what it has opened beside itself, such as the friends to invite.
class RoomWindow : public BaseWindow {
 protected:
  void askPlayer(const std::string& question, Value action);
  void withdrawQuestion();
  void openBeside(const std::string& name, const Value& params);
  void willClose(const Value&) override;

 private:
  Weak<BaseWindow> question_;
  std::vector<Weak<BaseWindow>> beside_;
};

// The friends who may be invited, and buttons that post the invitation to a channel.
// Its layout is windows/illusion/cooperation/invite.
class RoomInviteWindow : public BaseWindow {
 protected:
  explicit RoomInviteWindow(TeamRoom& room) : room_(room) {}
  void willOpen(const Value& params) override;
  void showState() override;

 private:
  std::vector<Value> initFriends() const;
  void showFriend(LayoutHost& row, const Value& person);

  TeamRoom& room_;
};

// Where the members gather. Everybody can invite and leave; the master can also remove others.
// Its layout is windows/illusion/cooperation/prepare.
class RoomPrepareWindow : public RoomWindow {
 public:
  bool checkCanPrepare() const;  // all places are taken

 protected:
  RoomPrepareWindow(TeamRoom& room, std::string inviteWindow, Value inviteParams = {});
  void willOpen(const Value& params) override;
  void showState() override;

  virtual int places() const { return defaultRoomSize; }
  // Whether the member in a place behind the master's wears the mark.
  virtual bool isReady(int /*place*/) const { return true; }
  // The master has tapped "btn_prepare" in a full room. The others don't see it.
  virtual void start() = 0;

 private:
  void showPlace(LayoutHost& cell, int place);

  TeamRoom& room_;
  const std::string inviteWindow_;
  const Value inviteParams_;
};

// A window with the room's chat in a drawer at its left edge. Its layout ends with
//
//   include chat "windows/illusion/cooperation/chat_drawer.layout"
class RoomChatWindow : public RoomWindow, public ChatRedMark {
 public:
  void showChatWin();  // slides it in, or out again
  void updateRedMark(bool show) override;
  Ref<GroupChatWnd> chatWnd;

 protected:
  // Called in willOpen(). The drawer begins shut. A panel that is kept elsewhere still has all that
  // was said before.
  void addChat(const TeamRoom& room) { addChat(room.getChatWindow(name())); }
  void addChat(const Ref<GroupChatWnd>& panel);

 private:
  bool chatWinIsShow_ = false;
};

}  // namespace vyn
