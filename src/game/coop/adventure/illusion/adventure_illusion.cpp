#include "game/coop/adventure/illusion/adventure_illusion.h"

#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "game/coop/adventure/defense/adventure_defense.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/coop/rooms/team_fight_windows.h"
#include "game/home/main_scene.h"
#include "game/social/chat/chat_links.h"
#include "game/ui/window.h"
#include "names/AdventureEventType.h"
#include "names/AdventureFunctionType.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/RoomType.h"
#include "names/mid.h"

namespace vyn {

MODEL(AdventureIllusion)

namespace {

Value forIllusion(Value params = {}) {
  return params.set("table_id", AdventureEventType::ILLUSION);
}

const OnPush teamNotices{Push::RoomNotice, RoomType::ADV_TEAM, [](const Value& push) {
                           model<AdventureIllusion>().handleResponse(push);
                         }};

const Registered<InvitationHandler> invitedToAdventure{
    {.type = ChatTextType::ADVENTURE_ILLUSION,
     .checkCanJoinRoom =
         [](int64_t room) { return model<AdventureIllusion>().checkCanJoinRoom(room); },
     .joinRoom =
         [](const Value& params, Done done) {
           model<AdventureIllusion>().joinRoom(params["room_id"].integer(), done);
         }}};

const Registered<WhenHome> backInAdventureRoom{
    {WhenHome::News, [] { model<AdventureIllusion>().showRoom(); }}};

}  // namespace

AdventureIllusion::AdventureIllusion()
    : TeamFightRoom({.invitationType = ChatTextType::ADVENTURE_ILLUSION,
                     .selectType = FriendMsgSelectType::ADVENTURE_ILLUSION,
                     .inviteMid = mid::ADVENTURE_ILLUSION_INVITE_FRIEND,
                     .kickMid = mid::ADVENTURE_ILLUSION_KICK_MEMBER,
                     .exitMid = mid::ADVENTURE_ILLUSION_EXIT_ROOM,
                     .request = forIllusion()}) {}

void AdventureIllusion::clear() {
  resetInvited();
  damageResult_ = 0;
  phase_ = Phase::Outside;
}

void AdventureIllusion::enter(const Value& reply) {
  updateTeamInfo(reply);
  if (reply.has("room_info")) phase_ = Phase::Gathering;
}

void AdventureIllusion::onExited(const Value& reply) {
  TeamRoom::onExited(reply);
  model<AdventureDefense>().resetInvited();
  phase_ = Phase::Outside;
  closeWindow("adventure_illusion_show_team");  // the master may have begun just then
}

void AdventureIllusion::createTeamRoom(Done done) {
  clear();
  ask(mid::ADVENTURE_ILLUSION_CREATE_TEAM_ROOM, forIllusion())
      .onOk([this](const Value& reply) { enter(reply); })
      .then(done);
}

void AdventureIllusion::joinRoom(int64_t roomID, Done done) {
  clear();
  askToJoin(
      mid::ADVENTURE_ILLUSION_JOIN_ROOM, forIllusion({{"room_id", roomID}}),
      [this](const Value& reply) { enter(reply); }, done);
}

// The state of this room can't be requested, so after a missed push only a refusal shows that it is
// gone.
Done AdventureIllusion::closingLostRoom(Done done) {
  return {*this, [this, done](int code, const Value& reply) {
            const bool awaitsReplay = phase_ == Phase::Outside && !isSelfMaster();
            if (reply["error_code"].toInt() == roomIsGone && !awaitsReplay) closeRoom();
            done(code, reply);
          }};
}

void AdventureIllusion::startChallenge(Done done) {
  ask(mid::ADVENTURE_ILLUSION_ENTER_TEAM_FIGHT, forIllusion()).then(closingLostRoom(done));
}

void AdventureIllusion::pickTeamFight(Value pick, Done done) {
  ask(mid::ADVENTURE_ILLUSION_PICK_TEAM_FIGHT, forIllusion(pick)).then(closingLostRoom(done));
}

void AdventureIllusion::prepareTeamFight(Done done) {
  // The push may come before the reply, so the new state is known beforehand.
  const int64_t self = selfPlayer().playerID;
  const int state = isPrepared(self) ? 0 : 1;
  ask(mid::ADVENTURE_ILLUSION_PREPARE_TEAM_FIGHT, forIllusion())
      .onOk([this, self, state](const Value&) {
        applySetup(self, Value(setupOf(self)).set("is_prepare", state));
      })
      .then(closingLostRoom(done));
}

void AdventureIllusion::teamFight(Done done) {
  ask(mid::ADVENTURE_ILLUSION_TEAM_FIGHT, forIllusion())
      .onOk([this](const Value& reply) {
        update(damageResult_, reply["total_damage"]);
        phase_ = Phase::Outside;
      })
      .then(closingLostRoom(done));
}

void AdventureIllusion::getReport(const Value& reportID, Done done) {
  ask(mid::ILLUSION_GET_REPORT, {{"report_id", reportID}}).then(done);
}

TeamRoom::Levels AdventureIllusion::invitableLevels() const {
  constexpr int lowest = 65;
  const int level = getIllusionRoomLev(), span = tables::misc->paradiseTeamLimit;
  return {std::max(lowest, level - span), level + span};
}

Value AdventureIllusion::invitationFields() const {
  return {{"boss_name", tables::illusionCampaign->name(tables::misc->adventureIllusionBoss)},
          {"room_lev", getPlayerInfoByID(selfPlayer().playerID)["lev"]}};
}

void AdventureIllusion::handleResponse(const Value& push) {
  switch (push["function_type"].toInt()) {
    case AdventureFunctionType::ROOM_CHANGE:
      return onRoomChange(push);
    case AdventureFunctionType::ENTER_TEAM_FIGHT:
      if (phase_ == Phase::Outside) return;  // just left, or from before a restart
      phase_ = Phase::Picking;
      teamFightInfos = push["self_infos"];
      closeWindow("adventure_illusion_prepare");
      return showRoom();
    case AdventureFunctionType::TEAM_FIGHT_SELECT:
    case AdventureFunctionType::PREPARE_TEAM_FIGHT:
      return applySetup(push["player_id"], push["self_info"]);
    case AdventureFunctionType::TEAM_FIGHT:
      setDamageResult(push["total_damage"]);
      phase_ = Phase::Outside;
      if (isSelfMaster()) return;
      withWindow<TeamFightWindow>("adventure_illusion_show_team", [&](TeamFightWindow& team) {
        team.teamFight(push["report_key"]);
      });
  }
}

void AdventureIllusion::showRoom() const {
  if (phase_ == Phase::Outside || !mayShowRoom()) return;
  if (phase_ == Phase::Picking) {
    openWindow("adventure_illusion_show_team");
  } else {
    openWindow("adventure_illusion_prepare", forIllusion());
  }
}

void AdventureIllusion::onRoomChange(const Value& push) {
  if (push["self_info"]["room_id"].integer() == 0) return closeRoom();
  updateTeamInfo(push);
  changed();
}

void AdventureIllusion::closeRoom() {
  phase_ = Phase::Outside;
  closeRoomWindow("adventure_illusion_prepare", "ILLUSION_TEAM_TIPS_18");
  closeRoomWindow("adventure_illusion_show_team", "ADVENTURE_ILLUSION_DISSOLVE");
}

}  // namespace vyn
