#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/tables/vip.h"
#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"
#include "names/CheckMiddleRed.h"
#include "names/event.h"
#include "names/mid.h"

// What comes back to the player with time.
namespace vyn {
namespace {

const OnPush summons{Push::LoginPart, mid::LOAD_SUMMON_INFO,
                     [](const Value& info) { selfPlayer().takeSummonInfo(info); }};

Recovering now(int64_t& amount, int64_t& last, double interval, double limit) {
  return {amount, last, static_cast<int64_t>(interval), static_cast<int64_t>(limit),
          serverTime().getServerTime()};
}

}  // namespace

void SelfPlayer::watchTime() {
  // What a sleeping player is told of, once none is missing any more.
  constexpr int ofEnergy = 3, ofSkillPoints = 8, ofSpiritEnergy = 11;
  ServerTime& clock = serverTime();
  clock.setNotificationDelay(ofEnergy, *this, [this] { return getTotalEnergyCoolTime(); });
  clock.setNotificationDelay(ofSkillPoints, *this, [this] { return getTotalSkillRecoverTime(); });
  clock.setNotificationDelay(ofSpiritEnergy, *this,
                             [this] { return getTotalSpiritEnergyCoolTime(); });
  clock.every(1, *this, [this] { freeSummon_.check(); });
}

Recovering SelfPlayer::energyNow() {
  return now(energy, lastEnergy, tables::misc->energyIncrTime, getEnergyLimit());
}

Recovering SelfPlayer::spiritEnergyNow() {
  return now(spiritEnergy, lastSpiritEnergy,
             tables::misc->getValue("spirit_energy_minute").number(), getSpiritEnergyLimit());
}

Recovering SelfPlayer::skillPointNow() {
  return now(skillPoint, lastSkillPoint, tables::misc->skillPointDuration, getSkillPointLimit());
}

Recovering SelfPlayer::invitationNow() {
  return now(invitation, lastInvitation, tables::misc->invitationIncrTime, getInvitationLimit());
}

Recovering SelfPlayer::treasureSPNow() {
  return now(treasureSP, lastTreasureSP, tables::misc->treasureSPInterval,
             tables::misc->treasureSPLimit);
}

Recovering SelfPlayer::crystalSummonNow() {
  return now(crystalFreeSummon, lastCrystalFreeSummon, tables::misc->freeCrystalSummonDuration, 1);
}

Recovering SelfPlayer::manaSummonNow() {
  return now(manaFreeSummon, lastManaFreeSummon, tables::misc->freeManaSummonDuration, 1);
}

void SelfPlayer::bringUpToDate() {
  energyNow();
  spiritEnergyNow();
  skillPointNow();
  invitationNow();
}

SelfPlayer::CoolTime SelfPlayer::coolTime(const Recovering& recovering) {
  return {timeFormatAsHMS(recovering.toNext()), timeFormatAsHMS(recovering.toFull())};
}

int64_t SelfPlayer::getEnergyLimit() const { return tables::player->maxEnergy(lev); }

int64_t SelfPlayer::getSpiritEnergyLimit() const {
  return tables::misc->getValue("spirit_energy_up_limit").integer();
}

int64_t SelfPlayer::getSkillPointLimit() const {
  int withCard = privilegeLeftCardDay > 0 ? tables::monthlyPrivilege->skillMax(1) : 0;
  return tables::vip->skillPoint(vip) + withCard;
}

std::optional<int64_t> SelfPlayer::getNextFreeCrystalSummonTime() {
  if (!summonInfoLoaded_) return {};
  return crystalSummonNow().toNext();
}

std::optional<int64_t> SelfPlayer::getNextFreeManaSummonTime() {
  if (!summonInfoLoaded_) return {};
  return manaFreeNum_ > 0 ? manaSummonNow().toNext() : 0;
}

bool SelfPlayer::hasFreeSummon() {
  return getNextFreeCrystalSummonTime() == 0 ||
         (manaFreeNum_ > 0 && getNextFreeManaSummonTime() == 0);
}

void SelfPlayer::dispatchFreeSummon() {
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::SUMMON}});
}

void SelfPlayer::takeSummonInfo(const Value& info) {
  summonInfoLoaded_ = true;
  lastCrystalFreeSummon = info["crystal_free_time"].integer();
  lastManaFreeSummon = info["mana_free_time"].integer();
  crystalFreeSummon = lastCrystalFreeSummon < 1;
  manaFreeSummon = lastManaFreeSummon < 1;
  take(manaFreeNum_, info["mana_free_num"]);
}

void SelfPlayer::skillPointDecr() {
  if (skillPoint > 0) --skillPoint;
}

void SelfPlayer::updateLastSkillPoint(int64_t time) {
  if (time > 0) lastSkillPoint = time;
}

}  // namespace vyn
