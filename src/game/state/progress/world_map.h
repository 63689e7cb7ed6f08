#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"
#include "base/requests/load_once.h"
#include "game/state/progress/map_tables.h"

namespace vyn {

constexpr int sweepItem = 50001013, maxSweeps = 10;
constexpr int eliteTriesPerDay = 3;
// The price in crystals of resetting a stage's daily tries, after this number of earlier resets.
constexpr int eliteResetCost(int resets) { return 20 + 30 * resets; }

// What the player has done on one stage. For trials and challenges, only the stars are known.
struct StageProgress : MapProgress {
  int star = 0;
  std::optional<int> dailyLimit;  // the tries that are left today
  int resetCount = 0, is_partner_drop = 0;
};

// A trial or a challenge, as it stands today.
struct TrialInfo {
  int id = 0, leftTimes = 0, isOpen = 0, maxTimes = 0, lastID = 0;
};

// The boss or the gacha that the player has found in a chapter.
struct ChapterEvent {
  int chapter_id = 0, left_times = 0;
  int cost = 0;                 // the energy spent towards another try
  int64_t val = 0, record = 0;  // the damage done to the boss, and its full HP
  bool is_new = false;
};

// How far the player has come in the campaign and in the trials.
class WorldMap : public BaseModel {
 public:
  WorldMap();
  void onRegister() override;

  void loadWorldMap(Done done = {}) { worldMapOnce_.load(done); }
  void loadTrialInfos(Done done = {}) { trialsOnce_.load(done); }
  // The server has opened something.
  void reloadWorldMap();
  void reloadTrialInfos();

  // Has an entry for every stage that the player has reached.
  std::map<int, StageProgress> worldMaps;
  int starOf(int stage) const { return lookUp(worldMaps, stage).star; }
  int triesLeft(int stage) const;  // on an elite stage
  std::map<int, ChapterEvent> chapterEvents;
  std::map<int, TrialInfo> trialInfos, challengeInfos;

  // The furthest chapter and stage reached, all stars won, and the chest that is next.
  int normal_chapter_id = 0, normal_campaign_id = 0, normal_stars = 0, normal_bonus_id = 0;
  int super_chapter_id = 0, super_campaign_id = 0, super_stars = 0, super_bonus_id = 0;
  // The stage that the last win has opened, and the one that was won.
  int newOpenCampaignId = 0, oldCampaignId = 0;

  // The next chest of a mode (NORMAL or SUPER; 0 when all are opened), and the stars towards it.
  int chestOf(int type) const;
  int starsOf(int type) const;
  bool canOpenChest(int type) const;

  // -- Requests. What they bring is in the bag before `done` is called; nothing is shown.

  void openChest(int type, Done done);  // the reply has awards
  // {campaign_id, campaign_type, sweep_num, sweep_type}. The reply has sweeps, each with awards,
  // mana and exp, and a bonus.
  void sweep(const Value& params, Done done);
  void resetTries(int stage, Done done);
  void drawGacha(int chapter, Done done);  // the reply has awards

  // -- Taking replies over

  void applyChapterInfo(const Value& info);
  void applyTrialInfos(const Value& reply);
  void handleChapterEvent(const Value& reply);
  // All that a fight or a sweep has changed.
  void applyProgress(const Value& reply);
  // The same, and notes which stage the fight on this one has opened.
  void applyResult(const Value& reply, int stage);

  // -- Maps of the stage table, which BATTLE_ENDED moves on

  int getLastOpenStage(int mapID) const;
  std::map<int, int> levels;  // by map
  int newMap = 0;

 private:
  void applyWorldMap(const Value& reply);
  void applyStages(const Value& records);
  void onBattleEnded(const Event& event);

  LoadOnce worldMapOnce_, trialsOnce_;
};

// The furthest of a mission's stages that has three stars, else the first; 0 if there are none.
int getMissionGoIDs(const std::vector<int>& goIDs);

}  // namespace vyn
