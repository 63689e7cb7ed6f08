#include "game/heroes/summon/summon.h"

#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "game/state/player/recovering.h"
#include "names/CheckMiddleRed.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Summon)

static const OnPush summonsAtLogin{Push::LoginPart, mid::LOAD_SUMMON_INFO, [](const Value& info) {
                                     model<Summon>().onLoadSummonInfo(info);
                                   }};

static int64_t untilFree(int64_t& free, int64_t& last, double period) {
  return Recovering(free, last, static_cast<int64_t>(period), 1, serverTime().getServerTime())
      .toNext();
}

void Summon::onRegister() {
  serverTime().every(1, *this, [this] { freeSummon_.check(); });
}

void Summon::onLoadSummonInfo(const Value& info) {
  featured_.main_ids = info["main_ids"];
  featured_.second_ids = info["second_ids"];
  featured_.mana_id = info["mana_id"].toInt();
  featured_.summon_partner_id = info["partner_id"].toInt();
  takeFreeSummons(info);
  tellOfFreeSummon();
}

void Summon::takeFreeSummons(const Value& info) {
  isLoaded_ = true;
  lastCrystalFreeSummon = info["crystal_free_time"].integer();
  lastManaFreeSummon = info["mana_free_time"].integer();
  crystalFreeSummon = lastCrystalFreeSummon < 1;
  manaFreeSummon = lastManaFreeSummon < 1;
  take(manaFreeNum_, info["mana_free_num"]);
}

std::optional<int64_t> Summon::getNextFreeCrystalSummonTime() {
  if (!isLoaded_) return {};
  return untilFree(crystalFreeSummon, lastCrystalFreeSummon,
                   tables::misc->freeCrystalSummonDuration);
}

std::optional<int64_t> Summon::getNextFreeManaSummonTime() {
  if (!isLoaded_) return {};
  if (manaFreeNum_ < 1) return 0;
  return untilFree(manaFreeSummon, lastManaFreeSummon, tables::misc->freeManaSummonDuration);
}

bool Summon::hasFreeSummon() {
  return getNextFreeCrystalSummonTime() == 0 ||
         (manaFreeNum_ > 0 && getNextFreeManaSummonTime() == 0);
}

void Summon::tellOfFreeSummon() {
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::SUMMON}});
}

}  // namespace vyn
