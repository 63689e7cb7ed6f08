#include "base/tables/battle_config.h"
#include "game/battle/rules/field.h"
#include "game/battle/rules/select_target.h"

// How fighters enter the field, walk up to each other, step apart and are pushed about.
namespace vyn {
namespace {

constexpr double beyondTheEdge = 100;

void stopWalking(Fighter& fighter) {
  if (fighter.pose() == Pose::Run) fighter.resumeIdle();
  fighter.walksUntil = 0;
}

void walkAhead(Fighter& fighter, double step) {
  fighter.walk();
  fighter.position.x += step * fighter.facing();
}

void playEntrance(Field& field, Fighter& fighter) {
  const SkillRow& skill = skillRow(fighter.record().enterSkill);
  if (field.frame < skill.enterDuration) {
    walkAhead(fighter, skill.enterSpeed);
  } else if (fighter.entry == Fighter::Entry::Rushing) {
    stopWalking(fighter);
    fighter.entry = Fighter::Entry::Landing;
    fighter.queueSpecialSkill(skill.id);
  } else if (field.frame > skill.enterDelayDuration) {
    fighter.entry = Fighter::Entry::Done;
  }
}

void approach(Field& field, Fighter& fighter) {
  const Fighter* target = minDistanceTarget(fighter, field.foes(fighter));
  if (!target) return stopWalking(fighter);
  const int direction = target->getX() < fighter.getX() ? -1 : 1;
  if (!fighter.buffMove) fighter.flipX(direction < 0);
  const double reach = fighter.getDistance(), gap = fighter.distanceTo(*target);
  if (reach == 0 || gap < reach || field.frame < fighter.adjustsYUntil) return stopWalking(fighter);
  fighter.walk();
  fighter.position.x += direction * std::min(fighter.getCurrentSpeed(), gap);
}

void runAway(Field& field, Fighter& fighter) {
  constexpr double speed = 10;
  if (fighter.getX() < field.rules.stage.x + beyondTheEdge) {
    fighter.flipX(false);
    return walkAhead(fighter, speed);
  }
  fighter.isEscaping = false;
  fighter.removeBuffByID(ESCAPE_HOLD_BUFF);
  fighter.setMinHpValue(0);
  fighter.updateHp(0);
  playDie(field, fighter);
}

void checkMove(Field& field, Fighter& fighter) {
  if (fighter.isDeath()) return;
  if (fighter.isEscaping) return runAway(field, fighter);
  if (fighter.has(BuffFlag::MoveUnable | BuffFlag::Affected) || fighter.isSkillMove() ||
      fighter.unableMove || fighter.manualDirection) {
    return stopWalking(fighter);
  }
  switch (fighter.entry) {
    case Fighter::Entry::Rushing:
    case Fighter::Entry::Landing:
      return playEntrance(field, fighter);
    case Fighter::Entry::Walking:
      if (!fighter.isWalked2Position()) {
        fighter.flipX(!fighter.entersFromLeft);
        return walkAhead(fighter, fighter.getCurrentSpeed());
      }
      fighter.entry = Fighter::Entry::Done;
      return;
    case Fighter::Entry::Done:
      return approach(field, fighter);
  }
}

// An insertion sort, since the list is nearly always in order already.
template <class Before>
void keepSorted(Fighters& list, Before before) {
  for (size_t i = 1; i < list.size(); ++i) {
    for (size_t at = i; at > 0 && before(*list[at], *list[at - 1]); --at) {
      std::swap(list[at], list[at - 1]);
    }
  }
}

void adjustY(Field& field, const Fighters& team) {
  Fighters order;
  order.reserve(team.size());
  for (Fighter* fighter : team) {
    if (!fighter->isDeath() && !fighter->has(BuffFlag::Affected)) order.push_back(fighter);
  }
  keepSorted(order, [](const Fighter& a, const Fighter& b) { return a.getY() < b.getY(); });

  const Spacing& spacing = field.rules.spacing;
  const bool isStory = field.rules.isStory;
  auto crowd = [&](const Fighter& lower, const Fighter& upper) {
    return lower.distanceTo(upper) < spacing.dx && upper.getY() - lower.getY() < spacing.dy;
  };
  for (size_t i = 0; i < order.size(); ++i) {
    Fighter& fighter = *order[i];
    const bool isBusy = isStory && (fighter.unableMove || fighter.buffMove);
    if (fighter.isMoveUnable() || fighter.isSkillMove() || isBusy) continue;

    double step = 0;
    if (i == 0) {
      const double room = fighter.getY() - spacing.floorY;
      if (order.size() > 1 && crowd(fighter, *order[1]) && room > 0) {
        step = -std::min(fighter.getBasicSpeed(), room);
      }
    } else if (const Fighter& below = *order[i - 1]; crowd(below, fighter)) {
      const bool belowMakesWay = field.frame < below.adjustsYUntil && below.adjustYSpeed <= 0;
      if (isStory ? !belowMakesWay : below.getY() < spacing.ceilingY)
        step = fighter.getBasicSpeed();
    }
    if (step == 0) continue;
    fighter.position.y += step / spacing.scale;
    fighter.adjustYSpeed = step;
    // This takes the fighter's time only in the story fight. Elsewhere no rule looks at y, so a
    // hidden fight may do it less often.
    if (isStory) fighter.adjustsYUntil = field.frame + 1;
  }
}

// A push ends at the edge of the field.
double clampToField(const Field& field, const Fighter& fighter, double step) {
  const double min = fighter.figure().width / 2, max = field.rules.stage.x - min;
  if (step < 0 && fighter.getX() + step < min) return min - fighter.getX();
  if (step > 0 && fighter.getX() + step > max) return max - fighter.getX();
  return step;
}

}  // namespace

void checkState(Field& field) {
  field.forEveryone([&](Fighter& fighter) {
    if (fighter.isDeath() || !fighter.unableMove || field.frame <= *fighter.unableMove) return;
    fighter.unableMove = {};
    fighter.walksUntil = fighter.adjustsYUntil = 0;
  });
}

void adjustYs(Field& field) {
  constexpr int firstTick = 30, hiddenPeriod = 10;
  const bool isDue =
      field.count >= firstTick && (field.isWatched || field.count % hiddenPeriod == 0);
  if (!isDue && !field.rules.isStory) return;
  for (const Fighters* team : {&field.teamA, &field.teamB}) {
    adjustY(field, *team);
    updateZorder(field);
  }
}

void updateZorder(Field& field) {
  if (!field.isWatched) return;
  Fighters& order = field.yOrder;
  keepSorted(order, [](const Fighter& a, const Fighter& b) { return a.getY() > b.getY(); });
  if (field.rules.isStory) return;
  // Two fighters at the same height mustn't take turns at being in front.
  constexpr double nudge = 0.01;
  for (size_t i = 1; i < order.size(); ++i) {
    if (order[i]->getY() == order[i - 1]->getY()) order[i]->position.y -= nudge;
  }
}

void checkMoves(Field& field) {
  field.forEveryone([&](Fighter& fighter) { checkMove(field, fighter); });
}

void updatePositions(Field& field) {
  field.forEveryone([&](Fighter& fighter) {
    if (fighter.isSkillMove()) {
      fighter.position.x += clampToField(field, fighter, fighter.moveStack.front());
      fighter.moveStack.pop_front();
    }
    if (const Spot step = fighter.buffDisplacement(); step != Spot()) {
      fighter.position = fighter.position + Spot{clampToField(field, fighter, step.x), step.y};
      fighter.buffMove = true;
      updateZorder(field);
    }
    if (!fighter.isBuffMove()) fighter.buffMove = false;
  });
}

bool walkToNextWave(Field& field) {
  // Even a fighter who is rooted to the spot must get there.
  constexpr double minSpeed = 4;
  bool allHaveLeft = true;
  for (Fighter* fighter : field.teamA) {
    if (fighter->isDeath()) continue;
    allHaveLeft = allHaveLeft && fighter->getX() > field.rules.stage.x + beyondTheEdge;
    fighter->flipX(false);
    const double speed = fighter->getCurrentSpeed() * tables::battleConfig->speedAccelerate;
    walkAhead(*fighter, std::max(speed, minSpeed));
  }
  return allHaveLeft;
}

}  // namespace vyn
