#pragma once

#include <deque>

#include "base/look_up.h"
#include "base/windows/base_window.h"
#include "game/coop/rooms/team_fight_room.h"
#include "game/state/hero/hero.h"

namespace vyn {

// The occult: the members of a room cross a chapter's map, where heroes and monsters keep their
// wounds. Each fights alone, or invites the others into a team fight. The model applies replies and
// pushes, opens windows and closes them; the windows that show it follow its changes.
class Occult : public TeamFightRoom {
 public:
  Occult();

  Value baseInfo;         // {room_id, chapter_id, dispatch_limit, max_points, has_award}
  Value heroStat;         // {hero_stat: {stay_pos, ...}, player_info: {is_online}} by player id
  Value openCampaigns;    // by campaign id; see occult_rules.h
  Value dispatchInfo;     // the wounds of the heroes whom the player has sent onto the map
  Value subCampaignInfo;  // the team fight: {start_player, accept_players, team_fight_infos}
  Value teamInviteInfos;
  bool hasInvite = false;    // it waits until the player is home
  double progress = 0;       // the map is done at 1
  std::deque<int> eventIds;  // whose stories wait

  // -- Requests

  void getInfo(Done done = {});
  void createRoom(const Value& params, Done done);  // {chapter_id}
  void joinRoom(const Value& params, Done done);    // {room_id}
  void startChallenge(Done done = {});
  void sweep(const Value& params, Done done);              // {chapter_id}
  void getMemberStatInfo(const Value& params, Done done);  // {player_id}
  void getCampaignLogList(Done done);
  // {campaign_id}
  void changePos(const Value& params, Done done);
  void getCampaignInfo(const Value& params, Done done);
  void getCampaignAward(const Value& params, Done done);
  // {campaign_id, sub_id}. A prepared fight is reserved for the player, until it is fought or quit.
  void prepareSingleFight(const Value& params, Done done);
  void startSingleFight(const Value& params, Done done);  // with formation and pet_id
  void singleFight(const Value& params, Done done);       // its result
  void quitSingleFight(Done done = {});
  void teamFightInvite(const Value& params, Done done);
  void acceptTeamInvite(const Value& params, Done done);   // {is_accept}
  void pickTeamFormation(const Value& params, Done done);  // {partner_id, pos} or {pet_id}
  void prepareTeamFight(const Value& params, Done done);   // {is_prepare}
  void teamFight(Done done);
  void getTeamFightReport(const Value& params, Done done);  // {report_key}
  void quitTeamFight(Done done = {});

  // Applies a reply or a push.
  void handleResponse(const Value& record);
  // For requests whose callers handle the reply: applies it first, and then calls `done`.
  Done applying(Done done = {});

  // -- The room

  int64_t getRoomID() const override { return baseInfo["room_id"].integer(); }
  int chapter() const { return baseInfo["chapter_id"].toInt(); }
  int getRoomCampaignType() const;
  Levels invitableLevels() const override;
  int64_t getChapterTopScore(int chapter) const;
  std::vector<int> getAwakeAwardsItem(int chapter) const;  // of the missions under way

  // -- The map

  bool isDirectedToMap() const;  // the room is full, and has set out
  // A map has ended, and the next getInfo() brings what it has earned.
  bool hasAwardWaiting() const;
  // Loads, and opens the map or else the chapters.
  void openOccultWindow(int chapter = 0);
  // At home, when the map is done or its room is closed: loads, and leaves it.
  void subMapEnded(bool force = false);
  // Enters the map of a room that has just set out, as soon as the player is home.
  void enterPendingMap();
  void playStorys();
  const Value& campaign(int id) const { return openCampaigns[std::to_string(id)]; }
  bool isCampaignPass(int campaignID) const;
  int positionOf(int64_t playerID) const;
  void setPlayerOnlineState(int64_t playerID, const Value& isOnline);

  // -- Heroes and team fights

  bool isDispatchedHero(int64_t heroID) const { return dispatchInfo.has(std::to_string(heroID)); }
  int dispatchLimit() const { return baseInfo["dispatch_limit"].toInt(); }
  // Whether the player's picks and this hero, or else any new one, would be too many.
  // `place` names the pick, counted from 1, that the hero would replace.
  bool checkIsDispatchFull(const Hero* hero = nullptr, int place = 0) const;
  bool checkIsFightStarter(int64_t playerID) const;
  void handleInvite();

  void initialTeamStatus() { teamStatus_.clear(); }
  bool getPlayerStatus(int64_t playerID) const { return lookUp(teamStatus_, playerID); }
  void setPlayerStatus(int64_t playerID, bool isReady) { teamStatus_[playerID] = isReady; }
  bool getSelfStatus() const;

 private:
  Value invitationFields() const override;
  void onExited(const Value& reply) override;
  void onKicked(const Value& reply) override { handleResponse(reply); }

  void clear();
  void askAndApply(int mid, const Value& params, Done done);
  void handleInfos(const Value& info);
  void onRegister() override;
  void catchUp();
  void onRoomChange();
  void onTeamInvite(const Value& push);
  void whenMapLoaded(const std::function<void()>& show);
  void onTeamAccept(const Value& push);
  void onTeamSelect(const Value& push);
  void onChangePos(const Value& push);
  void handleEvent(const Value& push);
  void playEventStory(int eventID);
  void tellStory(Value params);
  void closeTeamFight();
  bool hasEnded() const;
  void closeOccultRelatedWindows();

  std::map<int64_t, bool> teamStatus_;
  bool isInEnded_ = false, isMapPending_ = false;
  Weak<BaseWindow> teller_;  // the story or the tip that the others wait for
};

}  // namespace vyn
