#pragma once

#include <map>

#include "base/windows/widget.h"

namespace engine {
class ListView;
}

namespace vyn {

class EmoticonPager;

// The talk of a team's room, a panel of 640 by 600 that the room's window puts where it likes.
// Nothing is stored: a new panel is empty.
//
//   const Ref<GroupChatWnd> chat = make<GroupChatWnd>();
//   chat->setParams({{"select_type", FriendMsgSelectType::OCCULT}, {"member_infos", members}});
//
//   select_type, room_id   only messages with both are shown
//   member_infos           the members' records, the player's too: a list, or a record by their ids
//   add_wnd_name           an open window, a ChatRedMark, that is notified of others' messages
//   change_height          is added to the list's height
//   no_click_avatar        faces open no cards
//   chat_wnd_type          ChatWndType::SERVICE talks through the cross-server room instead of to
//                          each member, and only to those of my_camp; with isAll it shows camp 0
class GroupChatWnd : public BaseNode {
 public:
  GroupChatWnd() : GroupChatWnd(34) {}
  ~GroupChatWnd() override;

  // Once, before anything else.
  void setParams(const Value& params);
  // Without a record the member has left.
  void changeMember(int64_t playerID, const Value& memberInfo = {});
  Value getPlayerInfoByID(int64_t playerID) const;
  void updateList();

  // `message` is a text or an emoticon's id, as msgType (FriendMsgType) says.
  void chatToFriends(const Value& message, int msgType);
  void chatToService(const Value& message, int msgType);

  static Ref<Label> createChatMsgTimeLabelContent(int64_t time);

  // Another member has said something. The code that shows the panel to the player resets it.
  bool hasNews = false;

 protected:
  explicit GroupChatWnd(float aroundBubble);

 private:
  void send(const Value& message, int msgType);
  void clearInput();
  void updateSendButton();  // the button is lit while there is a text
  void onFriendChatMessage(const Value& push);
  void onServiceChatMessage(const Value& push);
  bool isForThisRoom(const Value& payload) const;
  void raiseRedMark();
  void addMsgItem(const Value& sender, const Value& payload, bool isOwn);
  Ref<Node> createChatMsgContent(const Value& sender, const Value& payload, bool isOwn) const;

  const float aroundBubble_;  // how much higher than its bubble a message is
  Value params_;
  bool isService_ = false;
  std::map<int64_t, Value> memberInfos_;
  std::vector<Ref<Node>> msgItems_;
  Ref<ListView> list_;
  Ref<EmoticonPager> emoticons_;
};

// The same with more room between the messages.
class GroupChatNewWnd : public GroupChatWnd {
 public:
  GroupChatNewWnd() : GroupChatWnd(70) {}
};

// A window that shows a mark while its panel is out of view.
class ChatRedMark {
 public:
  virtual ~ChatRedMark() = default;
  virtual void updateRedMark(bool show) = 0;
};

}  // namespace vyn
