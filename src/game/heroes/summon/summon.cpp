#include "game/heroes/summon/summon.h"

#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "game/state/player/regenerating_resource.h"
#include "game/state/player/self_player.h"
#include "game/ui/dialogs/purchase.h"
#include "names/CheckMiddleRed.h"
#include "names/SummonType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Summon)

static const OnPush summonsAtLogin{Push::LoginPart, mid::LOAD_SUMMON_INFO, [](const Value& info) {
                                     model<Summon>().onLoadSummonInfo(info);
                                   }};

static int64_t untilFree(int64_t& free, int64_t& last, double period) {
  return RegeneratingResource(free, last, static_cast<int64_t>(period), 1,
                              serverTime().getServerTime())
      .secondsToNext();
}

void Summon::onRegister() {
  serverTime().every(1, *this, [this] { freeSummon_.check(); });
  registerEvent(event::NEW_DAY, [this](const Event&) { loadSummonInfo({}, {}, false); });
}

Value summonResults(const Value& reply) {
  const Value& result = reply["result"];
  if (!result.isRecord()) return result.items();
  std::map<double, Value> byPosition;
  for (const auto& [key, entry] : result.fields()) {
    if (const auto position = Value(key).maybeNumber()) byPosition[*position] = entry;
  }
  Value entries = Value::list();
  for (const auto& [position, entry] : byPosition) entries.add(entry);
  return entries;
}

// What every kind of summon brings: the heroes, and the items that come with them. The reply's
// `items` are only shown.
static Value broughtBy(const Value& reply) {
  Value all = summonResults(reply);
  for (const char* one : {"reward", "extra_reward"}) {
    if (reply[one]["item_id"].toInt() > 0) all.add(reply[one]);
  }
  for (const char* many : {"stick_items", "sakura_items"}) {
    for (const Value& amount : reply[many]) all.add(amount);
  }
  return all;
}

void Summon::summonHero(const Value& params, Done done, int coupon) {
  ask(mid::SUMMON_HERO, params)
      .spend(coupon, coupon > 0 ? 1 : 0)
      .grant(broughtBy, Show::ByCaller)
      .onOk([this](const Value& reply) {
        if (reply["summon_info"]) applyFreeSummons(reply["summon_info"]);
        tellOfFreeSummon();
        selfPlayer().heroUpdateEvent_(reply, true);
      })
      .then(done);
}

void Summon::magicSummonHero(const Value& params, Done done) {
  ask(mid::MAGIC_SUMMON_BUY, params).grant(broughtBy, Show::ByCaller).then(done);
}

void Summon::summonSuperHero(const Value& params, Done done) {
  ask(mid::SUMMON_SUPER_HERO, params)
      .onOk([](const Value& reply) {
        if (reply["partner_info"]) selfPlayer().addHero(Hero::from(reply["partner_info"]));
      })
      .then(done);
}

void Summon::order(const SummonOrder& order, Done done) {
  if (!checkFunds({{order.takesGold() ? MANA_ICON : CRYSTAL_ICON, order.price()}})) return;
  if (order.type == SummonType::Magic) {
    return magicSummonHero({{"table_id", featured_.magic_show_id}}, done);
  }
  summonHero({{"summon_type", order.type}, {"summon_index", order.index}}, done);
}

void Summon::loadSummonInfo(const Value& params, Done done, bool showLoading) {
  ask(mid::LOAD_SUMMON_INFO, params)
      .quiet(!showLoading)
      .onOk([this](const Value& info) {
        applyInfo(info);
        featured_.pet_id = info["pet_id"].toInt();
        if (const int shown = info["directional_show_id"].toInt()) featured_.magic_show_id = shown;
      })
      .then({*this, [done](int code, const Value& reply) {
               tellOfFreeSummon();
               done(code, reply);
             }});
}

void Summon::onLoadSummonInfo(const Value& info) {
  applyInfo(info);
  tellOfFreeSummon();
}

void Summon::applyInfo(const Value& info) {
  featured_.main_ids = info["main_ids"];
  featured_.second_ids = info["second_ids"];
  featured_.mana_id = info["mana_id"].toInt();
  featured_.summon_partner_id = info["partner_id"].toInt();
  applyFreeSummons(info);
}

void Summon::applyFreeSummons(const Value& info) {
  isLoaded_ = true;
  lastCrystalFreeSummon = info["crystal_free_time"].integer();
  lastManaFreeSummon = info["mana_free_time"].integer();
  crystalFreeSummon = lastCrystalFreeSummon < 1;
  manaFreeSummon = lastManaFreeSummon < 1;
  update(manaFreeNum_, info["mana_free_num"]);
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
