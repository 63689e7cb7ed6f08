#include "game/coop/illusion/illusion.h"

#include "base/models/on_login.h"
#include "base/tables/function_open.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity_list.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/coop/rooms/team_fight_windows.h"
#include "game/home/main_scene.h"
#include "game/social/chat/chat_links.h"
#include "game/social/friends/social_system.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/ChatTextType.h"
#include "names/CheckMiddleRed.h"
#include "names/FriendMsgSelectType.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Illusion)

namespace {

constexpr const char *gatherWindow = "illusion_prepare", *teamWindow = "illusion_show_team";

// How the room's record names the members of its three places.
struct PlaceFields {
  std::string id, prefix;
};
const PlaceFields placeFields[] = {
    {"master_id", "master"}, {"mate_1", "mate_1"}, {"mate_2", "mate_2"}};

void playTeamReport(const Value& reply) {
  withWindow<TeamFightWindow>(teamWindow,
                              [&](TeamFightWindow& team) { team.playReport(reply["report"]); });
  model<Illusion>().loadIllusionInfos();  // it has taken a try, wherever the player goes then
}

const Registered<InvitationHandler> invitedToIllusion{
    {.type = ChatTextType::ILLUSION,
     .checkCanJoinRoom = [](int64_t room) { return model<Illusion>().checkCanJoinRoom(room); },
     .joinRoom =
         [](const Value& params, Done done) {
           model<Illusion>().enterRoom(params["room_id"].integer(), done);
         }}};

// The home screen marks that tries are left.
const OnLogin illusionAtLogin{[](const Value&) { model<Illusion>().loadRedMark(); }};

const Registered<WhenHome> backInIllusionRoom{
    {WhenHome::News, [] { model<Illusion>().showRoom(); }}};

}  // namespace

Illusion::Illusion()
    : TeamFightRoom({.invitationType = ChatTextType::ILLUSION,
                     .selectType = FriendMsgSelectType::ILLUSION,
                     .inviteMid = mid::ILLUSION_INVITE_FRIEND,
                     .kickMid = mid::ILLUSION_REMOVE_PLAYER,
                     .exitMid = mid::ILLUSION_EXIT_ROOM,
                     .playerField = "p_id"}),
      initTimes(static_cast<int>(tables::misc->illusionInitTime)) {}

void Illusion::onRegister() {
  registerEvent(event::ILLUSION_NOTICE,
                [this](const Event& event) { notice(event.params()["message"]); });
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) {
    catchUp();
    loadRedMark();  // what was asked for at the login or in the morning may have been lost
  });
  registerEvent(event::NEW_DAY, [this](const Event&) { loadRedMark(); });
  registerEvent(event::NEW_FUNC_OPEN, [this](const Event& event) {
    if (event["params"].toInt() == FunctionID::ID_ILLUSION) loadIllusionInfos();
  });
}

// -- The boss

void Illusion::loadIllusionInfos(Done done) {
  ask(mid::ILLUSION_LOAD_INFO)
      .onOk([this](const Value& reply) {
        const Value& boss = reply["paradise_info"];
        id = boss["paradise_id"].toInt();
        isOpen = boss["count"].number() < 1;
        if (!isOpen) id = tables::illusionCampaign->nextBoss(id);
        changeTime = boss["change_time"].integer();
        applyTries(reply);
        update(damage, reply["hurt"]);
        update(rank, reply["rank"]);
        update(rankList, reply["rank_list"]);
        hasRoom = reply["room_id"].integer() != 0;
        dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::ILLUSION}});
      })
      .thenOrQuietly(done);
}

void Illusion::loadRedMark() {
  if (isFuncOpen(FunctionID::ID_ILLUSION)) loadIllusionInfos();
}

void Illusion::buyTimes(Done done) {
  ask(mid::ILLUSION_BUY_TIMES).onOk([this](const Value& reply) { applyTries(reply); }).then(done);
}

void Illusion::applyTries(const Value& reply) {
  update(times, reply["challenge_times"]);
  update(buyPre, reply["buy_times"]);
}

// -- The room's requests

void Illusion::createHouse(const Value& params, Done done) {
  askForRoom(mid::ILLUSION_CREATE_ROOM, params, done);
}

void Illusion::getRoomInfo(Done done) { askForRoom(mid::ILLUSION_GET_ROOM_INFO, {}, done); }

void Illusion::askForRoom(int mid, const Value& params, Done done) {
  clear();
  ask(mid, params).onOk([this](const Value& reply) { applyRoom(reply); }).then(done);
}

void Illusion::enterRoom(int64_t roomID, Done done) {
  clear();
  askToJoin(
      mid::ILLUSION_ENTER_ROOM, {{"room_id", roomID}},
      [this](const Value& reply) { applyRoom(reply); }, done);
}

void Illusion::applyRoom(const Value& record) {
  updateTeamInfo(record);
  isInRoom_ = getRoomID() != 0 && record["is_report"].toInt() != 1;
}

void Illusion::prepareRoom(Done done) { ask(mid::ILLUSION_PREPARE_ROOM).then(done); }

void Illusion::setPartner(const Value& params, Done done) {
  ask(mid::ILLUSION_SET_PARTNER, params).then(done);
}

void Illusion::prepareFight(Done done) { ask(mid::ILLUSION_PREPARE_FIGHT).then(done); }

void Illusion::cancelPrepareFight(Done done) { ask(mid::ILLUSION_CANCEL_PREPARE).then(done); }

void Illusion::startTeamFight(Done done) {
  ask(mid::ILLUSION_START_TEAM_FIGHT)
      .onOk([this](const Value& reply) {
        update(damageResult_, reply["damage_result"]);  // should the push get lost
        isInRoom_ = false;
        playTeamReport(reply);
      })
      .then(done);
}

void Illusion::getReport(const Value& reportID, Done done) {
  ask(mid::ILLUSION_GET_REPORT, {{"report_id", reportID}}).then(done);
}

void Illusion::chatToFriend(const Value& data, Done done) {
  const std::string message = toJson({{"message", data["text"]},
                                      {"msgType", data["msgType"]},
                                      {"selectType", FriendMsgSelectType::ILLUSION}});
  int index = 0;
  for (int64_t member : memberIDs()) {
    if (member == selfPlayer().playerID) continue;
    model<SocialSystem>().chatToFriend({{"player_id", member}, {"msg", message}},
                                       {*this, [done, index = ++index](int code, const Value&) {
                                          done(code, {{"index", index}});
                                        }});
  }
}

void Illusion::onExited(const Value& reply) {
  TeamRoom::onExited(reply);
  leftRoomID_ = getRoomID();
  isInRoom_ = false;
  closeWindow(teamWindow);  // the master may have begun just then
}

// -- Its pushes

void Illusion::notice(const Value& record) {
  if (!record.isRecord() || record.empty()) return;
  const int64_t roomID = record["room_id"].integer();
  if (roomID == 0) return closeRoomWindows();
  if (roomID == leftRoomID_) return;
  applyRoom(record);
  if (record["is_report"].toInt() == 1) {
    setDamageResult(record["damage_result"]);
    // A frame later: a request made during a push fails silently, and the team waits for this.
    scheduler().once(0, *this, [this, report = record["report_id"]] {
      getReport(report, doneIfOk(*this, playTeamReport));
    });
  }
  if (record["status"].toInt() == SELECT_HERO) showRoom();
}

void Illusion::showRoom() {
  if (!isInRoom_ || !mayShowRoom()) return;
  const bool isGathering = teamInfo_["status"].toInt() == PREPARE;
  const char* window = isGathering ? gatherWindow : teamWindow;
  if (WindowManager::get().isWindowOpen(window)) return;
  openWindow(window);
  if (!isGathering) closeWindow(gatherWindow);
}

void Illusion::closeRoomWindows() {
  isInRoom_ = false;
  for (const char* name : {gatherWindow, teamWindow})
    closeRoomWindow(name, "ILLUSION_TEAM_TIPS_18");
}

// Pushes may have been missed.
void Illusion::catchUp() {
  if (!isInRoom_) return;
  ask(mid::ILLUSION_GET_ROOM_INFO).quiet().onOk([this](const Value& reply) { notice(reply); });
}

// -- The current state

void Illusion::clear() {
  applyRoom(Value::record());
  resetInvited();
  setDamageResult({});
  leftRoomID_ = 0;
}

void Illusion::updateTeamInfo(const Value& record) {
  teamInfo_ = record;
  roomInfo = {{"room_id", record["room_id"]}, {"owner", record["master_id"]}};
  teamFightInfos = Value::record();
  for (const auto& [idField, prefix] : placeFields) {
    const Value member = record[idField].integer();
    roomInfo.edit("members").add(member);
    if (member.integer() == 0) continue;
    roomInfo.edit("member_infos").add(Value(record[idField + "_info"]).set("player_id", member));
    applySetup(member, {{"formation", record[prefix + "_partner_detail"]},
                        {"is_prepare", record[prefix + "_status"].toInt()}});
  }
  changed();
}

std::string Illusion::selfPrefix() const {
  if (isSelfMaster()) return "master";
  return teamInfo_["mate_1"].integer() == selfPlayer().playerID ? "mate_1" : "mate_2";
}

int Illusion::getPlayerStatus(int place) const {
  return teamInfo_[format("mate_%d_status", place - 1)].toInt();
}

void Illusion::updateSelfStatus() {
  updateTeamInfo(Value(teamInfo_).set(selfPrefix() + "_status", getSelfStatus() == 0 ? 1 : 0));
}

std::vector<int> Illusion::getSelfHeroID() const {
  std::vector<int> ids = splitToNumber(teamInfo_[selfPrefix() + "_partner"].text(), '|');
  ids.resize(Seat::of(0, isSelfMaster()).heroes);
  return ids;
}

std::vector<int> Illusion::getSelectHeros() const {
  std::vector<int> ids;
  for (const PlaceFields& place : placeFields) {
    std::ranges::copy(splitToNumber(teamInfo_[place.prefix + "_partner"].text(), '|'),
                      std::back_inserter(ids));
  }
  return ids;
}

Value Illusion::getHeroInfoByIndex(int place) const {
  if (place < 2 || place > 6) return Value::record();
  const auto& [idField, prefix] = placeFields[(place - 1) / 2];
  Value hero = teamInfo_[prefix + "_partner_detail"][place == 4 || place == 6 ? 1 : 0];
  if (hero.empty()) return Value::record();
  return hero.set("team_status", teamInfo_[prefix + "_status"])
      .set("player_info", teamInfo_[idField + "_info"]);
}

std::vector<TeamFightRoom::Seat> Illusion::seats() const {
  std::vector<Seat> all = TeamFightRoom::seats();
  for (Seat& seat : all) seat.hasPet = false;
  return all;
}

TeamRoom::Levels Illusion::invitableLevels() const {
  const int level = getPlayerInfo(1)["lev"].toInt(), span = tables::misc->paradiseTeamLimit;
  return {std::max(tables::functionOpen->level(FunctionID::ID_ILLUSION), level - span),
          level + span};
}

Value Illusion::invitationFields() const {
  return {{"boss_name", tables::illusionCampaign->name(teamInfo_["paradise_id"].toInt(id))},
          {"room_lev", getPlayerInfo(1)["lev"]}};
}

// -- Bets

void Illusion::getBetInfo(Done done) {
  const auto takeOver = [this](const Value& reply) {
    const Value& details = reply["details"];
    isBetOpen = details["paradise_info"]["count"].number() >= 1;
    applyBets(details["manas"]);
  };
  model<ActivityList>().loadSingleActivity(Activities::IllusionBet, done.after(*this, takeOver));
}

void Illusion::setIllusionBet(Done done) {
  Value added = Value::list();
  for (size_t slot = 0; slot < betSlots; ++slot) added.add(betPreSetInfo[slot] - betInfo[slot]);
  ask(mid::SET_ILLUSION_BET, {{"manas", added}})
      .onOk([this](const Value& reply) { applyBets(reply["manas"]); })
      .then(done);
}

void Illusion::applyBets(const Value& amounts) {
  update(betInfo, amounts);
  betInfo.resize(betSlots);
  betPreSetInfo = betInfo;
  hasBet |= checkHasBet();
}

bool Illusion::checkHasBet() const {
  return std::ranges::any_of(betInfo, [](int amount) { return amount > 0; });
}

}  // namespace vyn
