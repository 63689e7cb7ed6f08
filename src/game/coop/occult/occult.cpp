#include "game/coop/occult/occult.h"

#include "base/requests/push.h"
#include "base/tables/function_open.h"
#include "base/windows/tied.h"
#include "game/coop/occult/occult_rules.h"
#include "game/coop/occult/occult_tables.h"
#include "game/coop/occult/occult_windows.h"
#include "game/social/chat/chat_links.h"
#include "game/social/chat/chat_message.h"
#include "game/state/player/redmark.h"
#include "game/tasks/missions/task.h"
#include "game/ui/window.h"
#include "names/ChatTextType.h"
#include "names/FriendMsgSelectType.h"
#include "names/FunctionID.h"
#include "names/OccultEventType.h"
#include "names/OccultFunctionType.h"
#include "names/OccultRoomType.h"
#include "names/RoomType.h"
#include "names/TaskType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Occult)

namespace {

Value awardsIn(const Value& record) {
  return (record.has("info") ? record["info"] : record)["award_info"]["awards"];
}

// Any reply may report that the map has ended. Its window shows what that brings.
Ask& earning(Ask&& request) { return request.grant(awardsIn, Show::Nobody); }

const OnPush occultNotices{Push::RoomNotice, RoomType::OCCULT, [](const Value& push) {
                             selfPlayer().handleRewardsWithoutShow(awardsIn(push));
                             model<Occult>().handleResponse(push);
                           }};

const Registered<InvitationHandler> invitedToOccult{
    {.type = ChatTextType::OCCULT,
     .checkCanJoinRoom = [](int64_t room) { return model<Occult>().checkCanJoinRoom(room); },
     .joinRoom = [](const Value& params, Done done) { model<Occult>().joinRoom(params, done); },
     .chapterName = [](int chapter) { return tables::creatsChapterSelect->chapterName(chapter); }}};

bool isOpen(std::string_view window) { return WindowManager::get().isWindowOpen(window); }

// The player may be the one for whom the others have waited in vain.
void tellWhoRefused(const Value& push) {
  const bool isOwn = push["player_id"].integer() == selfPlayer().playerID;
  toast(isOwn ? tr("OCCULT_FIGHT_OFF")
              : tr("OCCULT_REJECT_COOPERATION_TIP", inOneLine(push["player_name"].text())));
}

}  // namespace

Occult::Occult()
    : TeamFightRoom({.invitationType = ChatTextType::OCCULT,
                     .selectType = FriendMsgSelectType::OCCULT,
                     .inviteMid = mid::INVITE_FRIEND,
                     .kickMid = mid::KICK_MEMBER,
                     .exitMid = mid::EXIT_ROOM,
                     .awardsIn = awardsIn,
                     .hasWideChatSpacing = true,
                     .canRejoinAfterSuccess = true}) {}

void Occult::onRegister() {
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) { catchUp(); });
}

// A missed push may have changed the room. Had it set out, leaving it would cost the ticket.
void Occult::catchUp() {
  if (!isOpen("occult_prepare")) return;
  getInfo(doneIfOk(*this, [this] {
    if (isOpen("occult_prepare")) onRoomChange();
  }));
}

// -- Requests

void Occult::askAndApply(int mid, const Value& params, Done done) {
  earning(ask(mid, params)).onOk([this](const Value& reply) { handleResponse(reply); }).then(done);
}

Done Occult::applying(Done done) {
  return done.after(*this, [this](const Value& reply) { handleResponse(reply); });
}

void Occult::getInfo(Done done) { askAndApply(mid::GET_INFO, {}, done); }

void Occult::createRoom(const Value& params, Done done) {
  clear();
  askAndApply(mid::CREATE_ROOM, params, done);
}

void Occult::joinRoom(const Value& params, Done done) {
  clear();
  askToJoin(
      mid::JOIN_ROOM, params, [this](const Value& reply) { handleResponse(reply); }, done);
}

void Occult::clear() {
  resetInvited();
  eventIds.clear();
  dispatchInfo = Value::record();
  hasInvite = false;
}

void Occult::onExited(const Value& reply) {
  handleResponse(reply);
  resetInvited();
}

void Occult::startChallenge(Done done) { earning(ask(mid::START_CHALLENGE)).then(done); }

void Occult::sweep(const Value& params, Done done) {
  earning(ask(mid::OCCULT_SWEEP, params)).then(done);
}

void Occult::getMemberStatInfo(const Value& params, Done done) {
  ask(mid::GET_MEMBER_STAT_INFO, params).then(done);
}

void Occult::getCampaignLogList(Done done) { ask(mid::GET_CAMPAIGN_LOG_LIST).then(done); }

void Occult::changePos(const Value& params, Done done) {
  earning(ask(mid::CHANGE_POS, params)).then(done);
}

void Occult::getCampaignInfo(const Value& params, Done done) {
  earning(ask(mid::GET_CAMPAIGN_INFO, params)).then(done);
}

void Occult::getCampaignAward(const Value& params, Done done) {
  earning(ask(mid::GET_CAMPAIGN_AWARD, params)).grant("awards").then(done);
}

void Occult::prepareSingleFight(const Value& params, Done done) {
  earning(ask(mid::PREPARE_SINGLE_FIGHT, params)).then(done);
}

void Occult::startSingleFight(const Value& params, Done done) {
  earning(ask(mid::START_SINGLE_FIGHT, params)).then(done);
}

void Occult::singleFight(const Value& params, Done done) {
  earning(ask(mid::SINGLE_FIGHT, params)).then(done);
}

void Occult::quitSingleFight(Done done) { earning(ask(mid::QUIT_SINGLE_FIGHT)).then(done); }

void Occult::teamFightInvite(const Value& params, Done done) {
  earning(ask(mid::TEAM_FIGHT_INVITE, params))
      .onOk([this](const Value& reply) { update(subCampaignInfo, reply["sub_campaign_info"]); })
      .then(done);
}

void Occult::acceptTeamInvite(const Value& params, Done done) {
  askAndApply(mid::ACCEPT_TEAM_INVITE, params, done);
}

void Occult::pickTeamFormation(const Value& params, Done done) {
  earning(ask(mid::PICK_TEAM_FORMATION, params)).then(done);
}

void Occult::prepareTeamFight(const Value& params, Done done) {
  earning(ask(mid::PREPARE_TEAM_FIGHT, params))
      .onOk([this](const Value&) { initialTeamStatus(); })
      .then(done);
}

void Occult::teamFight(Done done) { earning(ask(mid::TEAM_FIGHT)).then(done); }

void Occult::getTeamFightReport(const Value& params, Done done) {
  ask(mid::GET_TEAM_FIGHT_REPORT, params).then(done);
}

void Occult::quitTeamFight(Done done) { earning(ask(mid::QUIT_TEAM_FIGHT)).then(done); }

// -- Replies and pushes

void Occult::handleResponse(const Value& record) {
  handleInfos(record.has("info") ? record["info"] : record);
  update(selfPlayer().occultTicket, record["occult_ticket"]);
  changed();
  switch (record["function_type"].toInt()) {
    case OccultFunctionType::ROOM_CHANGE:
      return onRoomChange();
    case OccultFunctionType::TEAM_INVITE:
      return onTeamInvite(record);
    case OccultFunctionType::TEAM_ACCEPT:
      return onTeamAccept(record);
    case OccultFunctionType::TEAM_QUIT:
      closeTeamFight();
      return tellWhoRefused(record);
    case OccultFunctionType::TEAM_SELECT:
    case OccultFunctionType::TEAM_PREPARE:
      return onTeamSelect(record);
    case OccultFunctionType::TEAM_FIGHT:
      if (checkIsFightStarter(selfPlayer().playerID)) return;
      withWindow<TeamFightWindow>(
          "occult_show_team", [&](TeamFightWindow& team) { team.teamFight(record["report_key"]); });
      return;
    case OccultFunctionType::CHANGE_POS:
      return onChangePos(record);
    case OccultFunctionType::EVENT:
      return handleEvent(record);
    case OccultFunctionType::ONLINE:
      return setPlayerOnlineState(record["player_id"].integer(), record["is_online"]);
  }
}

void Occult::handleInfos(const Value& info) {
  if (info.has("award_info")) openWindow("occult_battle_result", info["award_info"]);
  update(progress, info["progress"]);
  const auto applyRecord = [&](Value& kept, const char* field) {
    // An empty record may come as an empty list.
    if (info.has(field)) kept = info[field].isRecord() ? info[field] : Value::record();
  };
  const bool hadAward = hasAwardWaiting();
  applyRecord(baseInfo, "base_info");
  if (hasAwardWaiting() != hadAward) dispatchEvent(event::CHECK_MIDDLE_RED_MARK);
  applyRecord(roomInfo, "room_info");
  applyRecord(heroStat, "hero_stat");
  applyRecord(openCampaigns, "open_campaigns");
  const Value& campaign = info["campaign_info"];
  if (campaign && openCampaigns) openCampaigns.set(campaign["campaign_id"].text(), campaign);
  applyRecord(dispatchInfo, "self_dispatch");
  for (const auto& [id, status] : info["hero_status"].fields()) dispatchInfo.set(id, status);
  applyRecord(subCampaignInfo, "sub_campaign_info");
  update(teamFightInfos, subCampaignInfo["team_fight_infos"]);

  if (hasEnded() && isOpen("occult_sub_map")) subMapEnded();
}

void Occult::onRoomChange() {
  if (getRoomID() == 0) {
    closeTeamFight();
    closeRoomWindow("occult_prepare", "ILLUSION_TEAM_TIPS_18");
  } else if (isDirectedToMap()) {
    isMapPending_ = true;
    enterPendingMap();
  }
}

void Occult::enterPendingMap() {
  if (!mayShowRoom() || !std::exchange(isMapPending_, false) || !isDirectedToMap()) return;
  closeWindows({"occult_prepare", "occult"});
  openWindow("occult_sub_map");
  const std::string story = tables::creatsCampaign->getStartDialogTable(chapter());
  if (!story.empty()) tellStory({{"table_name", story}, {"is_occult_story", true}});
}

void Occult::onTeamInvite(const Value& push) {
  teamInviteInfos = push;
  if (push["start_player"].integer() == selfPlayer().playerID) return;
  hasInvite = true;
  if (mayShowRoom()) return handleInvite();
  for (const char* ending : {"battle_win", "battle_lose"}) {
    withWindow(ending, [](BaseWindow& window) {
      window.events().send({event::BATTLE_END_BACK_TO_MAIN, {}});
    });
  }
}

void Occult::handleInvite() {
  if (!hasInvite || !teamInviteInfos) return;
  whenMapLoaded([this] {
    if (!mayShowRoom() || !std::exchange(hasInvite, false)) return;
    openWindow("occult_confirm_invited", teamInviteInfos);
  });
}

// After a restart, pushes about the mates may arrive before the map is loaded.
void Occult::whenMapLoaded(const std::function<void()>& show) {
  if (isDirectedToMap()) return show();
  getInfo(doneIfOk(*this, [this, show] {
    if (isDirectedToMap()) show();
  }));
}

void Occult::onTeamAccept(const Value& push) {
  const Value& fight = push["sub_campaign_info"];
  update(subCampaignInfo, fight);
  if (fight && !fight.has("accept_players")) {
    closeTeamFight();
    return tellWhoRefused(push);
  }
  if (!fight.has("team_fight_infos")) return;
  teamFightInfos = fight["team_fight_infos"];
  closeWindow("occult_cooperate_waiting");
  whenMapLoaded([this] {
    if (subCampaignInfo.has("team_fight_infos")) openWindow("occult_show_team");
  });
}

void Occult::closeTeamFight() {
  hasInvite = false;
  closeWindows({"occult_confirm_invited", "occult_cooperate_waiting", "occult_show_team"});
}

void Occult::onTeamSelect(const Value& push) {
  applySetup(push["player_id"], push["team_fight_info"]);
  // The next record takes the picks from there again.
  if (subCampaignInfo.has("team_fight_infos")) {
    subCampaignInfo.set("team_fight_infos", teamFightInfos);
  }
}

void Occult::onChangePos(const Value& push) {
  if (!push.has("player_id") || !push.has("stay_pos")) return;
  if (const std::string id = push["player_id"].text(); heroStat.has(id)) {
    heroStat.edit(id).edit("hero_stat").set("stay_pos", push["stay_pos"]);
  }
}

// -- Events and their stories

void Occult::handleEvent(const Value& push) {
  const int eventID = push["event_id"].toInt();
  if (eventID == OccultEventType::AUTO_PASS) {
    getInfo();
  } else if (eventID == OccultEventType::INCR_DISPATCH_NUM && push.has("dispatch_limit")) {
    baseInfo.set("dispatch_limit", push["dispatch_limit"]);
  }
  playEventStory(eventID);
}

void Occult::playEventStory(int eventID) {
  eventIds.push_back(eventID);
  if (isOpen("occult_sub_map")) playStorys();
}

void Occult::tellStory(Value params) {
  teller_ = openWindow("occult_story_talk",
                       params.set("callback", tied(*this, [this] { playStorys(); })));
}

void Occult::playStorys() {
  const Ref<BaseWindow> teller = teller_.lock();
  const bool isTelling = teller && WindowManager::get().getWindow(teller->name()) == teller;
  if (!mayShowRoom() || isTelling) return;
  const CreatsCampaignTable& table = *tables::creatsCampaign;
  while (!eventIds.empty()) {
    const int id = eventIds.front(), type = getRoomCampaignType();
    eventIds.pop_front();
    if (const std::string story = table.getDialogTable(chapter(), type, id); !story.empty()) {
      return tellStory({{"table_name", story}});
    }
    if (const std::string tip = table.getCreatTips(chapter(), type, id); !tip.empty()) {
      toast(tip, tied(*this, [this] { playStorys(); }));
      teller_ = WindowManager::get().getWindow("toast");
      return;
    }
  }
}

// -- Onto the map, and off it

bool Occult::isDirectedToMap() const {
  return getRoomID() > 0 && chapter() > 0 && roomInfo["chapter_id"].toInt() > 0 &&
         std::ssize(roomInfo["members"]) >= roomInfo["room_size"].toInt() &&
         roomInfo["start_time"].integer() > 0;
}

// A push reports it at once, and the login does so for a map that ended while the game was closed.
bool Occult::hasAwardWaiting() const {
  return baseInfo["has_award"] || model<Redmark>().isRedmark(FunctionID::ID_OCCULT);
}

bool Occult::hasEnded() const { return progress >= 1 || roomInfo["is_close"].toInt() == 1; }

void Occult::openOccultWindow(int chapter) {
  getInfo(doneIfOk(*this, [this, chapter] {
    closeOccultRelatedWindows();
    if (isDirectedToMap()) {
      openWindow("occult_sub_map");
    } else {
      openWindow("occult", chapter ? Value{{"chapter", chapter}} : Value());
    }
  }));
}

// A reply that reports the end again starts no other request, and doesn't lead back to the map.
void Occult::subMapEnded(bool force) {
  if (!mayShowRoom() || isInEnded_ || !(force || hasEnded())) return;
  progress = 0;
  isInEnded_ = true;
  const auto go = [this] {
    isInEnded_ = false;
    closeOccultRelatedWindows();
    openWindow(isDirectedToMap() && !hasEnded() ? "occult_sub_map" : "occult");
  };
  getInfo(doneIfOk(*this, go, [this] { isInEnded_ = false; }));
}

void Occult::closeOccultRelatedWindows() {
  closeWindows({"occult_sub_map", "occult_campaign_detail", "occult_campaign_only_detail",
                "occult_campaign_log", "occult_confirm_invited", "occult_cooperate_waiting",
                "occult_companion_info", "occult_show_team", "occult_campaign_rule",
                "occult_select_team", "mission", "hero_main", "equip_confirm", "item_compose",
                "hero_list"});
}

// -- The current state

int Occult::getRoomCampaignType() const {
  return roomInfo["campaign_type"].toInt(OccultRoomType::MULTI_PLAYER);
}

TeamRoom::Levels Occult::invitableLevels() const {
  return {.lowest = tables::functionOpen->level(FunctionID::ID_OCCULT)};
}

Value Occult::invitationFields() const {
  return {{"chapter_id", roomInfo["chapter_id"]},
          {"force", getPlayerInfoByID(selfPlayer().playerID)["force"]}};
}

int64_t Occult::getChapterTopScore(int chapter) const {
  const Value& best = baseInfo["max_points"];
  return (best.isList() ? best[chapter - 1] : best[std::to_string(chapter)]).integer();
}

std::vector<int> Occult::getAwakeAwardsItem(int chapter) const {
  const CreatsChapterSelectTable& table = *tables::creatsChapterSelect;
  std::vector<int> items;
  for (int position = 0; int id : table.awakenMissionId(chapter)) {
    const int item = nth(table.awakenItem(chapter), ++position);
    const MissionRecord* mission = model<Task>().getTaskByID(id, TaskType::AWAKE);
    if (item != 0 && mission && mission->is_going) items.push_back(item);
  }
  return items;
}

bool Occult::isCampaignPass(int campaignID) const { return areAllFightsWon(campaign(campaignID)); }

int Occult::positionOf(int64_t playerID) const {
  return heroStat[std::to_string(playerID)]["hero_stat"]["stay_pos"].toInt();
}

void Occult::setPlayerOnlineState(int64_t playerID, const Value& isOnline) {
  const std::string id = std::to_string(playerID);
  if (heroStat.has(id)) heroStat.edit(id).edit("player_info").set("is_online", isOnline);
}

bool Occult::checkIsDispatchFull(const Hero* hero, int place) const {
  const Value& picks = ownSetup()["formation"];
  const auto isNew = [this](const Value& pick) {
    return !pick.empty() && !isDispatchedHero(pick["partner_id"].integer());
  };
  auto added = std::ranges::count_if(picks, isNew) - isNew(picks[place - 1]);
  if (!hero || !isDispatchedHero(hero->getHeroID())) ++added;
  return added + std::ssize(dispatchInfo) > dispatchLimit();
}

bool Occult::checkIsFightStarter(int64_t playerID) const {
  return subCampaignInfo.has("start_player") &&
         subCampaignInfo["start_player"].integer() == playerID;
}

bool Occult::getSelfStatus() const { return getPlayerStatus(selfPlayer().playerID); }

}  // namespace vyn
