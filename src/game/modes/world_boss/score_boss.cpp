#include "game/modes/world_boss/score_boss.h"

#include "base/figures/hero_animation.h"
#include "base/requests/push.h"
#include "base/tables/media.h"
#include "game/modes/world_boss/boss_tables.h"
#include "game/state/player/missing_rewards.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {

MODEL(WorldBoss)
MODEL(NianBoss)
MODEL(ThiefBoss)

static const OnPush worldBossAtLogin{Push::LoginPart, mid::WORLD_BOSS, [](const Value& part) {
                                       model<WorldBoss>().onWorldBoss_(part);
                                     }};

void ScoreBoss::applyState(const Value& reply) {
  const Value& boss = reply["boss_info"];
  update(total_damage, reply["total_hurt"]);
  update(total_rank, reply["total_rank"]);
  update(challenge_times, reply["challenge_times"]);
  update(buyBossTimes, reply["buy_times"]);
  update(can_sweep, reply["can_sweep"]);
  update(top_info, reply["top_info"]);
  update(boss_brave, boss["boss_brave"]);
  update(boss_id, boss.has("current_boss") ? boss["current_boss"] : boss["boss_id"]);
  model_id = table().modelID(boss_id);
  monster_id = table().monsterID(boss_id);
}

void ScoreBoss::load(Done done, bool showLoading) {
  ask(kind.loadMid, addressed())
      .quiet(!showLoading)
      .onOk([this](const Value& reply) { applyState(reply); })
      .then(done);
}

void ScoreBoss::buyTimes(Done done) {
  ask(kind.buyMid, addressed())
      .onOk([this](const Value& reply) {
        update(challenge_times, reply["challenge_times"]);
        update(buyBossTimes, reply["buy_times"]);
      })
      .then(done);
}

void ScoreBoss::doSweep(Value params, Done done) {
  ask(kind.sweepMid, addressed(std::move(params)))
      .grant([](const Value& reply) { return reply["award"]["awards"]; }, Show::ByCaller)
      .onOk(reloadIfRewardsMissing)
      .onOk([this](const Value& reply) {
        const Value& result = kind.sweepMid == mid::WORLD_BOSS_SWEEP ? reply : reply["boss_info"];
        --challenge_times;
        update(total_rank, reply["total_rank"]);
        update(total_damage, result["total_hurt"]);
        update(the_damage, result["damage"]);
        perpose = result["pre_info"];
      })
      .then(done.onlyOk());
}

// The reply doesn't say how many fights are left now.
void WorldBoss::buyTimes(Done done) {
  ask(kind.buyMid)
      .then(doneIfOk(
          *this, [this, done] { load(done); }, done));
}

void WorldBoss::getRanks(Done done) {
  ask(mid::LOAD_ARENA_RANK).then(doneIfOk(*this, [this, done](const Value& reply) {
    Value players = Value::list();
    for (const Value& ranking : reply["boss_rank"]) {
      if (ranking["boss_id"].toInt() == boss_id) players = ranking["infos"];
    }
    done(error::OK, players);
  }));
}

WorldBoss::WorldBoss()
    : ScoreBoss({CampaignType::ELEMENT, mid::WORLD_BOSS, mid::WORLD_BOSS_BUY_TIMES,
                 mid::WORLD_BOSS_SWEEP}) {}

const ScoreBossTable& WorldBoss::table() const { return *tables::worldBoss; }

NianBoss::NianBoss() : NianBoss(CampaignType::NIAN_BOSS) {}

NianBoss::NianBoss(int campaignType)
    : ScoreBoss({campaignType, mid::NIAN_BOSS, mid::NIAN_BOSS_BUY_TIMES, mid::NIAN_BOSS_SWEEP}) {}

const ScoreBossTable& NianBoss::table() const { return *tables::nianBoss; }

void NianBoss::applyState(const Value& reply) {
  constexpr int64_t maxBrave = 1'000'000;
  ScoreBoss::applyState(reply);
  boss_brave = std::min(boss_brave, maxBrave);
  update(fireNum, reply["boss_info"]["fire_num"]);
  update(period, reply["boss_info"]["period"]);
}

void NianBoss::getThiefRank(Done done) { ask(mid::THIEF_BOSS_RANK).then(done.onlyOk()); }

Ref<HeroAnimation> NianBoss::getNianModel() const {
  auto figure = make<HeroAnimation>(monster_id, model_id, tables::model->uiScale(model_id));
  figure->idle();
  return figure;
}

ThiefBoss::ThiefBoss() : NianBoss(CampaignType::THIEF_BOSS) {}

}  // namespace vyn
