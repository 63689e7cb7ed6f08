#include "base/tables/misc.h"
#include "base/tables/vip.h"
#include "base/time/server_time.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"

// What the player regains over time.
namespace vyn {
namespace {

RegeneratingResource now(int64_t& amount, int64_t& last, double interval, double limit) {
  return {amount, last, static_cast<int64_t>(interval), static_cast<int64_t>(limit),
          serverTime().getServerTime()};
}

}  // namespace

void SelfPlayer::setNotificationDelays() {
  // The phone's notifications for when each of these is full again.
  constexpr int ofEnergy = 3, ofSkillPoints = 8, ofSpiritEnergy = 11;
  auto remind = [this](int kind, RegeneratingResource (SelfPlayer::*amount)()) {
    serverTime().setNotificationDelay(kind, *this, [this, amount] {
      const int64_t seconds = (this->*amount)().secondsToFull();
      return seconds < 1 ? -1 : seconds;
    });
  };
  remind(ofEnergy, &SelfPlayer::energyNow);
  remind(ofSkillPoints, &SelfPlayer::skillPointNow);
  remind(ofSpiritEnergy, &SelfPlayer::spiritEnergyNow);
}

RegeneratingResource SelfPlayer::energyNow() {
  return now(energy, lastEnergy, tables::misc->energyIncrTime, getEnergyLimit());
}

RegeneratingResource SelfPlayer::spiritEnergyNow() {
  return now(spiritEnergy, lastSpiritEnergy,
             tables::misc->getValue("spirit_energy_minute").number(), getSpiritEnergyLimit());
}

RegeneratingResource SelfPlayer::skillPointNow() {
  return now(skillPoint, lastSkillPoint, tables::misc->skillPointDuration, getSkillPointLimit());
}

RegeneratingResource SelfPlayer::invitationNow() {
  return now(invitation, lastInvitation, tables::misc->invitationIncrTime, getInvitationLimit());
}

void SelfPlayer::bringUpToDate() {
  countCardDays();
  energyNow();
  spiritEnergyNow();
  skillPointNow();
  invitationNow();
}

int64_t SelfPlayer::getEnergyLimit() const { return tables::player->maxEnergy(lev); }

int64_t SelfPlayer::getSpiritEnergyLimit() const {
  return tables::misc->getValue("spirit_energy_up_limit").integer();
}

int64_t SelfPlayer::getSkillPointLimit() const {
  return skillPointLimit(vip, privilegeLeftCardDay);
}

void SelfPlayer::skillPointDecr() {
  if (skillPoint > 0) --skillPoint;
}

void SelfPlayer::updateLastSkillPoint(int64_t time) {
  if (time > 0) lastSkillPoint = time;
}

}  // namespace vyn
