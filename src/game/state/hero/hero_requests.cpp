#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/state/hero/essence_table.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "names/mid.h"

// What the player asks the server to do with a hero.
namespace vyn {
namespace {

int64_t heroAskedFor(const Value& params) { return params["partner_id"].integer(); }

void applySkillPoints(const Value& reply) {
  update(selfPlayer().skillPoint, reply["skill_point"]);
  update(selfPlayer().lastSkillPoint, reply["skill_time"]);
}

}  // namespace

// -- Growing

void OwnHeroes::stoneSummonHero(const Value& params, Done done) {
  ask(mid::STONE_SUMMON_HERO, params)
      .spend(params["stone"].toInt(), params["stone_num"].integer())
      .grant([](Value hero) { return Value::list({hero.set("is_partner", 1)}); }, Show::Nobody)
      .then(done);
}

void OwnHeroes::powerupHero(const Value& params, Done done) {
  ask(mid::POWERUP_HERO, params).grant("restore_items", Show::ByCaller).then(done);
}

void OwnHeroes::oneKeyPowerUp(const Value& params, Done done) {
  ask(mid::ONE_CLICK_JINJIE, params).grant("restore_items", Show::ByCaller).then(done);
}

void OwnHeroes::oneKeyEquip(const Value& params, Done done) {
  ask(mid::ONE_CLICK_EQUIP, params).then(done);
}

void OwnHeroes::evolveHero(const Value& params, Done done) {
  const Ref<Hero> hero =
      params.has("hero") ? params["hero"].as<Hero>() : getHero(heroAskedFor(params));
  Ask request(*this, mid::EVOLVE_HERO, {{"partner_id", params["partner_id"]}});
  // The first stars of a super hero are those of the heroes that it was made of.
  if (hero && !(hero->isSuper() && hero->getStar() <= HERO_TOTAL_STARS)) {
    request.spend(hero->getSuiPianID(), StarLevelSuipian[hero->getStar() + 1]);
  }
  request.then(done);
}

void OwnHeroes::awakeHero(const Value& params, Done done) {
  Ask request(*this, mid::AWAKE_HERO, params);
  if (const Ref<Hero> hero = getHero(heroAskedFor(params))) {
    for (auto [essence, count] : tables::heroEssence->essences(hero->getFirstTableID())) {
      request.spend(essence, count);
    }
  }
  request.onOk([this](const Value& reply) { heroUpdateEvent_(reply, true); }).then(done);
}

// -- Skills

void OwnHeroes::buySkillPoint(Done done) {
  ask(mid::BUY_SKILL_POINT)
      .onOk([](const Value& reply) {
        int& bought = selfPlayer().buySkillTimes;
        bought = reply["buy_skill_times"].toInt(bought + 1);
        applySkillPoints(reply);
      })
      .then(done.onlyOk());
}

void OwnHeroes::setSkillLevel(const Value& params, Done done) {
  if (!params.has("partner_id") || !params.has("skill_index")) return done(error::ERROR);
  ask(mid::SET_SKILL_LEVEL, params).onOk(applySkillPoints).then(done);
}

void OwnHeroes::setAllSkillLevel(const Value& params, Done done) {
  for (const char* field : {"partner_id", "skill_colors", "skill_counts"}) {
    if (!params.has(field)) return done(error::ERROR);
  }
  ask(mid::SET_ALL_SKILL_LEVEL, params)
      .onOk([](const Value& reply) {
        applySkillPoints(reply);
        runHooks<OnSkillsTrained>(reply);
      })
      .then(done);
}

// -- Keeping

void OwnHeroes::expandHeroSlots(const Value& params, Done done) {
  ask(mid::EXPAND_HERO_SLOTS, params)
      .onOk([this](const Value& reply) {
        selfPlayer().maxHeroNumLimit_ += tables::misc->expandHeroSlotNum;
        heroUpdateEvent_(reply);
      })
      .then(done);
}

void OwnHeroes::setRepHero(const Value& params, Done done) {
  const int64_t heroID = heroAskedFor(params);
  if (const Ref<Hero> hero = getHero(heroID); hero && hero->isRep() != 0) return done();
  ask(mid::SET_REP_HERO, params)
      .onOk([this, heroID](const Value& reply) {
        updateRepHero(heroID);
        heroUpdateEvent_(reply);
      })
      .then(done);
}

void OwnHeroes::setLockHero(const Value& params, Done done) {
  const int64_t heroID = heroAskedFor(params);
  const bool locks = params["is_lock"].integer() != 0;
  if (const Ref<Hero> hero = getHero(heroID); hero && (hero->isLock() != 0) == locks) return done();
  ask(mid::SET_LOCK_HERO, params)
      .onOk([this, heroID, locks](const Value& reply) {
        if (const Ref<Hero> hero = getHero(heroID)) hero->setIsLock(locks);
        heroUpdateEvent_(reply);
      })
      .then(done);
}

void OwnHeroes::dismissHero(const Value& params, Done done) {
  ask(mid::DISMISS_HERO, params)
      .onOk([this, heroID = heroAskedFor(params)](const Value& reply) {
        // In this order, or a reply that names the hero would bring it back.
        heroUpdateEvent_(reply, true);
        deleteHero(heroID);
        dispatchEvent(event::HERO_UPDATE_COMPLETE);
      })
      .then(done);
}

// -- Busy elsewhere

void OwnHeroes::loadUsedPartners(Done done) {
  ask(mid::LOAD_USED_PARTNER)
      .onOk([this](const Value& reply) { usedPartners = reply["used_partners"].integers(); })
      .then(done.onlyOk());
}

}  // namespace vyn
