#pragma once

#include <set>

#include "base/widgets/mixed_rows.h"
#include "game/guild/war/war_view.h"

namespace vyn {

// One path: the player's teams on it and the mates who have sent some. Until the teams march, more
// can be sent from the panel at its side. Its params are `path` and `isWalking`.
class GuildWarPathWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  // For windows that have changed the player's teams.
  void updateLeftList();
  void updateRightList();

 private:
  std::vector<int> teamsOn(int path) const;
  MixedRow ownTeamRow(int teamId);
  MixedRow groupRow(int path);
  MixedRow pickRow(int teamId);
  void showPanel(bool isOpen);
  void send();

  GuildWar& war_ = model<GuildWar>();
  int path_ = 0;
  bool isWalking_ = false;
  int rightPath_ = 0;  // whose teams the panel lists; 0 for the free ones
  std::set<int> selected_;
};

}  // namespace vyn
