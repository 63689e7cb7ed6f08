#pragma once

#include "base/windows/base_window.h"
#include "game/arenas/champions/champions_league.h"

namespace vyn {

// The players of the group in the league's window, each with the protection that is left. A tap on
// one opens that player's card, and its button leads to the choice of a team at once.
class LeagueEnemyList {
 public:
  // The window has the list "list_rank", a little more than four rows high.
  explicit LeagueEnemyList(BaseWindow& window) : window_(window) {}

  // All protections begin anew. `group` chooses the colours.
  void show(const LeagueInfo& info, int group, int64_t now);  // by the league's clock
  void showDefence(const std::vector<int>& ids);              // in the player's own row
  void scrollToOwnRow();
  void tick(bool isParty);  // once a second

 private:
  struct Row {
    LeagueInfo::Enemy enemy;
    Protection protection;
  };

  void createRankItem(LayoutHost& cell, size_t index);
  bool isWorthAFight(const LeagueInfo::Enemy& enemy) const;
  void showProtection(LayoutHost& cell, const Row& row) const;
  static void showTeam(Node& place, const std::vector<int>& heroes);
  // Asks for the player's team, and goes on with the params of the window "champions_rank".
  void meet(size_t index, std::function<void(const Value& params)> goOn);
  // Moves the list so that whole rows show, this one among them. Answers where it then stands.
  Point snapTo(size_t index);

  BaseWindow& window_;
  std::vector<Row> rows_;
  int group_ = 0, ownRank_ = 0;
  float rowHeight_ = 1;
};

}  // namespace vyn
