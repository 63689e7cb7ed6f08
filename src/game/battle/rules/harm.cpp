#include "base/tables/battle_config.h"
#include "game/battle/rules/field.h"
#include "game/battle/rules/fighter/spirit_suits.h"
#include "game/battle/rules/select_target.h"
#include "names/AttackType.h"
#include "names/BattleFloatType.h"
#include "names/SkillType.h"

// What a strike does to its target, and what happens to fighters who fall.
namespace vyn {
namespace {

using HitResult = AttackUnit::Result;

void showWord(Field& field, const Fighter& fighter, int floatType) {
  field.tell(battleEvent::WordFloat{&fighter, floatType});
}

void hurtSkillEffect(Field& field, const AttackUnit& unit) {
  if (!unit.skill.hasHurtEffect) return;
  field.tell(battleEvent::HurtEffect{&unit.fighter, unit.target, unit.skill.id});
}

void giveEnergy(Field& field, Fighter& target, double amount) {
  if (amount == 0) return;
  target.addMp(amount);
  field.tell(battleEvent::EnergyFloat{&target, amount});
}

// -- Breaking a skill off

void breakSkill(Field& field, Fighter& fighter) {
  if (fighter.isCreatingUnits()) showWord(field, fighter, BattleFloatType::BREAK);
  fighter.skillIsBreak();
}

void stagger(Fighter& fighter) {
  fighter.setBreakInterval();
  fighter.attacked();
}

// Breaks off the fighter's skill if buffs with these flags forbid its kind.
void checkSkillBreak(Field& field, Fighter& fighter, unsigned flags) {
  auto breakOff = [&] {
    breakSkill(field, fighter);
    if (fighter.currentUnit)
      field.tell(battleEvent::BeamCut{std::exchange(fighter.currentUnit, 0)});
  };
  if ((flags & BuffFlag::AdUnable) && !fighter.isAdBreakImmortal()) {
    stagger(fighter);
    if (fighter.getNextSkill().type == AttackType::AD) breakOff();
  }
  if (flags & BuffFlag::ApUnable) {
    const int type = fighter.getNextSkill().type;
    if (type == AttackType::AP || type == AttackType::CURE) breakOff();
  }
}

void breakByBlow(Field& field, const AttackUnit& unit, double harm) {
  Fighter& target = *unit.target;
  const bool isHeavy =
      harm > target.getHpLimit() * SHOW_HURT_EFFECT_RATE && !target.isEnergySkill();
  if (!(isHeavy || unit.skill.forceBreak) || target.isAdBreakImmortal()) return;
  stagger(target);
  breakSkill(field, target);
  if (unit.skill.hitMove == 0) return;
  const int away = unit.fighter.getX() > target.getX() ? -1 : 1;
  target.pushMoveStack(unit.skill.hitMoveTime, away * unit.skill.hitMove);
}

// -- Skills with rules of their own

void counterHelix(Field& field, Fighter& target) {
  if (!target.hasSkill(AXE_HELIX) || target.specialInterval > 0 || target.isCreatingUnits()) return;
  if (field.dice.chance(tables::battleConfig->helixRate)) target.queueSpecialSkill(AXE_HELIX);
}

void changePlaces(Field& field, Fighter& fighter, Fighter& target) {
  std::swap(fighter.position, target.position);
  fighter.flipX(target.getX() < fighter.getX());
  target.flipX(fighter.getX() < target.getX());
  field.tell(battleEvent::Placed{&fighter});
  field.tell(battleEvent::Placed{&target});
  if (!fighter.hasSkill(REVENGE_SKILL_GREEN)) return;
  fighter.playNext(REVENGE_SKILL_GREEN);
  fighter.manualTargets = Fighters{&target};
  fighter.leftInterval = 10;
}

void copyHarm(const AttackUnit& unit) {
  if (unit.skill.id != COPY_BUFFS || !unit.fighter.hasSkill(COPY_BUFFS_DHARM)) return;
  const bool hasRoom = std::ranges::all_of(unit.skill.buffs, [&](int buffID) {
    return unit.fighter.getBuffNumByID(buffID) < MAX_COPY_DHARMS;
  });
  if (hasRoom) unit.target->queueSpecialSkill(COPY_BUFFS_DHARM);
}

void holdBySuit(Field& field, Fighter& fighter, Fighter& target) {
  const std::optional<Buff> hold = rollHold(field, fighter, target);
  if (!hold) return;
  target.addBuff(*hold);
  checkSkillBreak(field, target, hold->row().flags);
}

// -- One strike

void applyCure(Field& field, const AttackUnit& unit, const HitResult& hit) {
  hurtSkillEffect(field, unit);
  unit.target->heal(hit.cure);
  if (hit.cure > 0) {
    field.tell(battleEvent::HpFloat{unit.target, hit.cure, hit.isBaoJi, AttackType::CURE});
  }
  giveEnergy(field, *unit.target, hit.mp);
}

// Reduces the hit by what immortality and shields block; true if that is all of it.
bool wardOff(Fighter& target, int attackType, HitResult& hit) {
  if (target.isImmortal(attackType)) {
    hit.harm = hit.xixue = 0;
    return true;
  }
  const auto [left, restored] = target.getDHarmBuff(hit.harm, attackType);
  const bool isAllTaken = left < hit.harm && left == 0;
  hit.harm = left;
  if (restored > 0) target.heal(restored);
  return isAllTaken;
}

// Returns the hit points lost.
double loseHp(Fighter& target, double harm, int attackType) {
  const double before = target.getHp(), lethal = harm - before;
  const bool isSaved = lethal > 0 && target.getLastDHarmBuff(lethal, attackType) <= 0;
  target.updateHp(isSaved ? 1 : std::max(before - harm, 0.0));
  const double lost = std::max(before - target.getHp(), 0.0);
  target.bearHarms += lost;
  target.hurtHp += lost;
  target.updateMP(lost);
  return lost;
}

// False if magic was blocked: then its buffs have no effect either.
bool applyBlow(Field& field, const AttackUnit& unit, HitResult hit) {
  Fighter &fighter = unit.fighter, &target = *unit.target;
  const int type = unit.skill.type;
  const bool isPhysical = type == AttackType::AD;
  if (isPhysical) counterHelix(field, target);
  if (hit.isShanBi) {
    showWord(field, target, BattleFloatType::MISS);
    return true;
  }

  giveEnergy(field, target, hit.mp);
  const bool isHeldOff = wardOff(target, type, hit);
  if (isHeldOff) {
    showWord(field, target,
             isPhysical ? BattleFloatType::AD_IMMORTAL : BattleFloatType::AP_IMMORTAL);
  }
  breakByBlow(field, unit, hit.harm);
  const double dealt = loseHp(target, hit.harm, type);
  fighter.harms += dealt;
  hurtSkillEffect(field, unit);
  if (unit.skill.id == REVENGE_SKILL) changePlaces(field, fighter, target);
  if (dealt > 0)
    field.tell(battleEvent::HpFloat{&target, -std::max(hit.harm, 1.0), hit.isBaoJi, type});
  if (!fighter.isDeath() && hit.xixue > 0) {
    fighter.heal(hit.xixue);
    field.tell(battleEvent::HpFloat{&fighter, hit.xixue, false, AttackType::CURE});
  }
  if (target.isDeath()) {
    playDie(field, target, &fighter);
  } else if (dealt > 0) {
    holdBySuit(field, fighter, target);
  }
  return isPhysical || !isHeldOff;
}

// A thrown fighter lands on the caster's farthest foe, unless the player has chosen a place.
void aimThrow(Field& field, const AttackUnit& unit, Buff& buff) {
  if (buff.row().removeSkill <= 0 || !buff.has(BuffFlag::Moves) || unit.manualPosition) return;
  Fighter& caster = unit.fighter;
  const Fighters farthest = selectTarget({TargetRule::B, 17}, {caster, field.own(caster),
                                                               field.other(caster), field.dice})
                                .targets;
  if (farthest.empty()) return;
  buff.resetYXChange(farthest[0]->getX() + (farthest[0] == unit.target ? 1 : 0));
}

// Returns whether they took hold.
bool applyBuffs(Field& field, AttackUnit& unit) {
  Fighter& target = *unit.target;
  AttackUnit::BuffInfo info = unit.getBuffInfo();
  if (!info.isBuffHit) showWord(field, target, BattleFloatType::BUFF_MISS);

  unsigned ownFlags = 0;
  for (Buff& buff : info.buffs) {
    if (!buff.isHit()) continue;
    aimThrow(field, unit, buff);
    if (buff.has(BuffFlag::AttackFriend)) breakSkill(field, target);
    target.addBuff(buff);
    ownFlags |= buff.row().flags;
  }
  checkSkillBreak(field, target, ownFlags);

  unsigned copiedFlags = 0;
  for (const Buff& buff : unit.getExtraBuffs()) {
    target.addBuff(buff);
    copiedFlags |= buff.row().flags;
  }
  checkSkillBreak(field, target, copiedFlags & ~(info.isBuffHit ? ownFlags : 0));
  copyHarm(unit);
  return info.isBuffHit;
}

void applyUnit(Field& field, AttackUnit& unit) {
  unit.isApply = true;
  if (!unit.target->isTargetable()) return;
  field.playSound(unit.skill.hitSound);
  const HitResult hit = unit.calculate();

  bool laysBuffs = unit.hasBuff();
  if (unit.skill.type == AttackType::CURE) {
    applyCure(field, unit, hit);
  } else if (unit.skill.type == AttackType::AD || unit.skill.type == AttackType::AP) {
    if (!applyBlow(field, unit, hit)) laysBuffs = false;
  }
  std::optional<bool> buffHit;
  if (laysBuffs && !unit.target->isDeath()) buffHit = applyBuffs(field, unit);
  field.tell(battleEvent::Hit{&unit.fighter, unit.target, unit.skill.id, hit.isShanBi, hit.isBaoJi,
                              hit.harm, hit.cure, hit.xixue, hit.mp, buffHit});
}

void playDrop(Field& field, const Fighter& fighter) {
  const FighterRecord& record = fighter.record();
  if (record.dropItems.empty() && record.dropMana <= 0) return;
  field.dropAwardCount += static_cast<int>(record.dropItems.size());
  field.dropManaCount += std::max(record.dropMana, 0);
  field.tell(battleEvent::Dropped{&fighter});
}

}  // namespace

void applyHarm(Field& field) {
  for (const std::shared_ptr<AttackUnit>& unit : field.hitUnits) {
    if (!unit->isApply && unit->applyCount < field.frame) applyUnit(field, *unit);
  }
  std::erase_if(field.hitUnits, [](auto& unit) { return unit->isApply && !unit->isFlying; });
}

void applyBuffHarm(Field& field) {
  const int period = static_cast<int>(tables::battleConfig->buffHarmBaseDuration);
  if (period < 1 || field.frame % period != 0) return;
  field.forEveryone([&](Fighter& fighter) {
    if (!fighter.isTargetable()) return;
    Fighter* caster = fighter.applyBuffHarm();
    if (!fighter.isDeath()) return;
    if (caster && !caster->isDeath()) {
      caster->addMp(KILL_RE_MP);
      showWord(field, *caster, BattleFloatType::KILLING);
    }
    playDie(field, fighter, caster);
  });
}

void playDie(Field& field, Fighter& fighter, Fighter* killer) {
  const bool willRise = fighter.canReborn();
  if (fighter.hasFallen || (willRise && fighter.reviveCount)) return;

  fighter.updateEnergyTo(0);
  if (fighter.initPosition) fighter.position.y = fighter.initPosition->y;
  if (fighter.isCreatingUnits() || fighter.isEnergySkill()) fighter.skillIsBreak();
  fighter.dieCount = field.count;
  fighter.hasFallen = !willRise;
  if (willRise) {
    fighter.reviveCount = field.frame + tables::battleConfig->reviveCount;
  } else {
    fighter.cleanAllBuffs();
    fighter.killer = killer;
    if (killer && fighter.isHero()) ++killer->killCount;
    field.deaths.push_back(&fighter);
  }
  fighter.setPose(Pose::Dead);
  field.tell(battleEvent::Died{&fighter, willRise});
  field.playSound(fighter.figure().deathSound);
  if (!willRise) playDrop(field, fighter);
}

void addUntimedBuffs(Field& field, const std::vector<int>& buffIDs, Fighter& caster,
                     Fighter& target) {
  const int skillID = caster.getEnergySkillID();
  for (int buffID : buffIDs) {
    Buff buff(buffID, field.frame, caster.getSkillLvByID(skillID).value_or(0), skillID, &caster,
              &target);
    buff.setIsHit(true);
    buff.setDirection(caster.getFlipX());
    target.addBuff(buff);
  }
}

void setBuffSkill(Field& field, Fighter& fighter) {
  if (fighter.isDeath()) return;
  for (int skillID : fighter.record().buffSkills) {
    const SkillRow& skill = skillRow(skillID);
    if (!fighter.hasSkill(skill.father)) continue;
    const int level = *fighter.getSkillLvByID(skill.father);
    auto give = [&](const Fighters& targets) {
      for (Fighter* target : targets) {
        for (int buffID : skill.buffs) {
          Buff buff(buffID, field.frame, level, skillID, &fighter, target);
          buff.setYongJiu();
          const bool isSpent = buff.has(BuffFlag::Revives) && target->hasReborned();
          if (!target->isDeath() && !isSpent) target->addBuff(buff);
        }
      }
    };
    const bool isForAll = skill.skillType == SkillType::BUFF_ALL;
    if (isForAll || skill.skillType == SkillType::BUFF_FRIEND) give(field.own(fighter));
    if (isForAll || skill.skillType == SkillType::BUFF_ENEMY) give(field.other(fighter));
    if (skill.skillType == SkillType::SELF_FUNCTION_BUFF) give({&fighter});
  }
}

}  // namespace vyn
