#pragma once

#include "game/guide/guide_window_base.h"
#include "walks/playthrough.h"

namespace vyn {

class BaseSelectTeamWindow;

// A player who knows nothing of the game: taps where the guide points, reads what is said, fires
// the skills that are ready, and goes back home where no guide leads on.
class Beginner {
 public:
  explicit Beginner(Playthrough& game) : game_(game) {}

  // Starts the app, and leaves everything open that comes after the login.
  void logIn();
  // Takes the next action. Returns false at home, when nothing is asked of the player. It waits
  // `patience` turns for a guide that may still come.
  bool takeTurn(int patience = 16);
  // Of the campaign. Nothing happens where it can't be entered.
  void enterNextStage();
  // Puts each hero who can fight where there is still room in the team, or in that of each round.
  void chooseTeam();
  // A player who is free goes to the next stage of the campaign, or else stops. Throws when nothing
  // gets any further, and says where it is stuck.
  void playUntil(const std::function<bool()>& isThere, bool fightsOn = true);

  // The guide's light or words on the screen.
  static Ref<GuideWindowBase> guide();
  static bool isGuided() { return static_cast<bool>(guide()); }

 private:
  bool answerWindow();
  void fight();
  void fillTeam(const BaseSelectTeamWindow& team, int first, int rows);

  Playthrough& game_;
  std::string seen_;
  int idleTurns_ = 0;
};

}  // namespace vyn
