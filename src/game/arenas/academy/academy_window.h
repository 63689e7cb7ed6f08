#pragma once

#include "base/windows/base_window.h"
#include "game/arenas/academy/academy_arena.h"

namespace vyn {

// The academy arena's map. Before the battle, players sign up here. During it, a tap on one of
// the player's lands opens the command window, which comes back here for the choice of a target.
class AcademyArenaWindow : public BaseWindow {
 public:
  enum class Act { Attack = 1, Move };
  // Until a command is accepted or `from` is tapped again, taps on lands choose where the teams go.
  void setAct(Act act, int from, std::vector<int> teams);
  void updateBottom();
  void updateArrow();
  void updateBaseTeamNum();

 private:
  struct Choice {
    Act act;
    int from, round;
    std::vector<int> teams, targets;
  };

  void willOpen(const Value& params) override;
  void loadState(Done loaded) override { arena_.getInfo(loaded); }
  void showState() override;
  Value subject() const override { return static_cast<int>(arena_.stage); }
  void willClose(const Value& params) override;

  void buildMap();
  void drag(engine::Touch& touch);
  void moveMap(Point by);
  void setMapScale(int scale);
  Ref<Node> landNode(int land) const;  // empty for a land that the map lacks

  void clearStage();
  void showSignUp(bool isOpen);
  void openDetail();
  void initBottom();
  void initBattle();
  void showBars(bool shown);
  std::set<int> initFog();  // returns the regions that can be seen
  void showLand(int land, Node& node, bool isSeen);
  void addTeamCount(int land, Point at);
  void addProduction(int land, Point at);

  void tapLand(int land);
  int priceOf(int target) const;  // in action points, for all chosen teams
  void addPrice(int target, Point at);
  std::string_view objectionTo(int target) const;  // the key of its text; empty for none
  void endChoice();
  void continueWith(const Choice& begun);
  void light(int land);  // and no other; 0 for none

  AcademyArena& arena_ = model<AcademyArena>();
  Ref<Node> map_;
  Ref<Label> baseTeamNum_;
  int mapScale_ = 1;
  Point zoomPosition_{-640, -320};
  std::optional<Choice> choice_;
  int lit_ = 0;  // the land whose teams get orders
  bool hidesBars_ = false;
};

}  // namespace vyn
