#include "game/coop/ragnarok/ragnarok.h"

#include "base/names/window_names.h"
#include "base/requests/push.h"
#include "base/tables/hero.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/event_model.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/coop/ragnarok/ragnarok_tables.h"
#include "game/coop/rooms/room_windows.h"
#include "game/home/main_scene.h"
#include "game/social/chat/chat_links.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/RagnarokFunctionType.h"
#include "names/RagnarokType.h"
#include "names/RoomType.h"

// The room of three, and what the server sends about it.
namespace vyn {

MODEL(Ragnarok)

namespace {

const OnPush ragnarokNotices{Push::RoomNotice, RoomType::RAGNAROK,
                             [](const Value& push) { model<Ragnarok>().notice(push); }};

const Registered<WhenHome> backAtTheFjord{
    {WhenHome::News, [] { model<Ragnarok>().showTeamFight(); }}};

const Registered<InvitationHandler> invitedToRagnarok{
    {.type = ChatTextType::RAGNAROK,
     .checkCanJoinRoom = [](int64_t room) { return model<Ragnarok>().checkCanJoinRoom(room); },
     .joinRoom =
         [](const Value& params, Done done) {
           model<Ragnarok>().enterRoom(params["room_id"].integer(),
                                       params["is_public"].toInt() != 0, done);
         },
     .getInfo = [](Done done) { model<Ragnarok>().getInfo(done); },
     .isFuncOpen = [] { return model<Ragnarok>().isFuncOpen(); },
     .checkTicket = [] { return Ragnarok::checkTicket(); },
     .checkEnergy = [] { return model<Ragnarok>().checkEnergy(); }}};

}  // namespace

Ragnarok::Ragnarok()
    : TeamRoom({.invitationType = ChatTextType::RAGNAROK,
                .selectType = FriendMsgSelectType::RAGNAROK,
                .inviteMid = mid::RAGNAROK_INVITE_FRIEND,
                .kickMid = mid::RAGNAROK_KICK_MEMBER,
                .exitMid = mid::RAGNAROK_EXIT_ROOM,
                .hasWideChatSpacing = true}) {}

// -- Coming in

void Ragnarok::createHouse(const Value& params, Done done) {
  clear();
  ask(mid::RAGNAROK_CREATE_ROOM, params)
      .onOk([this](const Value& reply) { applyRoom(reply); })
      .then(done);
}

void Ragnarok::quicklyEnterRoom(Done done) {
  clear();
  ask(mid::RAGNAROK_QUICK_JOIN_ROOM)
      .onOk([this](const Value& reply) { applyRoom(reply); })
      .then(done);
}

void Ragnarok::enterRoom(int64_t roomID, bool isPublic, Done done) {
  if (!isFuncOpen_) getInfo();
  if (!isFuncOpen()) return toast(tr("RAGNAROK_BOSS_TEAM_35"));
  clear();
  askToJoin(
      mid::RAGNAROK_JOIN_ROOM, {{"room_id", roomID}, {"is_public", isPublic ? 1 : 0}},
      [this](const Value& reply) { applyRoom(reply); }, done);
}

void Ragnarok::setRoomType(bool isPublic, Done done) {
  ask(mid::RAGNAROK_SET_ROOM_PUBLIC, {{"public", isPublic ? 1 : 0}})
      .onOk([this](const Value& reply) {
        roomInfo.set("is_public", reply["is_public"]);
        changed();
      })
      .then(done);
}

// The master may have begun just then.
void Ragnarok::onExited(const Value&) {
  const int64_t left = getRoomID();
  if (WindowManager::get().isWindowOpen("ragnarok_battle")) closeFightWindows();
  clear();
  leftRoomID_ = left;
}

// -- The current state

void Ragnarok::onRegister() {
  activityList().onChange(*this, [this] { changed(); });
}

BaseModel::Standing Ragnarok::standing() const {
  return EventModel::standingOf(Activities::Ragnarok);
}

// A mate counts as ready unless the server says otherwise.
bool Ragnarok::isReady(int64_t playerID) const {
  const int unlessTold = playerID == selfPlayer().playerID ? 0 : 1;
  return getPlayerInfoByID(playerID)["is_ready"].toInt(unlessTold) != 0;
}

Value Ragnarok::getPlayerInfoByPos(int position) const {
  return getPlayerInfoByID(fight_.players[position - 1].integer());
}

TeamRoom::Levels Ragnarok::invitableLevels() const {
  return {.lowest = tables::activities->levelReq(Activities::Ragnarok)};
}

Value Ragnarok::invitationFields() const {
  const int boss = tables::ragnarokBoss->monsterId(RagnarokType::TEAM, 1).value_or(0);
  return {{"boss_name", tables::hero->name(boss)},
          {"room_lev", getPlayerInfoByID(getMasterID())["lev"]}};
}

// -- Pushes

// The prize is the player's as soon as the server has given it.
void Ragnarok::applyPrize(const Value& push) {
  const Value& own = push[std::to_string(selfPlayer().playerID)];
  if (!fight_.hasEnded && push["is_pass"].toInt() == 1) {
    selfPlayer().handleRewardsWithoutShow(own["awards"]);
    selfPlayer().getBackpack().removeItem(ragnarok::ticket(), 1);
  }
  applyOutcome(push, own);
}

void Ragnarok::notice(const Value& push) {
  switch (push["function_type"].toInt()) {
    case RagnarokFunctionType::ROOM_CHANGE:
      onRoomChange(push);
      break;
    case RagnarokFunctionType::ENTER_TEAM_FIGHT:
      onTeamFight(push);
      break;
    case RagnarokFunctionType::START_TEAM_FIGHT:
      setFighting(push);
      break;
    case RagnarokFunctionType::TEAM_FIGHT_RESULT:
      setFighting(push);
      applyGiants(push["monster_infos"], push["hero_infos"]);
      fight_.isFinished = push["is_finish"].toInt() == 1;
      fight_.isWon = push["is_pass"].toInt() == 1;
      break;
    case RagnarokFunctionType::FINISH_TEAM_FIGHT:
      applyPrize(push);
      // A player who came back before this push hasn't seen the outcome yet.
      if (getType() == 0 || WindowManager::get().isWindowOpen("ragnarok_battle")) showOutcome();
      break;
    default:
      return;
  }
  changed();
}

void Ragnarok::closeFightWindows() {
  closeWindows({std::string(WindowName::SelectTeamWnd), "ragnarok_battle_detail", "ragnarok_battle",
                "new_text_rule"});
}

void Ragnarok::onRoomChange(const Value& push) {
  roomInfo = push["room_info"] ? push["room_info"] : push;
  if (push["self_info"]["room_id"].integer() != 0) return;
  fight_.isFinished = true;
  closeRoomWindow("ragnarok_prepare", "ILLUSION_TEAM_TIPS_18");
  if (!WindowManager::get().isWindowOpen("ragnarok_battle")) return;
  closeFightWindows();
  if (!fight_.hasEnded) toast(tr("RAGNAROK_BOSS_TEAM_29"));
  clear();
}

}  // namespace vyn
