#include "game/coop/rooms/team_room.h"

#include "base/node_limits.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/toast.h"
#include "game/coop/rooms/room_rules.h"
#include "game/social/chat/group_chat.h"
#include "game/social/chat/message_manager.h"
#include "game/state/player/self_player.h"

namespace vyn {

bool TeamRoom::isSelfMaster() const { return checkIsMaster(selfPlayer().playerID); }

std::vector<int64_t> TeamRoom::memberIDs() const {
  constexpr size_t largestRoom = 6;
  std::vector<int64_t> ids;
  for (const Value& member : firstOf(roomInfo["members"].items(), largestRoom)) {
    const int64_t id = member.integer();
    if (id != 0) ids.insert(checkIsMaster(id) ? ids.begin() : ids.end(), id);
  }
  return ids;
}

Value TeamRoom::getPlayerInfo(int place) const {
  return getPlayerInfoByID(roomInfo["members"][place - 1].integer());
}

Value TeamRoom::getPlayerInfoByID(int64_t playerID) const {
  for (const Value& member : roomInfo["member_infos"]) {
    if (playerID != 0 && member["player_id"].integer() == playerID) return member;
  }
  return {};
}

void TeamRoom::inviteFriend(int64_t playerID, Done done) {
  ask(kind_.inviteMid, Value(kind_.request).set(kind_.playerField, playerID))
      .onOk([this, playerID](const Value&) { addInvitedList(playerID); })
      .then(done);
}

void TeamRoom::postInvitation(int channel) const {
  MessageManager& chat = model<MessageManager>();
  if (channel == chat.GUILD_CHANNEL && !chat.hasLeague()) return toast(tr("GUILD_CHAT_ALERT"));
  if (!chat.isCooledDown(channel)) return;
  Value invitation = invitationFields();
  invitation.set("room_id", getRoomID()).set("type", kind_.invitationType);
  chat.say(channel, toJson(invitation), kind_.invitationType);
  toast(tr("ROOM_INVITATION_POSTED"));
}

bool TeamRoom::checkCanJoinRoom(int64_t roomID) {
  constexpr int64_t pause = 30;
  const int64_t now = serverTime().getServerTime();
  const auto [tried, isFirst] = everRoomIDs_.try_emplace(roomID, now);
  if (!isFirst && now - tried->second <= pause) return false;
  tried->second = now;
  return true;
}

void TeamRoom::askToJoin(int mid, const Value& params, std::function<void(const Value&)> joined,
                         Done done) {
  const int64_t roomID = params["room_id"].integer();
  ask(mid, params)
      .grant(kind_.awardsIn, Show::Nobody)
      .onOk(std::move(joined))
      .then({*this, [this, roomID, done](int code, const Value& reply) {
               if ((code == error::OK) == kind_.canRejoinAfterSuccess) everRoomIDs_.erase(roomID);
               done(code, reply);
             }});
}

void TeamRoom::kickMember(int64_t playerID, Done done) {
  ask(kind_.kickMid, Value(kind_.request).set(kind_.playerField, playerID))
      .grant(kind_.awardsIn, Show::Nobody)
      .onOk([this](const Value& reply) { onKicked(reply); })
      .then(done);
}

void TeamRoom::exitRoom(Done done) {
  ask(kind_.exitMid, kind_.request)
      .grant(kind_.awardsIn, Show::Nobody)
      .onOk([this](const Value& reply) { onExited(reply); })
      .then(done);
}

Ref<GroupChatWnd> TeamRoom::getChatWindow(const std::string& windowName) const {
  const Ref<GroupChatWnd> chat =
      kind_.hasWideChatSpacing ? Ref<GroupChatWnd>(make<GroupChatNewWnd>()) : make<GroupChatWnd>();
  chat->setParams({{"select_type", kind_.selectType},
                   {"room_id", chatNamesRoom(kind_.invitationType) ? getRoomID() : 0},
                   {"member_infos", roomInfo["member_infos"]},
                   {"add_wnd_name", windowName}});
  return chat;
}

}  // namespace vyn
