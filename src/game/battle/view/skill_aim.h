#pragma once

#include "game/battle/view/battle_view.h"

namespace vyn {

// Whom or what the caster's energy skill is pointed at by a finger on the field. Nothing is set
// but its facing when there is nobody to choose.
Aim aimAt(const Battle& battle, const Fighter& caster, Spot finger);

// Shows the player's aim while a finger is dragged from a hero's avatar over the field: a line to
// the target, the circle of an area, or an arrow.
class SkillAim : public Node {
 public:
  // It stands on the view's field from now on.
  SkillAim(const Battle& battle, BattleView& view);

  const Fighter* caster() const { return caster_; }  // null unless the player aims
  // The points are the world's.
  void manulTargetBegin(const Fighter& caster, Point finger);
  void manualTarget(Point finger);
  Aim manulTargetEnd();

 private:
  Sprite& addMark(const char* name, const char* picture);
  void hideMarks();
  void showLine(const Fighter& target);
  void showCircle(Spot middle);
  void showArrow(bool toTheLeft);

  const Battle& battle_;
  BattleView& view_;
  Ref<Sprite> line_, casterMark_, targetMark_, circle_, arrow_;
  const Fighter* caster_ = nullptr;
  Point start_;
  Aim aim_;
};

}  // namespace vyn
