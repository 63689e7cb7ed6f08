#pragma once

#include "game/activities/centre/event_model.h"
#include "names/mid.h"

namespace vyn {

// A Hundred Presents, the fifth anniversary: a board game, a machine whose prizes the player picks,
// a party at which everybody gives presents, and a boss for all. Each keeps its own part of the
// details.
class FifthAnniversaryModel : public EventModel {
 public:
  FifthAnniversaryModel();

  Request<> getInfo{*this,
                    mid::FIFTH_ANNI_GET_INFO,
                    {},
                    keeps("mono_info", "gacha_info", "party_info.send_point",
                          "party_info.receive_point", "party_info.is_award", "boss_info")};

  // -- The board

  Detail<int> monopolyPos{*this, "mono_info.pos", 1};        // the cell where the figure stands
  Detail<int> monopolyTimes{*this, "mono_info.move_time"};   // throws that are left
  Detail<int> monopolyCircles{*this, "mono_info.round", 1};  // the lap that it is on
  // `move_info` lists the legs of the way, each with `move`, `award_id` and `awards`. The window
  // shows the awards itself.
  Request<> monopolyMove{
      *this, mid::FIFTH_ANNI_MONOPOLY_MOVE, {}, grantsLegs, [this](const Value& reply) {
        moveFigure(reply["move_info"]);
      }};

  // -- The machine

  bool isGachaLock() const { return details()["gacha_info"]["is_locked"].toInt() == 1; }
  // The rows that were picked for pool 1, 2 or 3.
  std::vector<int> getPoolItems(int pool) const {
    return details()["gacha_info"]["pool_" + std::to_string(pool)].integers();
  }
  // Rows joined by "|".
  Request<std::string, std::string, std::string> gachaLockPool{
      *this,
      mid::FIFTH_ANNI_GACHA_LOCK_POOL,
      {"pool_1", "pool_2", "pool_3"},
      [this](Ask& ask, const std::string& first, const std::string& second,
             const std::string& third) {
        ask.onOk([=, this](const Value&) { lockPools({first, second, third}); });
      }};
  // Missing tokens are paid for in crystals.
  Request<int> gachaDrawPool{
      *this, mid::FIFTH_ANNI_GACHA_DRAW_POOL, {"draw_time"}, payWithTokens, grants};
  Request<> gachaRefreshPool{
      *this, mid::FIFTH_ANNI_GACHA_REFRESH_POOL, {}, payRefresh, [this](const Value&) {
        activityList().setDetail(activity, "gacha_info", {{"is_locked", 0}});
      }};
  Request<int> gachaBuyDrawItem{*this, mid::FIFTH_ANNI_GACHA_BUY_DRAW_ITEM, {"num"}, grantsTokens};

  // -- The boss

  const Value& bossInfo() const { return details()["boss_info"]; }
  Detail<int> bossBuyTime{*this, "boss_info.buy_time"};
  Detail<int> bossChallengeTime{*this, "boss_info.challenge_time"};
  Detail<int64_t> bossPoint{*this, "boss_info.point"};
  Detail<std::vector<int>> bossAwardInfo{*this, "boss_info.is_award"};  // 1: claimed
  void getBossInfo(Done done = {});
  Request<> buyChallengeTime{
      *this, mid::FIFTH_ANNI_BOSS_BUY_CHALLENGE_TIME, {}, [this](const Value&) {
        change([](Value& details) {
          for (const char* count : {"boss_info.buy_time", "boss_info.challenge_time"}) {
            addToField(details, count, 1);
          }
        });
      }};
  void startFight(const Value& team, Done done);  // `team` comes from the team selection
  // The awards are left to the fight, which shows them in its own time.
  void fightResult(const Value& result, Done done);
  Request<int> getAward{
      *this, mid::FIFTH_ANNI_BOSS_GET_AWARD, {"award_id"}, grants, ticksOff("boss_info.is_award")};
  Request<> getAllAward{*this,
                        mid::FIFTH_ANNI_BOSS_GET_ALL_AWARD,
                        {},
                        grants,
                        keeps(Kept{"info.is_award", "boss_info.is_award"})};
  Request<> getRank{*this, mid::FIFTH_ANNI_BOSS_GET_RANK, {}};

  // -- The party

  Detail<int64_t> getSendPoint{*this, "party_info.send_point"};
  Detail<int64_t> getReceivePoint{*this, "party_info.receive_point"};
  int getCelebrationLev() const;
  int getCelebrationExp() const;  // points within that level
  bool getPartyIsAward(int award) const {
    return details()["party_info"]["is_award"][award - 1].toInt() != 0;
  }

  // How many of each present, by row. `showPoint` is the number of points that the giver was
  // promised.
  using Presents = std::vector<std::pair<int, int>>;
  void partySendGift(int64_t player, const Presents& presents, int64_t showPoint, Done done);
  Request<int> partyGetAward{*this,
                             mid::FIFTH_ANNI_PARTY_GET_AWARD,
                             {"award_id"},
                             grants,
                             ticksOff("party_info.is_award")};
  Request<> partyGetAllAwards{
      *this, mid::FIFTH_ANNI_PARTY_GET_ALL_AWARDS, {}, grants, [this](const Value&) {
        applyReached();
      }};
  Request<> partyGetLogs{*this, mid::FIFTH_ANNI_PARTY_GET_LOGS, {}};
  Request<> partyGetSendRankList{*this, mid::FIFTH_ANNI_PARTY_GET_SEND_RANK_LIST, {}};
  Request<int64_t> partyGetPlayerInfo{*this, mid::FIFTH_ANNI_PARTY_GET_PLAYER_INFO, {"player_id"}};
  // The details have it as party_info.had and is_collected.
  Request<> partyGetCollectionInfo{
      *this,
      mid::FIFTH_ANNI_PARTY_GET_COLLECTION_INFO,
      {},
      keeps(Kept{"collect_status", "party_info.had"}, Kept{"is_award", "party_info.is_collected"})};
  Request<> partyGetCollectionAward{
      *this, mid::FIFTH_ANNI_PARTY_GET_COLLECTION_AWARD, {}, grants, [this](const Value&) {
        activityList().setDetail(activity, "party_info.is_collected", 1);
      }};
  Request<> partyGetRandomPlayers{*this, mid::FIFTH_ANNI_PARTY_GET_RANDOM_PLAYERS, {}};

 private:
  static void grantsLegs(Ask& ask);
  static void grantsTokens(Ask& ask, int count);
  static void payWithTokens(Ask& ask, int draws);
  static void payRefresh(Ask& ask);
  void moveFigure(const Value& legs);
  void lockPools(const std::vector<std::string>& rows);
  void applyReached();
};

}  // namespace vyn
