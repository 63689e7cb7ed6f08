#pragma once

#include "game/battle/view/battle_view.h"

namespace vyn {

// The target of the caster's energy skill for a finger on the field. With nobody to choose, only
// the facing is set.
Aim aimAt(const Battle& battle, const Fighter& caster, Spot finger);

// Shows the player's aim while a finger is dragged from a hero's avatar over the field: a line to
// the target, the circle of an area, or an arrow.
class SkillAim : public Node {
 public:
  // Adds itself to the view's field.
  SkillAim(const Battle& battle, BattleView& view);

  const Fighter* caster() const { return caster_; }  // null unless the player aims
  // Points are in world coordinates.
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
