#pragma once

#include "game/coop/occult/occult.h"
#include "game/coop/rooms/team_fight_windows.h"

// The occult's windows that follow its model.
namespace vyn {

// "occult_sub_map": the places of the chapter, and where the members stand.
class OccultSubMapWindow : public RoomChatWindow {
  struct Token {
    int64_t playerID;
    Ref<Node> node;
    int place;  // where it stands or walks to
  };
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void loadState(Done loaded) override;
  void showState() override;
  void showCompanions();
  void moveTokens();
  void addPlace(int id);
  void addPath(int from, int to);
  void addCompanion(int64_t playerID);
  void showPlace(LayoutHost& place, int id);
  Point standAt(int id, size_t token) const;
  void visitPlace(int id);

  Occult& occult_ = model<Occult>();
  std::map<int, Ref<LayoutHost>> places_;
  std::multimap<int, Ref<Node>> paths_;  // by where they begin
  std::vector<Token> tokens_;
  bool hasOpened_ = false;
};

// "occult_campaign_detail" {campaign_id}: a place's fights, its event and its chest.
class OccultCampaignDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override;
  void showState() override;
  void showFight(LayoutHost& row, int subID);
  void fightAlone(int subID);

  Occult& occult_ = model<Occult>();
  int id_ = 0;
};

// "occult_cooperate_waiting": who has answered the invitation into a team fight.
class OccultCooperateWaitingWindow : public BaseWindow {
  void willOpen(const Value& params) override;
  void showState() override;

  Occult& occult_ = model<Occult>();
};

// "occult_show_team"
class OccultShowTeamWindow : public TeamFightWindow {
 public:
  OccultShowTeamWindow();

 private:
  void willOpen(const Value& params) override;
  void showState() override;
  void askToPrepare(bool isReady, Done done) override;
  void askToFight(Done done) override { occult_.teamFight(done); }
  void askForReport(const Value& reportKey, Done done) override;
  void askToLeave(Done done) override;
  BattleParams battleParams() const override;
  bool isLeader() const override;

  Occult& occult_ = model<Occult>();
  Ref<LayoutHost> limits_;
};

LayoutHost& addPiece(Node& parent, const char* layout, Point position);

}  // namespace vyn
