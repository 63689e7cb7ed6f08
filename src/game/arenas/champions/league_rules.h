#pragma once

#include <cstdint>
#include <string>

// The groups and the hours of the champions league, for the client and the server alike. Its days
// count from 00:00 at UTC+8.
namespace vyn {

inline constexpr int leagueFightStage = 1;  // every other stage is the rest between two seasons
inline constexpr int leagueReach = 10;      // this many places below one's own can be challenged

// From 1 to 3; 0 for a level that is too low.
int leagueGroupOf(int level);
int leagueCube();  // the item that is the league's money

// The start of the day whose first win is rewarded.
int64_t leagueDayStart(int64_t now);
// Each day has a party time, in which protection is short.
bool isPartyTime(int64_t now);
int64_t partyProtection();
// For how many more seconds a player who was last attacked then is protected (0 for never).
int64_t protectionLeft(int64_t lastAttacked, int64_t now);

// The protection of one player as a window counts it down, by the game's clock.
class Protection {
 public:
  Protection() = default;
  Protection(int64_t lastAttacked, int64_t serverTime);

  // Once a second. The step that reaches 0 still shows it, and the next one ends the protection.
  void tick(bool isParty);
  bool isOn() const { return isOn_; }
  std::string text() const;  // "58:19"

 private:
  int64_t left_ = 0, updated_ = 0;
  bool isOn_ = false;
};

}  // namespace vyn
