#include "game/coop/adventure/defense/adventure_defense.h"

#include "base/data/lists.h"
#include "base/names/window_names.h"
#include "base/requests/push.h"
#include "game/battle/rules/battle_const.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/coop/adventure/illusion/adventure_illusion.h"
#include "game/coop/rooms/room_windows.h"
#include "game/home/main_scene.h"
#include "game/home/restore.h"
#include "game/social/chat/chat_links.h"
#include "game/ui/window.h"
#include "names/AdventureDefenseBusyType.h"
#include "names/AdventureEventType.h"
#include "names/AdventureFunctionType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/FriendMsgType.h"
#include "names/RoomType.h"
#include "names/mid.h"

namespace vyn {

MODEL(AdventureDefense)

namespace {

Value forDefense(Value params = {}) { return params.set("table_id", AdventureEventType::DEFENSE); }

template <class Deed>
void withChat(Deed deed) {
  withWindow<RoomChatWindow>("adventure_defense",
                             [&](RoomChatWindow& window) { deed(*window.chatWnd); });
}

void announceJoin(int code, const Value& reply) {
  if (code == error::OK) {
    withChat([](GroupChatWnd& chat) {
      chat.chatToFriends(tr("ADVENTURE_DEFENSE_ENTER_ROOM", selfPlayer().playerName),
                         FriendMsgType::COMMON);
    });
  } else if (reply["error_code"].toInt() != alreadyInAdventure) {
    toast(tr("ILLUSION_TEAM_TIPS_10"));
  } else if (const std::string& why = tables::message->getContent(alreadyInAdventure);
             !why.empty()) {
    toast(why);
  }
}

const OnPush defenseNotices{Push::RoomNotice, RoomType::ADVENTURE, [](const Value& push) {
                              model<AdventureDefense>().handleDefenseResponse(push);
                            }};

const OnPush defenseAtLogin{Push::LoginPart, mid::GET_ADVENTURE_LIST, [](const Value& reply) {
                              if (reply.has("defense_room"))
                                model<AdventureDefense>().catchUp(reply["defense_room"]);
                            }};

// Early, so that a window which the player has asked for opens over it.
const Registered<WhenHome> backAtTheGate{
    {WhenHome::Greeting, [] { model<AdventureDefense>().showRoomToGuest(); }}};

const Registered<InvitationHandler> invitedToDefense{
    {.type = ChatTextType::ADVENTURE_DEFENSE,
     .checkCanJoinRoom =
         [](int64_t room) { return model<AdventureDefense>().checkCanJoinRoom(room); },
     .joinRoom =
         [](const Value& params, Done done) {
           model<AdventureDefense>().joinDefenseRoom(params["room_id"].integer(), done);
         }}};

}  // namespace

AdventureDefense::AdventureDefense()
    : TeamRoom({.invitationType = ChatTextType::ADVENTURE_DEFENSE,
                .selectType = FriendMsgSelectType::ADVENTURE_DEFENSE,
                .inviteMid = mid::ADVENTURE_ILLUSION_INVITE_FRIEND,
                .kickMid = mid::ADVENTURE_ILLUSION_KICK_MEMBER,
                .exitMid = mid::ADVENTURE_ILLUSION_EXIT_ROOM,
                .request = forDefense()}) {}

// -- The current state

bool AdventureDefense::checkisBattle(int64_t playerID) const {
  return std::ranges::any_of(monsters_, [playerID](const Monster& one) {
    return one.holderID == playerID && one.busyType == AdventureDefenseBusyType::BATTLE;
  });
}

bool AdventureDefense::checkDefenseisFinish() const {
  return std::ranges::none_of(monsters_, [](const Monster& one) { return one.defeatedBy.empty(); });
}

Value AdventureDefense::invitationFields() const {
  return {{"room_lev", getPlayerInfoByID(selfPlayer().playerID)["lev"]}};
}

void AdventureDefense::updateDefenseTeamInfo(const Value& record) {
  roomInfo = record["room_info"];
  for (int pos = 1; Monster & one : monsters_) {
    one = {.challengeTimes = record["challenge_times"][pos - 1].toInt()};
    applyPosStatus(pos, record["pos_statuses"][pos - 1]);
    ++pos;
  }
  applyMonsterStatuses(record["monster_statuses"]);
}

void AdventureDefense::clearDefenseTeamInfo() {
  updateDefenseTeamInfo({});
  resetInvited();
}

void AdventureDefense::applyPosStatus(int pos, const Value& status) {
  if (pos < 1 || pos > positions || status.isNothing()) return;
  Monster& one = monsters_[static_cast<size_t>(pos - 1)];
  one.busyType = status["busy_type"].toInt();
  one.holderID = status["player_id"].integer();
}

void AdventureDefense::applyMonsterStatuses(const Value& names) {
  if (names.isNothing()) return;
  for (size_t index = 0; Monster & one : monsters_) one.defeatedBy = names[index++].text();
}

// -- Requests

void AdventureDefense::joinDefenseRoom(int64_t roomID, Done done) {
  resetInvited();
  askToJoin(mid::ADVENTURE_ILLUSION_JOIN_ROOM, forDefense({{"room_id", roomID}}),
            [this](const Value& reply) { updateDefenseTeamInfo(reply); },
            {*this, [done](int code, const Value& reply) {
               done(code, reply);  // opens the window whose chat is to greet the others
               announceJoin(code, reply);
             }});
}

void AdventureDefense::onExited(const Value&) {
  resetInvited();
  model<AdventureIllusion>().resetInvited();
}

Done AdventureDefense::closingLostRoom(Done done) {
  return {*this, [this, done, room = getRoomID()](int code, const Value& reply) {
            if (reply["error_code"].toInt() == roomIsGone && room == getRoomID()) endRoom();
            done(code, reply);
          }};
}

void AdventureDefense::prepareRoomFight(int pos, Done done) {
  ask(mid::ADVENTURE_DEFENSE_PREPARE_ROOM_FIGHT, forDefense({{"monster_pos", pos}}))
      .then(closingLostRoom(done));
}

void AdventureDefense::quitRoomFight(int pos, Done done) {
  ask(mid::ADVENTURE_DEFENSE_QUIT_ROOM_FIGHT, forDefense({{"monster_pos", pos}}))
      .onOk([this, pos](const Value&) {
        // Just after the login, pushes don't arrive yet.
        if (monster(pos).holderID != selfPlayer().playerID) return;
        applyPosStatus(pos, Value::record());
        changed();
      })
      .then(done);
}

void AdventureDefense::fightRoomResult(Value params, Done done) {
  ask(mid::ADVENTURE_DEFENSE_FIGHT_ROOM_RESULT, forDefense(std::move(params)))
      .accept(battleConst::errorIdFightExist)
      .then(closingLostRoom(done));
}

void AdventureDefense::releaseHeldMonster() {
  for (int pos = 1; pos <= positions; ++pos) {
    if (monster(pos).holderID == selfPlayer().playerID) quitRoomFight(pos);
  }
}

// -- Coming back

void AdventureDefense::catchUp(const Value& record) {
  const Value& room = record["room_info"];
  if (hasRoom() && room["room_id"].integer() != getRoomID()) {
    if (checkDefenseisFinish()) return;  // the good news is still to be read
    endRoom();
  }
  // A master's room is entered from the board.
  if (!hasRoom() && (room.empty() || room["owner"].integer() == selfPlayer().playerID)) return;
  const std::vector<int64_t> before = memberIDs();
  updateDefenseTeamInfo(record);
  changed();
  announceMemberChanges(before);
}

void AdventureDefense::showRoomToGuest() const {
  if (hasRoom() && !isSelfMaster() && !battleReturn().isArenaBattle)
    openWindow("adventure_defense");
}

// -- Pushes

void AdventureDefense::handleDefenseResponse(const Value& push) {
  if (!hasRoom() || push["room_id"].integer() != getRoomID()) return;
  switch (push["function_type"].toInt()) {
    case AdventureFunctionType::ROOM_CHANGE:
      return handleRoomChange(push);
    case AdventureFunctionType::PREPARE_ROOM_FIGHT:
    case AdventureFunctionType::QUIT_ROOM_FIGHT:
    case AdventureFunctionType::ROOM_FIGHT:
      updateDefensePosInfo(push);
  }
}

void AdventureDefense::updateDefensePosInfo(const Value& push) {
  applyPosStatus(push["monster_pos"].toInt(), push["pos_status"]);
  applyMonsterStatuses(push["monster_status"]);
  changed();
}

void AdventureDefense::handleRoomChange(const Value& push) {
  const Value& room = push["room_info"];
  if (room.empty()) {
    if (push["self_info"]["room_id"].integer() == 0) endRoom();
    return;
  }
  if (room["room_id"].integer() != getRoomID()) return;
  const std::vector<int64_t> before = memberIDs();
  roomInfo = room;
  if (!isInTable(memberIDs(), selfPlayer().playerID)) {
    toast(tr("ILLUSION_TEAM_TIPS_18"));
    return dissolve();
  }
  updateDefensePosInfo(push);
  announceMemberChanges(before);
}

void AdventureDefense::endRoom() {
  if (WindowManager::get().isWindowOpen("adventure_defense")) toast(tr("ADVENTURE_END"));
  dissolve();
}

void AdventureDefense::dissolve() {
  clearDefenseTeamInfo();
  closeDefenseWindow();
}

void AdventureDefense::announceMemberChanges(const std::vector<int64_t>& before) {
  const auto tellChat = [](int64_t id, const Value& member) {
    withChat([&](GroupChatWnd& chat) { chat.changeMember(id, member); });
  };
  const std::vector<int64_t> now = memberIDs();
  for (int64_t id : now) {
    if (!isInTable(before, id)) tellChat(id, getPlayerInfoByID(id));
  }
  for (int64_t id : before) {
    if (isInTable(now, id)) continue;
    if (isSelfMaster()) forgetInvited(id);
    tellChat(id, {});
  }
}

void AdventureDefense::closeDefenseWindow() {
  closeWindows({"adventure_defense", std::string(WindowName::SelectTeamWnd),
                "adventure_defense_player_info", "adventure_defense_monster_detail"});
}

}  // namespace vyn
