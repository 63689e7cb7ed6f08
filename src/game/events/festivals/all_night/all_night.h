#pragma once

#include "game/activities/centre/event_model.h"
#include "game/activities/maps/map_fight.h"
#include "names/mid.h"

namespace vyn {

// The Long White Night: a map of two routes, a boss for each day, and two lantern machines.
class AllNight : public EventModel {
 public:
  AllNight();

  // The details hold what the reply has, and also the map.
  Request<> AllNightInfo{*this,
                         mid::POLAR_NIGHT_INFO,
                         {},
                         keeps("start_time", "end_time", "fruit", "AllNight_slot", "stage",
                               "pool_info", "gacha_info.award_times", "boss_info")};
  int dayCount() const;  // 1 on the first day; 0 exactly at the start

  // -- The map

  enum MapMode { Normal = 1, Unlimit = 2 };  // the story's route, and the hard one
  // Loads its state, then opens it. The first time, a story comes before it.
  void enterMap(int mode = Normal);
  Request<> loadMap{
      *this,
      mid::POLAR_NIGHT_CAMPAIGH_INFO,
      {},
      keeps(Kept{"base_info", "map.base_info"}, Kept{"campaign_list", "map.campaign_list"})};
  Request<> firstEnterMap{*this, mid::POLAR_NIGHT_FIRST_ENTER, {}, [this](const Value&) {
                            activityList().setDetail(activity, "map.base_info.first_enter", 0);
                          }};
  Request<int, int> getMapAward{*this,
                                mid::POLAR_NIGHT_STAR_AWARDS,
                                {"mode", "award_id"},
                                grants,
                                keeps(Kept{"base_info.star_award", "map.base_info.star_award"})};
  // Only the server knows what it costs and what else it opens.
  Request<int> unlockCampaign{
      *this, mid::AllNight_UNLOCK_CAMPAIGN, {"campaign_id"}, [this](const Value&) {
        AllNightInfo();
        loadMap();
      }};

  // base_info and campaign_list, the stages that are open.
  const Value& mapInfo() const { return details()["map"]; }
  int starsOf(int stage) const {
    return mapInfo()["campaign_list"][std::to_string(stage)]["star"].toInt();
  }
  bool isStageOpen(int stage) const {
    return !mapInfo()["campaign_list"][std::to_string(stage)].empty();
  }
  // Each day opens one more place of the story. Fruit opens the next one early, as long as
  // `AllNightSlot` is above 0 that day.
  Detail<int> stage{*this, "stage", 1};
  Detail<int> fruit{*this, "fruit"};
  Detail<int> AllNightSlot{*this, "AllNight_slot"};

  // What the map and its fights have to know about each other.
  int mapMode = Normal;      // in which a stage was opened last
  int batlleBeginId = 0;     // that stage,
  int batlleBeginStar = 0;   // and its stars then
  bool onBattleEnd = false;  // a fight was fought to its end, and the map hasn't shown it yet
  int battleEndId = 0;
  Value battleResult;

  // -- The guests of the night, one boss for each day

  const Value& bossInfo() const { return details()["boss_info"]; }
  Request<int> getBossAward{*this,
                            mid::POLAR_NIGHT_BOSS_GET_AWARD,
                            {"idx"},
                            grants,
                            ticksOff("boss_info.person_awarded")};
  // The reply has the new rank and the total damage so far.
  void bossFightResult(const Value& result, Done done);

  // -- The lantern machines, whose own windows show what was drawn

  void enterLightGacha();
  void enterDarkGacha();
  Detail<int> pool{*this, "pool_info.base_info.pool_id", 1};
  Detail<int> drawsForBox{*this, "gacha_info.award_times"};
  OptionalCount darkCoinsLeft() const;  // that are still sold today
  Request<int> lightGachaDraw{*this,          mid::POLAR_NIGHT_LIGHT_GACHA_DRAW,
                              {"times"},      payLight,
                              grantsToWindow, keeps(Kept{"drop_info", "pool_info.drop_info"})};
  Request<> lightGachaNextPool{
      *this,
      mid::POLAR_NIGHT_LIGHT_GACHA_NEXT_POOL,
      {},
      keeps(Kept{"base_info", "pool_info.base_info"}, Kept{"drop_info", "pool_info.drop_info"})};
  Request<int, int> darkGachaDraw{*this,
                                  mid::POLAR_NIGHT_DARK_GACHA_DRAW,
                                  {"times", "sub_id"},
                                  payDark,
                                  grantsToWindow,
                                  keeps(turnsForBox)};
  Request<int> darkGachaBuy{
      *this, mid::POLAR_NIGHT_DARK_GACHA_BUY, {"times"}, grants, [this](Ask& ask, int coins) {
        ask.onOk([this, coins](const Value&) { countDarkCoins(coins); });
      }};
  Request<int> darkGachaGetExtra{
      *this, mid::POLAR_NIGHT_DARK_GACHA_GET_EXTRA, {"sub_id"}, grantsBox, keeps(turnsForBox)};

 private:
  inline static const Kept turnsForBox{"award_times", "gacha_info.award_times"};
  static void payLight(Ask& ask, int times);
  static void payDark(Ask& ask, int times, int pool);
  static void grantsToWindow(Ask& ask) { ask.grant("awards", Show::ByCaller); }
  static void grantsBox(Ask& ask);
  void countDarkCoins(int bought);
};

}  // namespace vyn
