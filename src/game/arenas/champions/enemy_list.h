#pragma once

#include "base/windows/base_window.h"
#include "game/arenas/champions/champions_league.h"

namespace vyn {

// The players of the group in the league's window, each with the protection that is left. A tap on
// one opens that player's card.
class LeagueEnemyList {
 public:
  // The window has the list "list_rank", a little more than four rows high.
  explicit LeagueEnemyList(BaseWindow& window) : window_(window) {}

  // Restarts all protections. `group` chooses the colours.
  void show(const LeagueInfo& info, int group, int64_t now);  // by the league's clock
  void scrollToOwnRow();
  void tick(bool isParty);  // once a second

 private:
  struct Row {
    LeagueInfo::Enemy enemy;
    Protection protection;
  };

  void createRankItem(LayoutHost& cell, size_t index);
  static void showProtection(LayoutHost& cell, const Row& row);
  void meet(size_t index);  // asks for the player's team, and shows the card
  // Moves the list so that whole rows show, this one among them. Returns where it is then.
  Point snapTo(size_t index);

  BaseWindow& window_;
  std::vector<Row> rows_;
  int group_ = 0, ownRank_ = 0;
  float rowHeight_ = 1;
};

}  // namespace vyn
