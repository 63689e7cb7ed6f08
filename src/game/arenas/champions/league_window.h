#pragma once

#include "game/arenas/champions/enemy_list.h"
#include "game/arenas/champions/first_win_box.h"

namespace vyn {

// The window "champions_league": the player's standing and defence, those who can be challenged,
// and the box for the day's first win. It is opened with the reply of ChampionsLeague::loadInfo().
class ChampionsLeagueWinodw : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void loadState(Done loaded) override;
  void showState() override;
  static void reloadIfOpen();

 private:
  bool isFightStage() const { return stage_ == leagueFightStage; }
  std::function<void()> ifFightStage(std::function<void()> action) const;
  void showStage(const Value& reply);
  void offerSwitch();
  void showHeader();
  void showStanding();
  void celebrateClimb();
  void myRankEffect();
  void addButtons();
  void openRecords();
  void openShop();
  void openHonors();
  void openRules();

  void initDefenceTeam();
  void editDefense();
  void saveDefense(const Value& params);

  int64_t leagueTime() const;
  void tick();
  void showParty();

  ChampionsLeague& league_ = model<ChampionsLeague>();
  LeagueInfo info_;
  int stage_ = 0, group_ = 0;
  Point seasonPlace_;
  LeagueEnemyList enemies_{*this};
  FirstWinBox box_{*this};

  int64_t clockShift_ = 0;  // from the game's clock to the league's
  bool isParty_ = false, hasHadParty_ = false, hasOpened_ = false;
  Protection protection_;
  std::vector<Ref<SpineEffect>> partyEffects_;
};

}  // namespace vyn
