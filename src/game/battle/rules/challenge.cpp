#include "base/look_up.h"
#include "base/tables/battle_config.h"
#include "game/battle/rules/battle.h"
#include "game/battle/rules/field.h"
#include "names/ChallengeSpecialMonsterBuff.h"
#include "names/ChallengeType.h"

// The special rules of challenges.
namespace vyn {
namespace {

// The wave's own enemies are group 1.
void setupChallengeFighterImmortal(const Challenge& challenge, size_t group, Fighter& fighter) {
  const int kind = nth(challenge.groupBuffs, static_cast<int>(group));
  fighter.isADImmortal_ = kind == ChallengeSpecialMonsterBuff::AD_IMMORTAL;
  fighter.isAPImmortal_ = kind == ChallengeSpecialMonsterBuff::AP_IMMORTAL;
  fighter.isImmortal_ = kind == ChallengeSpecialMonsterBuff::ALL_IMMORTAL;
}

}  // namespace

const Fighter* Battle::killTheft() const {
  const Fighters& side = field_->teamA;
  auto last = std::find_if(side.rbegin(), side.rend(),
                           [](auto* fighter) { return fighter->record().isChallengeKillSteal; });
  return setup_.challenge.type == ChallengeType::KillSteal && last != side.rend() ? *last : nullptr;
}

const Fighter* Battle::protectedFighter() const {
  const Fighters& side = field_->teamA;
  auto first = std::ranges::find_if(
      side, [](auto* fighter) { return fighter->record().isChallengeProtected; });
  return setup_.challenge.type == ChallengeType::Protect && first != side.end() ? *first : nullptr;
}

void Battle::setChallengeConfig() {
  const Challenge& challenge = setup_.challenge;
  joinedGroups_ = 0;
  for (Fighter* enemy : field_->teamB) {
    if (!enemy->isPet()) setupChallengeFighterImmortal(challenge, 1, *enemy);
    if (challenge.hasLeader()) enemy->isImmortal_ = !enemy->isLeader_;
  }
  for (Fighter* fighter : field_->teamA) {
    if (challenge.type == ChallengeType::LimitDistance)
      fighter->limitDistance(challenge.maxDistance);
    if (challenge.type == ChallengeType::OneHeroKillAll && !fighter->isDeath()) {
      fighter->updateEnergyTo(ENERGY_DECIMAL_BASE);
    }
  }
}

void Battle::processChallengePerFrame() {
  const Challenge& challenge = setup_.challenge;
  Field& field = *field_;
  const std::vector<int>& joins = challenge.joinCounts;
  if (joinedGroups_ < joins.size() && field.count >= joins[joinedGroups_]) reinforce();

  for (const Fighter* dead : field.deaths) {
    if (dead->isTeamA() || !dead->isHero()) continue;
    if (challenge.type == ChallengeType::LimitTime && !challenge.timeLimits.empty()) {
      const int limit =
          nth(challenge.timeLimits, wave_ <= std::ssize(challenge.timeLimits) ? wave_ : 1);
      timeCount_ = std::max(timeCount_, setup_.rules.timeLimit - limit);
    }
    if (!dead->isLeader_) continue;
    for (Fighter* enemy : field.teamB) enemy->isImmortal_ = false;
  }
  field.deaths.clear();

  constexpr int refillPeriod = 15;
  if (challenge.type != ChallengeType::OneHeroKillAll || timeCount_ % refillPeriod != 0) return;
  for (Fighter* fighter : field.teamA) {
    if (fighter->isHero() && !fighter->isDeath())
      fighter->addMp(tables::battleConfig->challengeRemp);
  }
}

// The wave's enemies come again; in a backward challenge every other time from behind.
void Battle::reinforce() {
  ++joinedGroups_;
  const bool fromBehind =
      setup_.challenge.type == ChallengeType::BackwardSecondTeam && joinedGroups_ % 2 == 1;
  int slot = 0;
  for (FighterRecord record : nth(setup_.waves, wave_)) {
    record.dropItems.clear();
    record.dropMana = 0;
    Fighter& fighter = field_->join(std::move(record), TeamType::B, {});
    ++slot;
    fighter.entersFromLeft = fromBehind;
    setFormation(fighter, slot, 10 - slot);
    setupChallengeFighterImmortal(setup_.challenge, joinedGroups_ + 1, fighter);
  }
}

}  // namespace vyn
