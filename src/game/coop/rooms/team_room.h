#pragma once

#include <climits>
#include <map>
#include <set>

#include "base/models/model.h"

namespace vyn {

class GroupChatWnd;

// The base of the models whose players meet in a room: who is in it, who was invited, its chat, and
// how often an invitation may be followed. A feature adds its pushes and what is played there.
//
//   class Occult : public TeamRoom {
//    public:
//     Occult() : TeamRoom({.invitationType = ChatTextType::OCCULT, ...}) {}
//     void joinRoom(const Value& params, Done done) {
//       askToJoin(mid::JOIN_ROOM, params, [this](const Value& reply) { ... }, done);
//     }
//   };
//
// Its windows derive from those of room_windows.h, and the chat reaches it through
// InvitationHandler.
class TeamRoom : public BaseModel {
 public:
  // {room_id, owner, members, member_infos}. `members` has the ids by place; 0 is an empty one.
  Value roomInfo;

  virtual int64_t getRoomID() const { return roomInfo["room_id"].integer(); }
  int64_t getMasterID() const { return roomInfo["owner"].integer(); }
  bool checkIsMaster(int64_t playerID) const { return playerID != 0 && playerID == getMasterID(); }
  bool isSelfMaster() const;
  // The master first, then the others as they stand.
  std::vector<int64_t> memberIDs() const;
  // A member's record; nothing for an empty place or a stranger. Places count from 1.
  Value getPlayerInfo(int place) const;
  Value getPlayerInfoByID(int64_t playerID) const;

  // -- Inviting

  void inviteFriend(int64_t playerID, Done done = {});  // who counts as invited from then on
  void addInvitedList(int64_t playerID) { invitedList_.insert(playerID); }
  bool checkIsInvited(int64_t playerID) const { return invitedList_.contains(playerID); }
  void forgetInvited(int64_t playerID) { invitedList_.erase(playerID); }
  void resetInvited() { invitedList_.clear(); }

  struct Levels {
    int lowest = 0, highest = INT_MAX;
  };
  // The levels of the friends who are offered.
  virtual Levels invitableLevels() const { return {}; }
  // Posts the invitation in the cross-server or the guild's channel, or says why it can't.
  void postInvitation(int channel) const;

  // -- Coming and going

  // A room may be tried again when more than 30 seconds have passed since the last try that was
  // let through.
  bool checkCanJoinRoom(int64_t roomID);
  void kickMember(int64_t playerID, Done done = {});
  void exitRoom(Done done = {});

  // A new, empty panel. The window of that name is notified of messages, if it is a ChatRedMark.
  Ref<GroupChatWnd> getChatWindow(const std::string& windowName) const;

 protected:
  struct Kind {
    int invitationType;  // of ChatTextType
    int selectType;      // of FriendMsgSelectType
    int inviteMid, kickMid, exitMid;
    const char* playerField = "player_id";  // names who is invited or kicked
    Value request = {};                     // what these three requests say besides
    // Rewards in a reply to these or to a join, which a window of the feature's own shows.
    Value (*awardsIn)(const Value& reply) = [](const Value&) { return Value(); };
    bool hasWideChatSpacing = false;  // between the messages
    // A room may be tried again at once after a failed join; with this, after a successful one.
    bool canRejoinAfterSuccess = false;
  };
  explicit TeamRoom(Kind kind) : kind_(std::move(kind)) {}

  // `params` have the room_id.
  void askToJoin(int mid, const Value& params, std::function<void(const Value& reply)> joined,
                 Done done);
  // The fields of an invitation besides room_id and type.
  virtual Value invitationFields() const = 0;
  // Called after the requests have succeeded, before their `done`.
  virtual void onExited(const Value& /*reply*/) { resetInvited(); }
  virtual void onKicked(const Value& /*reply*/) {}

 private:
  const Kind kind_;
  std::set<int64_t> invitedList_;
  std::map<int64_t, int64_t> everRoomIDs_;  // when each was last tried
};

}  // namespace vyn
