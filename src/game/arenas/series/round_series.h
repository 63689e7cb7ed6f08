#pragma once

#include "base/models/model.h"
#include "base/windows/window_manager.h"
#include "game/battle/modes/battle_mode.h"

namespace vyn {

// A match that the server has fought, and that the player watches round by round: each round is
// fetched, announced by the window "region_arena_loading" and replayed in a scene of its own. A
// model derives from this, says how a round is requested, and registers its fights:
//
//   static const Registered<BattleMode> rounds{RoundSeries::battleMode(
//       {CampaignType::FRIEND_FIGHT}, []() -> RoundSeries& { return model<SocialSystem>(); })};
class RoundSeries : public BaseModel {
 public:
  static BattleMode battleMode(std::vector<int> types, RoundSeries& (*series)());

  // Fetches the current round.
  void getBattleReportFromBack(Done done);
  static bool canShowRound(const Value& reply);  // its report isn't too damaged
  // The params of "region_arena_loading" for a round's reply.
  virtual Value setBattleParams(const Value& reply, int round) = 0;

  void setCurrentBattleRound(int round) { currentBattleRound_ = round; }
  int getCurrentBattleRound() const { return currentBattleRound_; }  // from 1; 0 while idle
  // Whether another round follows this one.
  bool setBattleResult(int round) { return hasNext = totalRound > round; }
  bool getBattleResult() const { return hasNext; }
  void clear();

  int totalRound = 0;
  bool hasNext = false;
  bool isSelfChallenger = false;  // the player is side A
  // The windows that come back when the match is over.
  std::vector<WindowManager::Entry> retainHistoryTmp;

 protected:
  struct RoundRequest {
    int mid;
    Value params;  // the round is added as `index`
  };
  virtual RoundRequest roundRequest() const = 0;
  // What all matches pass on for a round: its report, and both sides with the player's own as
  // "self". With `areAwakened` the heroes stand on an equal footing.
  static Value roundParams(const Value& reply, int round, int campaignType, bool areAwakened);

 private:
  void endRound(Fight& fight, bool exited);
  void finishRound(Fight& fight, bool goesOn);
  void playNextRound(Fight& fight);
  void endSeries(Fight& fight);

  int currentBattleRound_ = 0;
};

}  // namespace vyn
