#include "base/look_up.h"
#include "base/tables/battle_config.h"
#include "game/battle/rules/battle.h"
#include "game/battle/rules/field.h"

// How a wave is set up, and how it ends.
namespace vyn {
namespace {

// A fighter with full life keeps it full when a blessing raises the limit.
template <class Lay>
void bless(Fighter& fighter, Lay lay) {
  const bool isWhole = fighter.getHp() >= fighter.getHpLimit();
  lay();
  if (isWhole) fighter.setHp(fighter.getHpLimit());
}

}  // namespace

// -- The beginning

void Battle::beginWave() {
  Field& field = *field_;
  const bool isFirst = field.fighters.empty();
  field.frame = field.count = 0;
  if (!setup_.rules.isGuild) timeCount_ = 0;
  allFighterHurt_ = 0;
  phase_ = Phase::Fighting;

  clearFormation();
  if (isFirst) {
    for (const FighterRecord& record : setup_.teamA) {
      field.teamA.push_back(&field.newFighter(record, TeamType::A));
    }
  }
  initFormation();
  setFormationPosition(TeamType::A, isFirst);
  setFormationPosition(TeamType::B, true);
  updateZorder(field);
  field.forEveryone([&](Fighter& fighter) {
    if (isFirst || !fighter.isTeamA()) {
      field.tell(battleEvent::Joined{&fighter});
    } else if (!fighter.isDeath()) {
      field.tell(battleEvent::Placed{&fighter});
    }
  });
  updateFighters(isFirst);
  setChallengeConfig();
  blessFromSchool();
  field.tell(battleEvent::WaveBegan{wave_});
}

void Battle::clearFormation() {
  Field& field = *field_;
  auto leaves = [&](const Fighter* fighter) {
    const bool isSummonWhoStays =
        fighter->getSummonType() == summonMonsterType::Mirrow && !setup_.rules.isStory;
    const bool stays =
        fighter->isTeamA() && (fighter->isHero() || fighter->isPet() || isSummonWhoStays);
    if (!stays) field.tell(battleEvent::Left{fighter});
    return !stays;
  };
  std::erase_if(field.teamA, leaves);
  std::erase_if(field.teamB, leaves);
  field.yOrder.clear();
  field.deaths.clear();
}

void Battle::initFormation() {
  Field& field = *field_;
  for (Fighter* fighter : field.teamA) {
    if (fighter->isDeath()) continue;
    fighter->init();
    fighter->resumeIdle();
  }
  for (const FighterRecord& record : nth(setup_.waves, wave_)) {
    field.teamB.push_back(&field.newFighter(record, TeamType::B));
  }
  // The leader is the last one listed, wherever it will stand.
  if (!field.teamB.empty()) field.teamB.back()->isLeader_ = setup_.challenge.hasLeader();
  for (const FighterRecord& record : setup_.petsB) {
    field.teamB.push_back(&field.newFighter(record, TeamType::B));
  }
}

void Battle::setFormationPosition(int teamType, bool sort) {
  Fighters& side = field_->team(teamType);
  // The fighters of a report that doesn't record how it was fought are in their order already.
  const bool isOrdered =
      !side.empty() && side[0]->record().reportDieCount && setup_.rules.end != EndRule::MainRoles;
  if (sort && !isOrdered) {
    std::ranges::stable_sort(side, {}, [](const Fighter* fighter) {
      return std::pair(!fighter->isMainRole(), fighter->record().distance);
    });
  }
  // A fallen fighter keeps its key, but leaves no gap in the line.
  int slot = 0;
  for (size_t i = 0; i < side.size(); ++i) {
    side[i]->fighterIndex = fighterKey(teamType, i + 1);
    if (side[i]->isDeath()) continue;
    ++slot;
    setFormation(*side[i], slot, (teamType == TeamType::A ? 11 : 12) - 2 * slot);
    field_->yOrder.push_back(side[i]);
  }
}

// Two rows that wait beyond the edge, the odd slots in the upper one.
void Battle::setFormation(Fighter& fighter, int slot, double offset) {
  constexpr double slotWidth = 160, rowHeight = 90, belowMiddle = 50, runUp = 100;
  const Spot stage = setup_.rules.stage;
  const bool hasEntrance = fighter.record().enterSkill > 0 && field_->frame == 0 &&
                           fighter.hasSkill(fighter.record().enterSkill);
  const double outside = hasEntrance ? runUp : slotWidth * slot;
  fighter.position = {fighter.entersFromLeft ? -outside : stage.x + outside,
                      stage.y / 2 - belowMiddle + offset - rowHeight * ((slot - 1) % 2)};
  fighter.flipX(!fighter.entersFromLeft);
  fighter.entry = hasEntrance ? Fighter::Entry::Rushing : Fighter::Entry::Walking;
  setFormationDelay(fighter, slot);
}

void Battle::setFormationDelay(Fighter& fighter, int slot) {
  const BattleConfigTable& config = *tables::battleConfig;
  const double delay = nth(config.skillDelayQueue, slot),
               walk = nth(config.formationWalkQueue, slot);
  if (walk > 0 && !setup_.rules.isStory) {
    fighter.setFormationDelay(delay, walk);
  } else {
    fighter.setFormationDelay(delay);
  }
}

// Passive skills come first: they raise the limit to which life is filled.
void Battle::updateFighters(bool isFirst) {
  Field& field = *field_;
  field.forEveryone([&](Fighter& fighter) { setBuffSkill(field, fighter); });
  field.forEveryone([&](Fighter& fighter) {
    const bool isNew = isFirst || !fighter.isTeamA();
    if (!fighter.isDeath() && (isNew || setup_.rules.isGuild)) fighter.setHp(fighter.getHpLimit());
    if (isNew) takeCarriedLife(fighter);
    if (fighter.isDefeated()) return;
    if (isNew) return addModeBuffs(fighter);
    addUntimedBuffs(field, fighter.record().buffs, fighter, fighter);
  });
}

void Battle::addModeBuffs(Fighter& fighter) {
  bless(fighter, [&] { addUntimedBuffs(*field_, fighter.record().buffs, fighter, fighter); });
}

void Battle::takeCarriedLife(Fighter& fighter) {
  const FighterRecord& record = fighter.record();
  if (record.hp) fighter.setHp(std::max(*record.hp, 0.0));
  if (!fighter.isDeath()) return;
  fighter.dieCount = 0;
  fighter.setPose(Pose::Dead);
  if (record.risesAgain && fighter.canReborn()) {
    fighter.reviveCount = field_->frame + tables::battleConfig->reviveCount;
  } else {
    fighter.init();
    fighter.hasFallen = true;
  }
}

void Battle::blessFromSchool() {
  if (!setup_.school) return;
  if (!school_) school_ = &field_->newFighter(setup_.school->record, TeamType::B);
  school_->fighterIndex = "C|1";
  const SchoolFighter& school = *setup_.school;
  field_->forEveryone([&](Fighter& fighter) {
    const bool storms = fighter.isTeamA();
    if (fighter.isDeath() || (storms ? school.inspireBuffLev : school.buffType) <= 0) return;
    bless(fighter, [&] {
      for (int id : storms ? std::vector{INSPIRE_BUFF, INSPIRE_MAGIC_BUFF}
                           : std::vector{SCHOOL_BUFF_BASE + school.buffType}) {
        Buff buff(id, 0, storms ? school.inspireBuffLev : 1, 0, school_, &fighter);
        buff.setYongJiu();
        fighter.addBuff(buff);
      }
    });
  });
}

// -- The end

void Battle::checkEnds() {
  if (setup_.rules.end == EndRule::ByMode) return;
  if (phase_ == Phase::WaveCleared && autoA()) beginWalk();
  if (phase_ != Phase::Fighting || hasBeenDecided()) return;

  if (setup_.rules.timeLimit > 0 && timeLeft() <= 0) {
    timeOut();
  } else if (checkEnd(TeamType::A)) {
    winWave();
  } else if (checkEnd(TeamType::B)) {
    clear();
    cheer(TeamType::B);
    finish(Outcome::Lost);
  }
}

// The first enemy to fall decides the fight. Nobody cheers, since others still stand.
bool Battle::hasBeenDecided() {
  const std::optional<DecidingFall>& deciding = setup_.rules.deciding;
  if (!deciding || wave_ != deciding->wave) return false;
  bool isWon = false, isOver = false;
  for (const Fighter* enemy : field_->teamB) {
    isOver |= enemy->isDeath();
    isWon |= enemy->isDeath() && enemy->getTableID() == deciding->monster;
  }
  if (isOver) finish(isWon ? Outcome::Won : Outcome::Lost);
  return isOver;
}

bool Battle::checkEnd(int winner) const {
  const BattleRules& rules = setup_.rules;
  const Fighters& losers = winner == TeamType::A ? field_->teamB : field_->teamA;
  if (rules.end == EndRule::MainRoles) {
    return std::ranges::none_of(losers,
                                [](auto* f) { return f->isMainRole() && !f->isDefeated(); });
  }
  if (!std::ranges::all_of(losers, &Fighter::isDefeated)) return false;
  auto waits = [](const Fighter* fighter) { return fighter->isDeath() && fighter->canReborn(); };
  if (rules.isGuild && std::ranges::any_of(field_->teamB, waits)) return false;
  return rules.isStory || std::ranges::none_of(field_->teamA, waits);
}

void Battle::timeOut() {
  if (setup_.rules.rebornAtTimeout) {
    for (Fighter* fighter : field_->teamB) fighter->forceReborn();
    for (Fighter* fighter : field_->teamA) fighter->forceReborn();
  }
  finish(Outcome::TimedOut);
}

void Battle::winWave() {
  if (wave_ >= waveCount() || setup_.rules.isReportBattle) {
    clear();
    cheer(TeamType::A);
    return finish(Outcome::Won);
  }
  phase_ = Phase::WaveCleared;
  field_->tell(battleEvent::WaveCleared{});
  // On auto they recover here, before clear() takes their buffs.
  if (autoA()) beginWalk();
  clear();
}

void Battle::cheer(int teamType) {
  for (Fighter* fighter : field_->team(teamType)) {
    if (!fighter->isDeath()) fighter->setPose(Pose::Win);
  }
}

void Battle::beginWalk() {
  phase_ = Phase::Walking;
  field_->tell(battleEvent::WalkBegan{});
  reMpHp();
}

void Battle::reMpHp() {
  field_->forEveryone([this](Fighter& fighter) {
    if (fighter.isDeath()) return;
    const double hp = fighter.getHp(), energy = fighter.getEnergy();
    fighter.checkReHpMp();
    field_->tell(
        battleEvent::RecoveryFloat{&fighter, fighter.getHp() - hp, fighter.getEnergy() - energy});
  });
}

void Battle::clear() {
  Field& field = *field_;
  removeBlackLayer(field);
  clearUnits(field);
  field.forEveryone([](Fighter& fighter) {
    // The pending skills of the fallen are timed by this wave's frames, so they are dropped.
    if (fighter.isDeath()) return fighter.specialSkills.clear();
    fighter.init();
    if (fighter.pose() == Pose::Run) fighter.resumeIdle();
  });
}

}  // namespace vyn
