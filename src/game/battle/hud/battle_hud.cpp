#include "game/battle/hud/battle_hud.h"

#include <cmath>

#include "base/tables/hero.h"
#include "base/text/localizer.h"
#include "base/time/minute_clock.h"
#include "engine/graphics/material.h"
#include "game/battle/modes/battle_traits.h"
#include "game/battle/rules/fighter/buff_table.h"
#include "game/state/progress/story_data.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/AwakeStage3MissionType.h"
#include "names/ManualType.h"

namespace vyn {
namespace {

const std::string& nameOfFighter(const Fighter& fighter) {
  return tables::hero->name(fighter.getTableID());
}

// In arenas nobody carries anything.
bool hasDrops(const BattleSetup& setup) {
  return std::ranges::any_of(setup.waves, [](const std::vector<FighterRecord>& wave) {
    return std::ranges::any_of(wave, [](const FighterRecord& enemy) {
      return enemy.dropMana > 0 || !enemy.dropItems.empty();
    });
  });
}

// In a replay of the player's defence, the player is side B.
bool isOwnSideB(const Fight& fight) { return fight.params["location"].toInt(1) == 0; }

}  // namespace

std::vector<BattleHud::Member> BattleHud::membersOf(const Fight& fight) {
  std::vector<Member> members;
  int slot = 0;
  bool hasPet = false;
  for (const Fighter* fighter :
       fight.battle().team(isOwnSideB(fight) ? TeamType::B : TeamType::A)) {
    if (!fighter->record().unit) continue;
    if (fight.isInPetsPlace(*fighter)) {
      if (!std::exchange(hasPet, true)) members.push_back({fighter, 0});
    } else if (fighter->isHero()) {
      members.push_back({fighter, ++slot});
    }
  }
  return members;
}

Value BattleHud::bottomParams(const Fight& fight) {
  Value params{{"heros", Value::list()}, {"pets", Value::list()}};
  for (const Member& member : membersOf(fight)) {
    params.edit(member.slot > 0 ? "heros" : "pets").add(member.fighter->record().unit);
  }
  return params;
}

BattleHud::BattleHud(const Fight& fight, BattleBottomWindow& bottom, BattleTopWindow& top)
    : fight_(fight),
      battle_(fight.battle()),
      bottom_(bottom),
      top_(top),
      members_(membersOf(fight)) {
  for (const Member& member : members_) team_.push_back(member.fighter);
  bottom.getMedicine()->setVisible(fight.traits().hasMedicine);
  showMedicine();
  if (fight.params["noResult"] || !hasDrops(battle_.setup())) {
    top.setShown({{"lbl_coin", false}, {"lbl_award", false}});
  }
  showScore();
  showMissions();
}

std::vector<std::pair<const Fighter*, Ref<Node>>> BattleHud::avatars() const {
  std::vector<std::pair<const Fighter*, Ref<Node>>> avatars;
  for (const Member& member : members_) {
    avatars.emplace_back(member.fighter, member.slot > 0 ? bottom_->getButtonByIndex(member.slot)
                                                         : bottom_->getPetAvatar());
  }
  return avatars;
}

void BattleHud::showMedicine() {
  bottom_->getMedicineNum()->setText(std::to_string(fight_.medicineNum));
}

// Aiming has darkened the field already, and an aimed skill makes no sound.
void BattleHud::skillFired(const Fighter& fighter) {
  bottom_->energySkillEffect(&fighter, team_);
  if (fighter.manualType() == ManualType::None) playSound("battle_use_skill");
}

bool BattleHud::isGuideBattle() const {
  const int id = fight_.battleID();
  return id > 0 && id < battleConst::guideCampaignId && StoryData::get().getStoryID() <= id;
}

void BattleHud::update(const std::vector<BattleEvent>& events) {
  using namespace battleEvent;
  for (const BattleEvent& event : events) {
    if (std::holds_alternative<WaveBegan>(event)) {
      showWave();
    } else if (std::holds_alternative<Dropped>(event)) {
      top_->getTongqianLabel()->setText(num2ThousandsStr(battle_.dropManaCount()));
    } else if (const auto* attack = std::get_if<AttackBegan>(&event)) {
      // The player's own taps have been handled already.
      if (attack->kind == AttackKind::Energy && battle_.autoA()) {
        bottom_->energySkillEffect(attack->fighter, team_);
      }
    }
  }
  for (Member& member : members_) update(member);
  showClock();
  showNextButton();
  updateBoss();
  updateMissions();
}

// -- Below

void BattleHud::update(Member& member) {
  const Fighter& fighter = *member.fighter;
  const double energy = fighter.getEnergy() / ENERGY_DECIMAL_BASE;
  if (std::exchange(member.energy, energy) != energy) {
    if (member.slot > 0) {
      bottom_->setMPProgress(energy, member.slot, true);
    } else {
      bottom_->setPetMPProgress(energy, true);
    }
  }
  if (std::exchange(member.hp, fighter.hpRatio()) != fighter.hpRatio()) {
    bottom_->setHPProgress(member.hp, member.slot, true);
  }
  if (std::exchange(member.isDead, fighter.isDeath()) != fighter.isDeath()) {
    const Ref<Node> avatar =
        member.slot > 0 ? bottom_->getButtonByIndex(member.slot) : bottom_->getPetAvatar();
    if (member.isDead) {
      avatar->setMaterial(Material::gray(1), true);
    } else {
      avatar->clearMaterial();
    }
  }

  const bool isReady = !fighter.isEnergySkill() && battle_.checkEnergySkill(fighter);
  if (std::exchange(member.isReady, isReady) != isReady) {
    bottom_->updateUIEffect(&fighter, team_, isReady);
    const bool byHand = !battle_.autoA() && !battle_.isReplay();
    const bool isStory = battle_.setup().rules.isStory;  // there each full bar makes a sound
    if (isReady && byHand && !isStory) playSound("battle_energy_full");
    if (isGuideBattle() && member.slot > 0 && !isStory) {
      bottom_->getGuideHand(member.slot)->setVisible(isReady && byHand);
      bottom_->showGuideTalk(isReady && byHand, member.slot);
    }
  }
  bottom_->setXuliSkillEffect(&fighter, team_,
                              fighter.isEnergySkill() && fighter.isCreatingUnits());
  if (member.slot > 0) updateBuffs(member);
}

void BattleHud::updateBuffs(Member& member) {
  constexpr int pageTicks = 45;
  std::vector<int> kinds;
  for (const std::shared_ptr<Buff>& buff : member.fighter->buffs()) {
    const int kind = tables::dbuff->dbuffType(buff->getTableID());
    if (kind > 0 && !buff->isYongJiu()) kinds.push_back(kind);
  }
  const bool turnsPage = battle_.ticks() % pageTicks == 0 && !kinds.empty();
  if (kinds == member.buffKinds && !turnsPage) return;
  bottom_->updateBuffIconShow(kinds, std::vector(kinds.size(), 1), member.slot, turnsPage, true);
  member.buffKinds = std::move(kinds);
}

void BattleHud::showNextButton() {
  const bool waits =
      battle_.phase() == Battle::Phase::WaveCleared && !battle_.autoA() && !battle_.isReplay();
  if (waits == bottom_->nextBattleBtn()->visible()) return;
  if (waits) bottom_->setVisible(true);
  if (waits) {
    bottom_->playNextBattle();
  } else {
    bottom_->stopNextBattle();
  }
  bottom_->showGuideNext(waits && isGuideBattle());
}

// -- Above

void BattleHud::showWave() {
  top_->getGuanQiaContainer()->setVisible(fight_.traits().topCounter ==
                                          BattleTraits::TopCounter::Waves);
  top_->getGuanQiaLabel()->setText(format("%'d / %'d", battle_.wave(), battle_.waveCount()));
  findBoss();
  showChallenge();
}

void BattleHud::showScore() {
  // The stars are the player's. Each number is on its team's side of the screen.
  const std::vector<int>& stars = fight_.roundStars();
  auto right = std::ranges::count(stars, 0), left = std::ssize(stars) - right;
  if (isOwnSideB(fight_)) std::swap(left, right);
  top_->node("score")->setVisible(fight_.traits().topCounter == BattleTraits::TopCounter::Score);
  if (!top_->node("score")->visible()) return;
  top_->setTexts({{"score_left", left},
                  {"score_right", right},
                  {"score_round", tr("BATTLE_ROUND", fight_.round())}});
}

void BattleHud::showClock() {
  const int seconds = (battle_.timeLeft() + battleConst::frames - 1) / battleConst::frames;
  if (std::exchange(shownSeconds_, seconds) == seconds) return;
  top_->getTimeLabel()->setText(minuteClock(seconds));
}

void BattleHud::findBoss() {
  const std::vector<const Fighter*> enemies = battle_.team(TeamType::B);
  auto found = std::ranges::find_if(
      enemies, [](const Fighter* enemy) { return enemy->isBoss() && !enemy->isDefeated(); });
  boss_ = found == enemies.end() ? nullptr : *found;
  bossHp_ = -1;
  top_->getBossAvatarBackground()->setVisible(boss_ != nullptr);
  if (!boss_) return;
  bossHpAtFirst_ = boss_->getHp();
  top_->getAvatarBossContainer()->removeAllChildren();
  justSetAvatar(boss_->getTableID(), *top_->getAvatarBossContainer());
  top_->setupAvatarPos();
  // In a fight against the boss alone, the damage is what counts.
  const bool countsHarm = battle_.waveCount() == 1;
  top_->setShown({{"label_damage", countsHarm}, {"element_damage_text", countsHarm}});
  top_->setTexts({{"boss_name", nameOfFighter(*boss_)}});
}

void BattleHud::updateBoss() {
  if (boss_ && boss_->isDefeated() && bossHp_ == 0 && !top_->getBossHpBar(1)->isActing())
    findBoss();
  if (!boss_) return;
  const int buffs = static_cast<int>(std::ranges::count_if(
      boss_->buffs(), [this](auto& buff) { return buff->fighter == boss_ && !buff->isYongJiu(); }));
  top_->getBossBuffIcon()->setVisible(buffs > 0);
  top_->getBossBuffLabel()->setVisible(buffs > 0);
  top_->getBossBuffLabel()->setText(countText(buffs));
  if (buffs > std::exchange(bossBuffs_, buffs)) top_->onUpdateBossBuff();

  const bool isFirst = bossHp_ < 0;
  if (std::exchange(bossHp_, boss_->hpRatio()) == boss_->hpRatio()) return;
  const double bars = bossHp_ * BattleTopWindow::bossBars;
  for (int bar = 1; bar <= BattleTopWindow::bossBars; ++bar) {
    setBarProgress(*top_->getBossHpBar(bar), bars - (bar - 1), !isFirst);
  }
  top_->getBossHpLabel()->setText(countText(static_cast<int64_t>(std::ceil(bars))));
  const auto harm = static_cast<int64_t>(std::max(bossHpAtFirst_ - boss_->getHp(), 0.0));
  top_->getDamageLabel()->setText(num2ThousandsStr(harm));
}

void BattleHud::showMissions() {
  for (const AwakeMission& mission : fight_.awakeMissions()) {
    const auto goal = static_cast<int64_t>(mission.challengeNums);
    if (mission.goalType == AwakeStage3MissionType::SELF_KILL) {
      top_->getAwakeSelfKill()->setVisible(true);
      top_->getAwakeSelfKillHeroLabel()->setText(tables::hero->name(mission.tableID));
      top_->getAwakeSelfKillMonsterLabel()->setText(tables::hero->name(goal));
    } else if (mission.goalType == AwakeStage3MissionType::DAMAGE_ACHIEVE) {
      top_->getAwakeDamage()->setVisible(true);
      top_->getAwakeDamageLabel()->setText(num2ThousandsStr(goal));
      if (mission.isPet) top_->getAwakeDamageLabel()->setTextColor({0, 0, 0});
      damageMission_ = mission;
    }
  }
}

void BattleHud::showChallenge() {
  const Fighter *thief = battle_.killTheft(), *ward = battle_.protectedFighter();
  top_->setShown({{"challenge_kill", thief != nullptr}, {"challenge_protect", ward != nullptr}});
  if (thief) top_->setTexts({{"text_challenge_kill_name", nameOfFighter(*thief)}});
  if (!ward) return;
  top_->setTexts({{"text_challenge_protect2", nameOfFighter(*ward)},
                  {"text_challenge_protect4", nameOfFighter(*ward)}});
}

void BattleHud::updateMissions() {
  if (const Fighter* thief = battle_.killTheft()) {
    top_->label("text_challenge_kill")
        ->setText(format("(%d/%d)", thief->killCount, battle_.setup().challenge.killingNumber));
  }
  if (const Fighter* subject = damageMission_ ? awakeFighter(battle_, *damageMission_) : nullptr) {
    const double share = shareOf(subject->harms, damageMission_->challengeNums);
    top_->getAwakeDamageBar()->setPercent(static_cast<float>(100 * share));
  }
}

}  // namespace vyn
