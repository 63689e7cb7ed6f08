#include "game/battle/rules/battle.h"

#include "base/console.h"
#include "base/look_up.h"
#include "game/battle/rules/field.h"
#include "game/battle/rules/select_target.h"
#include "names/ManualType.h"

namespace vyn {

Battle::Battle(BattleSetup setup, bool isWatched)
    : setup_(std::move(setup)),
      field_(std::make_unique<Field>(setup_.rules, setup_.seed, isWatched)),
      wave_(std::clamp(setup_.firstWave, 1, std::max(waveCount(), 1))) {
  beginWave();
}

Battle::Battle(Battle&&) noexcept = default;

Battle::~Battle() = default;

std::vector<BattleEvent> Battle::takeEvents() { return std::exchange(field_->events, {}); }

// -- A tick

void Battle::tick() {
  if (isEnded()) return;
  try {
    replayInputs();
    ++ticks_;
    checkEnds();
    if (!isEnded()) advance();
  } catch (const engine::Error& error) {
    error_ = error.what();
    console(error_);
    finish(Outcome::Lost);
  }
}

void Battle::advance() {
  ++field_->count;
  field_->forEveryone([](Fighter& fighter) { fighter.advancePose(); });
  if (phase_ == Phase::Fighting) {
    ++timeCount_;
    processChallengePerFrame();
    fightOneTick();
  } else if (phase_ == Phase::Walking && walkToNextWave(*field_)) {
    ++wave_;
    beginWave();
  }
}

void Battle::fightOneTick() {
  Field& field = *field_;
  if (field.spotlight && --*field.spotlight < 1) removeBlackLayer(field);
  if (!field.spotlight) {
    checkState(field);
    adjustYs(field);
    checkMoves(field);
  }
  checkAttacks(field);
  if (field.spotlight) return;
  checkUnits(field);
  applyHarm(field);
  applyBuffHarm(field);
  checkBuff();
  if (setup_.rules.isCountHurtNum) setTotalHurt();
  ++field.frame;
}

void Battle::checkBuff() {
  Field& field = *field_;
  field.forEveryone([](Fighter& fighter) {
    fighter.updateLeftInterval();
    fighter.updateBuffEffect();
  });
  field.forEveryone([&](Fighter& fighter) {
    fighter.updateBuffState();
    // Nobody can hit a pet: it falls with the last of its side.
    auto isDone = [](const Fighter* mate) { return mate->isPet() || mate->isDefeated(); };
    if (fighter.isPet() && std::ranges::all_of(field.own(fighter), isDone)) fighter.setHp(0);
    if (fighter.isDeath()) playDie(field, fighter);
  });
  updatePositions(field);
  checkSkillCircle(field);
}

void Battle::setTotalHurt() {
  field_->forEveryone([this](Fighter& fighter) {
    if (fighter.isDeath() || !fighter.isHero()) return;
    allFighterHurt_ += fighter.hurtHp;
    // What a paralysed fighter has lost is counted again in each tick.
    if (!fighter.isPause()) fighter.hurtHp = 0;
  });
}

// -- The player's actions

bool Battle::checkEnergySkill(const Fighter& fighter) const {
  return phase_ == Phase::Fighting && vyn::checkEnergySkill(*field_, fighter);
}

bool Battle::fireEnergySkill(const Fighter& fighter, const Aim& aim) {
  return take({ticks_, BattleInput::EnergySkill, fighter.id(), 0, aim});
}

void Battle::setAutoA(bool on) {
  take({ticks_, on ? BattleInput::AutoOn : BattleInput::AutoOff, 0, 0, {}});
}

void Battle::nextWave() { take({ticks_, BattleInput::NextWave, 0, 0, {}}); }

void Battle::giveEnergy(const Fighter& fighter, double amount) {
  take({ticks_, BattleInput::Energy, fighter.id(), amount, {}});
}

bool Battle::take(BattleInput input) { return !isReplay() && apply(input); }

void Battle::replayInputs() {
  const std::vector<BattleInput>& inputs = setup_.inputs;
  for (; replayed_ < inputs.size() && inputs[replayed_].tick <= ticks_; ++replayed_) {
    apply(inputs[replayed_]);
  }
  // Nobody is there to press the button.
  const bool isUnattended = isReplay() || !field_->isWatched;
  if (isUnattended && replayed_ == inputs.size()) apply({ticks_, BattleInput::NextWave, 0, 0, {}});
}

bool Battle::apply(const BattleInput& input) {
  if (isEnded()) return false;
  const Fighter* named = fighter(input.fighter);
  switch (input.kind) {
    case BattleInput::EnergySkill:
      if (!named || !fire(mutableFighter(*named), input.aim)) return false;
      break;
    case BattleInput::AutoOn:
    case BattleInput::AutoOff:
      field_->autoA = input.kind == BattleInput::AutoOn;
      break;
    case BattleInput::NextWave:
      if (phase_ != Phase::WaveCleared) return false;
      beginWalk();
      break;
    case BattleInput::Energy:
      if (!named || named->isDeath()) return false;
      mutableFighter(*named).addMp(input.amount);
      break;
  }
  inputs_.push_back(input);
  return true;
}

bool Battle::fire(Fighter& caster, const Aim& aim) {
  if (!caster.isTeamA() || !checkEnergySkill(caster) || caster.isEnergySkill()) return false;
  const bool isStory = setup_.rules.isStory;
  // In the story fight an interrupted skill is played again later.
  if (caster.isCreatingUnits() && !isStory) caster.skillIsBreak();
  caster.preUnits.clear();
  caster.initEnergySkill();
  caster.hasUseSkill = isStory;
  if (isStory && caster.manualType() != ManualType::None) addBlackLayer(*field_, caster);

  caster.manualTargets.reset();
  if (aim.targets) {
    caster.manualTargets.emplace();
    for (int id : *aim.targets) {
      if (const Fighter* target = fighter(id))
        caster.manualTargets->push_back(&mutableFighter(*target));
    }
  }
  caster.manualPosition = aim.position;
  caster.manualDirection = aim.isDirection;
  if (aim.faceLeft) caster.flipX(*aim.faceLeft);
  return true;
}

// -- The state of the fight

bool Battle::isWin() const {
  return outcome_ == Outcome::Won && !std::ranges::all_of(field_->teamA, &Fighter::isDeath);
}

bool Battle::autoA() const { return field_->autoA; }

int Battle::count() const { return field_->count; }

int Battle::frame() const { return field_->frame; }

bool Battle::isEnergySkilling() const { return field_->spotlight.has_value(); }

int Battle::dropAwardCount() const { return field_->dropAwardCount; }

int Battle::dropManaCount() const { return field_->dropManaCount; }

std::vector<const Fighter*> Battle::team(int teamType) const {
  const Fighters& side = field_->team(teamType);
  return {side.begin(), side.end()};
}

std::vector<const Fighter*> Battle::yOrder() const {
  return {field_->yOrder.begin(), field_->yOrder.end()};
}

const Fighter* Battle::fighter(int id) const { return nth(field_->fighters, id).get(); }

Fighter& Battle::mutableFighter(const Fighter& fighter) const {
  if (this->fighter(fighter.id()) != &fighter)
    throw engine::Error("the fighter belongs to another battle");
  return *nth(field_->fighters, fighter.id());
}

const Fighter* Battle::getFighterByIndex(std::string_view key) const {
  const Fighters& side = field_->team(key.starts_with('A') ? TeamType::A : TeamType::B);
  auto found = std::ranges::find(side, key, &Fighter::fighterIndex);
  return found == side.end() ? nullptr : *found;
}

const Fighter* Battle::getNearestTarget(const Fighter& fighter) const {
  return minDistanceTarget(fighter, field_->foes(fighter));
}

std::vector<Battle::Missile> Battle::missiles() const {
  std::vector<Missile> shown;
  auto show = [&](int unit, const Fighter& caster, const SkillRow& skill, const Flight& flight) {
    shown.push_back({unit, &caster, skill.id, flight.at, flight.rotation, flight.direction() < 0});
  };
  for (const std::shared_ptr<AttackUnit>& unit : field_->flyingUnits) {
    if (unit->isShown) show(unit->id, unit->fighter, unit->skill, unit->flight);
  }
  for (const MoveUnit& unit : field_->moveUnits) {
    if (unit.skill->hasUnitEffect) show(unit.id, *unit.fighter, *unit.skill, unit.flight);
  }
  return shown;
}

// -- For modes

const Fighter& Battle::join(FighterRecord record, int teamType, Spot at, bool faceLeft, int slot) {
  Fighter& fighter = field_->join(std::move(record), teamType, at);
  fighter.flipX(faceLeft);
  fighter.entry = Fighter::Entry::Done;
  setFormationDelay(fighter, slot);
  setBuffSkill(*field_, fighter);
  fighter.setHp(fighter.getHpLimit());
  takeCarriedLife(fighter);
  if (!fighter.isDeath()) addModeBuffs(fighter);
  updateZorder(*field_);
  return fighter;
}

void Battle::place(const Fighter& fighter, Spot at) {
  mutableFighter(fighter).position = at;
  field_->tell(battleEvent::Placed{&fighter});
}

void Battle::addBuffs(const Fighter& target, const std::vector<int>& buffIDs,
                      const Fighter& caster) {
  addUntimedBuffs(*field_, buffIDs, mutableFighter(caster), mutableFighter(target));
}

void Battle::removeBuffByID(const Fighter& fighter, int buffID) {
  mutableFighter(fighter).removeBuffByID(buffID);
}

void Battle::updateHp(const Fighter& fighter, double hp) {
  if (fighter.isDeath()) return;
  mutableFighter(fighter).updateHp(std::clamp(hp, 0.0, fighter.getHpLimit()));
  if (fighter.isDeath()) playDie(*field_, mutableFighter(fighter));
}

void Battle::setMinHpValue(const Fighter& fighter, double share) {
  mutableFighter(fighter).setMinHpValue(share);
}

void Battle::escape(const Fighter& fighter) {
  mutableFighter(fighter).skillIsBreak();
  mutableFighter(fighter).isEscaping = true;
}

void Battle::finish(Outcome outcome) {
  if (isEnded()) return;
  removeBlackLayer(*field_);
  clearUnits(*field_);
  field_->forEveryone([](Fighter& fighter) {
    if (fighter.pose() != Pose::Win) fighter.resumeIdle();
  });
  phase_ = Phase::Ended;
  outcome_ = outcome;
  field_->tell(battleEvent::Ended{outcome});
}

Battle simulateBattle(BattleSetup setup) {
  // An hour, for rules that have no time limit.
  constexpr int longest = 3600 * battleConst::frames;
  Battle battle(std::move(setup), false);
  while (!battle.isEnded() && battle.ticks() < longest) battle.tick();
  battle.finish(Outcome::TimedOut);
  return battle;
}

}  // namespace vyn
