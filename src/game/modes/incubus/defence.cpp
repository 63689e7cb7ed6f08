#include "game/modes/incubus/defence.h"

#include "game/modes/incubus/incubus_tables.h"
#include "names/UnlimtedMissions.h"

namespace vyn {
namespace {

constexpr double guardDistance = 300, rankDistance = 50, rightEntryMargin = 100;

int countStanding(const std::vector<const Fighter*>& fighters) {
  return static_cast<int>(std::ranges::count(fighters, false, &Fighter::isDefeated));
}

}  // namespace

Defence::Defence(Battle& battle, Setup setup) : battle_(battle), setup_(std::move(setup)) {
  dice_.setSeed(battle.setup().seed);
  if (setup_.hasMissions) missionWaves_ = tables::incubusTable->missionNum(setup_.trial);
  const Spot stage = battle.setup().rules.stage, middle{stage.x / 2, stage.y / 2 - rankDistance};
  FighterRecord defended = monsterRecord(setup_.partner);
  defended.buffs = {40010209, 40010256};
  mainTarget_ = &spawn(std::move(defended), middle, false);
  for (int guard : setup_.guards) {
    if (guard == 0) continue;
    const bool isRight = !guards_.empty();
    const Spot post = middle + Spot{isRight ? guardDistance : -guardDistance, 0};
    guards_.push_back(&spawn(monsterRecord(guard), post, isRight));
  }
  updateEnergyTarget();
  updateMonster();
}

const Fighter& Defence::spawn(FighterRecord record, Spot at, bool faceLeft) {
  const int slot = static_cast<int>(battle_.team(TeamType::A).size()) + 1;
  return battle_.join(std::move(record), TeamType::A, at, faceLeft, slot);
}

void Defence::killGuards() {
  for (const Fighter* guard : guards_) battle_.updateHp(*guard, 0);
}

// -- A tick

void Defence::tick() {
  constexpr int energyTicks = battleConst::frames / 10, energyStep = 5;
  if (!isWin_) checkEnds();
  if (isWin_) return;
  battle_.tick();
  if (battle_.isEnergySkilling()) return;
  if (count_ % energyTicks == 0) currentEnergy_ = std::min(currentEnergy_ + energyStep, fullEnergy);
  if (++count_ % battleConst::frames == 0) passSecond();
  checkWaves();
  if (summonCD_ > 0) --summonCD_;
}

void Defence::checkEnds() {
  const bool isBenchEmpty = std::ssize(summoned_) >= setup_.benchSize;
  if (battle_.isEnded() || mainTarget_->isDeath() || (isBenchEmpty && aliveTeamates() == 0)) {
    isWin_ = false;
  } else if (nextWave_.empty() &&
             std::ranges::all_of(battle_.team(TeamType::B), &Fighter::isDeath)) {
    ++currentTimes_;
    isWin_ = true;
  }
  if (isWin_) battle_.finish(*isWin_ ? Outcome::Won : Outcome::Lost);
}

void Defence::passSecond() {
  updateEnergyTarget();
  if (nextMonsterTime_) return;
  updateHeroHp();
  countCheckMission();
}

// -- Waves

void Defence::checkWaves() {
  constexpr int checkTicks = 5;
  if (nextMonsterTime_ == 0) {
    nextMonsterTime_.reset();
    if (!nextWave_.empty()) summonMonster();
  }
  if (nextMonsterTime_) {
    --*nextMonsterTime_;
  } else if (count_ % checkTicks == 0 && aliveEnemies() == 0 && !nextWave_.empty()) {
    if (!missionWaves_.empty() && missionWaves_.front() == currentTimes_) {
      missionWaves_.erase(missionWaves_.begin());
      getRandomMission();
    } else {
      waveCheckMission();
    }
    summonMonster();
  }
}

void Defence::updateMonster() {
  constexpr int64_t maxOfOne = 99;
  nextWave_.clear();
  const int64_t wave = IncubusMonsterTable::waveID(setup_.trial, currentTimes_);
  for (int monster : tables::incubusMonsterTable->monsters(wave)) {
    std::vector<int>& carried = nextWave_.emplace_back(monsterRecord(monster)).dropItems;
    for (const Value& drop : setup_.drops[std::to_string(monster)]) {
      const int64_t count = std::clamp<int64_t>(drop["item_num"].integer(), 0, maxOfOne);
      carried.insert(carried.end(), static_cast<size_t>(count), drop["item_id"].toInt());
    }
  }
}

void Defence::summonMonster() {
  const int64_t wave = IncubusMonsterTable::waveID(setup_.trial, currentTimes_);
  const size_t fromLeft = tables::incubusMonsterTable->leftMonster(wave).size();
  const double rightX = battle_.setup().rules.stage.x - rightEntryMargin;
  monsters_.clear();
  for (size_t i = 0; i < nextWave_.size(); ++i) {
    const bool isRight = i >= fromLeft;
    const auto place = static_cast<double>((isRight ? i - fromLeft : i) + 1);
    const Spot at{isRight ? rightX : setup_.leftEntry.x, setup_.leftEntry.y + rankDistance * place};
    monsters_.push_back(&battle_.join(std::move(nextWave_[i]), TeamType::B, at, isRight));
  }
  if (mission_ && mission_->kind == UnlimtedMissions::LimitedKillTarget && !mission_->subject) {
    mission_->subject =
        &battle_.join(monsterRecord(tables::incubusMissionTable->monsterID(mission_->kind)),
                      TeamType::B, mainTarget_->position - Spot{rankDistance, 0}, false);
  }
  ++currentTimes_;
  updateMonster();
  updateDefendGirlHp();
}

int Defence::aliveEnemies() const { return countStanding(monsters_); }

int Defence::aliveTeamates() const { return countStanding(summoned_); }

std::vector<int> Defence::killedMonsters() const {
  std::vector<int> killed;
  for (const Fighter* enemy : battle_.team(TeamType::B)) {
    if (enemy->isDeath() && enemy->isHero()) killed.push_back(enemy->getTableID());
  }
  return killed;
}

// -- Life

// Life drains away. Only the defended character can die of that: the others always keep some.
void Defence::updateHeroHp() {
  const IncubusTable& trials = *tables::incubusTable;
  for (const Fighter* mate : battle_.team(TeamType::A)) {
    if (mate == mainTarget_ || !mate->isTargetable()) continue;
    const double loss = mate->getHpLimit() * trials.debuff(setup_.trial) / 100;
    if (loss < mate->getHp()) battle_.updateHp(*mate, mate->getHp() - loss);
  }
  const double loss = mainTarget_->getHpLimit() * trials.debuff2(setup_.trial) / 100;
  battle_.updateHp(*mainTarget_, mainTarget_->getHp() - loss);
}

void Defence::updateDefendGirlHp() {
  int bracket = 0;
  for (int node : tables::incubusTable->node(setup_.trial)) {
    ++bracket;
    if (node > wave()) break;
  }
  const double share = nth(tables::incubusTable->cure(setup_.trial), bracket) / 100.0;
  battle_.updateHp(*mainTarget_, mainTarget_->getHp() + mainTarget_->getHpLimit() * share);
}

// -- Summoning

std::vector<const Fighter*> Defence::livingHeroes() const {
  std::vector<const Fighter*> living = summoned_;
  std::erase_if(living, [](const Fighter* hero) { return hero->isDeath(); });
  return living;
}

void Defence::updateEnergyTarget() {
  constexpr int costs[] = {300, 400, 500, 600, 700, 900};
  currentTargetEnergy_ = costs[std::min<size_t>(livingHeroes().size(), maxHeroes)];
}

void Defence::summon(FighterRecord hero, Spot at) {
  hero.energy = ENERGY_DECIMAL_BASE;
  hero.buffs = {40010257, 40010258};
  summoned_.push_back(&spawn(std::move(hero), at, false));
  currentEnergy_ = std::max(currentEnergy_ - currentTargetEnergy_, 0);
  updateEnergyTarget();
  summonCD_ = battleConst::frames;
  if (mission_ && mission_->kind == UnlimtedMissions::BanIncreaseHero) endMission(false);
}

}  // namespace vyn
