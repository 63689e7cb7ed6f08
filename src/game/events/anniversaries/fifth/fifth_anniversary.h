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

  // The reply has mono_info, gacha_info, party_info and boss_info, as the details do.
  Request<> getInfo{
      *this, mid::FIFTH_ANNI_GET_INFO, {}, [this](const Value& reply) { takeParts(reply); }};

  // -- The board

  Detail<int> monopolyPos{*this, "mono_info.pos", 1};        // the cell where the figure stands
  Detail<int> monopolyTimes{*this, "mono_info.move_time"};   // throws that are left
  Detail<int> monopolyCircles{*this, "mono_info.round", 1};  // the lap that it is on
  // `move_info` lists the legs of the way, each with `move`, `award_id` and `awards`. The window
  // shows the awards itself.
  Request<> monopolyMove{*this, mid::FIFTH_ANNI_MONOPOLY_MOVE, {}, grantsLegs};

  // -- The machine

  bool isGachaLock() const { return details()["gacha_info"]["is_locked"].toInt() == 1; }
  // The rows that were picked for pool 1, 2 or 3.
  std::vector<int> getPoolItems(int pool) const {
    return details()["gacha_info"]["pool_" + std::to_string(pool)].integers();
  }
  // Rows joined by "|".
  Request<std::string, std::string, std::string> gachaLockPool{
      *this, mid::FIFTH_ANNI_GACHA_LOCK_POOL, {"pool_1", "pool_2", "pool_3"}};
  // Tokens that are missing are paid in crystals.
  Request<int> gachaDrawPool{
      *this, mid::FIFTH_ANNI_GACHA_DRAW_POOL, {"draw_time"}, payWithTokens, grants};
  Request<> gachaRefreshPool{*this, mid::FIFTH_ANNI_GACHA_REFRESH_POOL, {}, payRefresh};
  Request<int> gachaBuyDrawItem{*this, mid::FIFTH_ANNI_GACHA_BUY_DRAW_ITEM, {"num"}, grants};

  // -- The boss

  const Value& bossInfo() const { return details()["boss_info"]; }
  Detail<int> bossBuyTime{*this, "boss_info.buy_time"};
  Detail<int> bossChallengeTime{*this, "boss_info.challenge_time"};
  Detail<int64_t> bossPoint{*this, "boss_info.point"};
  Detail<std::vector<int>> bossAwardInfo{*this, "boss_info.is_award"};  // 1: claimed
  void getBossInfo(Done done = {});
  Request<> buyChallengeTime{*this, mid::FIFTH_ANNI_BOSS_BUY_CHALLENGE_TIME, {}};
  void startFight(const Value& team, Done done);  // as the choice of a team has it
  // The fight takes the awards, for whose show it has a time of its own.
  void fightResult(const Value& result, Done done);
  Request<int> getAward{*this, mid::FIFTH_ANNI_BOSS_GET_AWARD, {"award_id"}, grants};
  Request<> getAllAward{*this, mid::FIFTH_ANNI_BOSS_GET_ALL_AWARD, {}, grants};
  Request<> getRank{*this, mid::FIFTH_ANNI_BOSS_GET_RANK, {}};

  // -- The party

  Detail<int64_t> getSendPoint{*this, "party_info.send_point"};
  Detail<int64_t> getReceivePoint{*this, "party_info.receive_point"};
  int getCelebrationLev() const;
  int getCelebrationExp() const;  // points within that level
  bool getPartyIsAward(int award) const {
    return details()["party_info"]["is_award"][award - 1].toInt() != 0;
  }

  // So many of each present, by their rows. `showPoint` is what the giver was told to earn.
  using Presents = std::vector<std::pair<int, int>>;
  void partySendGift(int64_t player, const Presents& presents, int64_t showPoint, Done done);
  Request<int> partyGetAward{*this, mid::FIFTH_ANNI_PARTY_GET_AWARD, {"award_id"}, grants};
  Request<> partyGetAllAwards{*this, mid::FIFTH_ANNI_PARTY_GET_ALL_AWARDS, {}, grants};
  Request<> partyGetLogs{*this, mid::FIFTH_ANNI_PARTY_GET_LOGS, {}};
  Request<> partyGetSendRankList{*this, mid::FIFTH_ANNI_PARTY_GET_SEND_RANK_LIST, {}};
  Request<int64_t> partyGetPlayerInfo{*this, mid::FIFTH_ANNI_PARTY_GET_PLAYER_INFO, {"player_id"}};
  Request<> partyGetCollectionInfo{*this, mid::FIFTH_ANNI_PARTY_GET_COLLECTION_INFO, {}};
  Request<> partyGetCollectionAward{*this, mid::FIFTH_ANNI_PARTY_GET_COLLECTION_AWARD, {}, grants};
  Request<> partyGetRandomPlayers{*this, mid::FIFTH_ANNI_PARTY_GET_RANDOM_PLAYERS, {}};

 private:
  static void grantsLegs(Ask& ask);
  static void payWithTokens(Ask& ask, int draws);
  static void payRefresh(Ask& ask);
  // What follows from the time alone comes only when it is asked for.
  void takeParts(const Value& parts);
};

}  // namespace vyn
