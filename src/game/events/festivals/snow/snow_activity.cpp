#include "game/events/festivals/snow/snow_activity.h"

#include <numeric>

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/events/festivals/snow/snow_tables.h"
#include "game/events/festivals/snow/snowman.h"
#include "game/state/hero/whole_record.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

MODEL(SnowActivity)

SnowActivity::SnowActivity() : EventModel(Activities::SnowActivity) {}

Ask SnowActivity::askEvent(int mid, Value params) {
  return Ask(*this, mid, params.set("activity_id", activity));
}

// -- The snowman

Ref<ActivityHero> SnowActivity::getHero() const { return snowman::of(details()); }

bool SnowActivity::isUnLockEffect(int id) const {
  const std::vector<int> unlocked = details()["unlock_effects"].integers();
  return isInTable(unlocked, id);
}

void SnowActivity::addExp(int snow, Done done) {
  askEvent(mid::SNOW_ACTIVITY_ADD_EXP, {{"item_num", snow}})
      .spend(tables::hero->levelItem(snowman::tableID), snow)
      .onOk(keeps(Kept{"color", "snowman_info.color"}))
      .onOk([this](const Value& reply) {
        if (reply.has("exp")) grow(reply["exp"].integer());
      })
      .then(std::move(done));
}

// Each new level brings rivals who are about as strong as he is.
void SnowActivity::grow(int64_t exp) {
  const Ref<ActivityHero> snowman = getHero();
  if (!snowman) return;
  const int before = snowman->getLevel();
  snowman->addExp(exp - snowman->getExp(), snowman::highestLevel);
  change([&](Value& details) {
    details.edit("snowman_info").set("exp", exp).set("lev", snowman->getLevel());
  });
  if (before < snowman->getLevel()) activityList().reloadQuietly(activity);
}

void SnowActivity::addAttr(const std::vector<int>& lumps, Done done) {
  askEvent(mid::SNOW_ACTIVITY_ADD_ATTR, {{"attr_nums", lumps}})
      .spend(tables::hero->attrItem(snowman::tableID),
             std::accumulate(lumps.begin(), lumps.end(), int64_t{0}))
      .onOk(keeps(Kept{"promote_attrs", "snowman_info.promote_attrs"}))
      .then(std::move(done));
}

void SnowActivity::equipEffect(int id, Done done) {
  askEvent(mid::SNOW_ACTIVITY_EQUIP_EFFECT, {{"effect_id", id}})
      .onOk(keeps("base_info"))
      .then(std::move(done));
}

// -- His fights

std::vector<Ref<Hero>> SnowActivity::team() const {
  std::vector<Ref<Hero>> heroes;
  const Ref<ActivityHero> snowman = getHero();
  if (!snowman) return heroes;
  for (const Ref<Hero>& own : selfPlayer().getHeros()) {
    heroes.push_back(Hero::from(wholeRecord(*own)));
  }
  snowman::formatNewHeros(heroes, snowman->getLevel(), snowman->getColor());
  return heroes;
}

void SnowActivity::matchEnemy(Done done) {
  askEvent(mid::SNOW_ACTIVITY_MATCH_ENEMY)
      .onOk(keeps(Kept{"rivals", "arena_info.rivals"}))
      .then(std::move(done));
}

void SnowActivity::getFightEnemyInfo(const Value& enemyID, Done done) {
  askEvent(mid::SNOW_ACTIVITY_GET_ENEMY_INFO, {{"enemy_id", enemyID}}).then(std::move(done));
}

void SnowActivity::fightResult(const Value& told, Done done) {
  infoBeforeBattle_ = battleResultInfo_ = details()["arena_info"];
  askEvent(mid::SNOW_ACTIVITY_FIGHT_RESULT, told)
      .spend(tables::misc->snowmanChallengeItem, 1)
      .onOk([this](const Value& reply) {
        update(battleResultInfo_, reply["arena_info"]);
        activityList().reloadQuietly(activity);
      })
      .then(std::move(done));
}

void SnowActivity::changeDefense(const std::string& formation, Done done) {
  askEvent(mid::SNOW_ACTIVITY_EDIT_DEFENSE, {{"formation", formation}})
      .onOk(keeps("arena_info"))
      .then(std::move(done));
}

void SnowActivity::getRankInfo(Done done) {
  askEvent(mid::SNOW_ACTIVITY_RANK_LIST)
      .onOk([this](const Value& reply) { rankInfo_ = reply; })
      .then(std::move(done));
}

void SnowActivity::battleRecords(Done done) {
  askEvent(mid::SNOW_ACTIVITY_BATTLE_RECORDS)
      .onOk([this](const Value&) {
        change([](Value& details) { details.edit("arena_info").set("news", 0); });
      })
      .then(std::move(done));
}

void SnowActivity::getReport(const std::string& key, Done done) {
  if (reports_.has(key)) return done(error::OK, reports_[key]);
  constexpr size_t maxKept = 30;
  if (reports_.size() >= maxKept) reports_ = {};
  askEvent(mid::SNOW_ACTIVITY_GET_REPORT, {{"report_key", key}})
      .onOk([this, key](const Value& reply) { reports_.set(key, reply); })
      .then(std::move(done));
}

// -- The globe machine

void SnowActivity::gacha(int times, Done done) {
  ask(mid::SNOW_GACHA, {{"times", times}})
      .spend(snowman::coin(), times)
      .grant("awards", Show::ByCaller)
      .onOk(keeps("gacha"))
      .then(done.onlyOk());
}

void SnowActivity::gachaExtra(const std::vector<int>& globes, Done done) {
  Ask request(*this, mid::SNOW_GACHA_EXTRA, {{"item_ids", globes}});
  for (int globe : globes) request.spend(globe, 1);
  request.grant("awards").onOk(keeps("gacha")).then(done.onlyOk());
}

void SnowActivity::gachaBuy(int gear, Done done) {
  ask(mid::SNOW_GACHA_BUY, {{"gear_id", gear}})
      .grant(snowman::coin(), tables::snowGachaBuy->coin(gear), Show::AtOnce)
      .onOk([this](const Value&) { changed(); })
      .then(done.onlyOk());
}

}  // namespace vyn
