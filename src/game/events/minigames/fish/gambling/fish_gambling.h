#pragma once

#include "game/activities/centre/event_model.h"
#include "game/events/minigames/fish/fish_misc.h"
#include "game/events/minigames/fish/gambling/fish_calendar.h"
#include "names/mid.h"

namespace vyn {

// Betting on the fights of the Reef League. Matches are counted from 1 to 21, and sides are 1
// (left, blue) and 2 (right, purple).
class FishGambling : public EventModel {
 public:
  FishGambling();

  int64_t now() const;                                 // seconds since the league's start
  fishCalendar::Side side(int match, int side) const;  // fish 0: not drawn yet
  std::pair<double, double> odds(int match) const;
  int64_t stake(int match, int side) const;  // the player's own
  int winner(int match) const;               // 0 while nobody has won
  int round() const;                         // of the current match; 0 before the first

  int64_t silver() const;
  bool canBet(int match) const;

  void loadInfo(Done done);
  void loadPools(Done done);
  void bet(int match, int side, int64_t coins, Done done);
  void buyCoins(int64_t count, Done done);
  void pledge(int item, int64_t count, Done done);
  Request<> loadRank{
      *this, mid::FISH_FIGHT_RANK, {}, [this](const Value& reply) { ranks_ = reply; }};
  const Value& ranks() const { return ranks_; }  // as they were loaded last
  // Replays a match's fight in a scene of its own. Old matches may have no replay any more.
  void watch(int match);

 private:
  const Value& of(const char* part, int match) const;

  int64_t start_ = 0;
  Value info_;  // fish_fight_info
  Value ranks_;
};

}  // namespace vyn
