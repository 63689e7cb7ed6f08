#include "game/modes/march/march.h"

#include "base/models/events.h"
#include "base/models/merge.h"
#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/windows/features.h"
#include "game/battle/rules/battle_const.h"
#include "game/modes/common/wounds.h"
#include "game/modes/march/march_tables.h"
#include "game/state/player/player_hooks.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(March)

namespace {

const OnPush marchAtLogin{Push::LoginPart, mid::LOAD_MARCH,
                          [](const Value& reply) { model<March>().onLoadMarch(reply); }};
const Registered<OnPlayerRecord> marchListens{{[](const Value&) { model<March>(); }}};

// Money has no is_partner: it comes with the reply's economy.
void addThings(Value& things, const Value& rewards) {
  for (const Value& reward : rewards) {
    if (reward.has("is_partner")) things.add(reward);
  }
}
Value thingsOf(const Value& reply) {
  Value things = Value::list();
  addThings(things, reply["rewards"]);
  for (const Value& ofStage : reply["award"]) addThings(things, ofStage);
  return things;
}

}  // namespace

void March::onRegister() {
  registerEvent(event::NEW_DAY, [this](const Event&) { mapInfo = {}; });
  registerEvent(event::HERO_ADDED, [this](const Event&) { loadMarchInfo(); });
  // It allows more marches, and fills their boxes better.
  registerEvent(event::VIP_LEVEL_CHANGE, [this](const Event&) { loadMarchInfo(); });
}

void March::loadMarchInfo(Done done) {
  if (!isFuncOpen(FunctionID::ID_MARCH)) return done(error::ERROR);
  ask(mid::LOAD_MARCH).onOk([this](const Value& reply) { onLoadMarch(reply); }).then(done);
}

void March::restart(Done done) {
  ask(mid::RESTART_MARCH).onOk([this](const Value& reply) { onLoadMarch(reply); }).then(done);
}

void March::reportFight(const Value& result, Done done) {
  ask(mid::MARCH_FIGHT_RESULT, result)
      .accept(battleConst::errorIdFightExist)
      .grant(thingsOf, Show::Nobody)
      .onOk([this](const Value& reply) { onUpdateMarch(reply); })
      .then(done);
}

void March::openBox(Done done) {
  ask(mid::MARCH_OPEN_BOX, {{"stage", getCurrentStage()}})
      .grant(thingsOf, Show::Nobody)
      .onOk([this](const Value& reply) { onUpdateMarch(reply); })
      .then(done);
}

void March::openExtraChest(Done done) {
  ask(mid::MARCH_OPEN_BOX, {{"is_external", 1}})
      .grant(thingsOf, Show::Nobody)
      .onOk([this](const Value& reply) { onUpdateMarch(reply); })
      .then(done);
}

void March::sweep(Done done) {
  ask(mid::MARCH_ADVANCE_SWEEP)
      .grant(thingsOf, Show::Nobody)
      .onOk([this](const Value& reply) { mergeProgress(reply); })
      .then(done);
}

void March::onLoadMarch(const Value& reply) {
  if (!reply["map_info"].has("passed_stage")) return;
  mapInfo = reply["map_info"];
  heroStatus = reply["hero_status"];
  update(enemies, reply["enemies"]);
  update(rewards, reply["rewards"]);
  update(currentReward, rewards[getCurrentStage() - 1]);
  readMapInfo();
  for (size_t i = 0; i < enemies.size() && enemies.isList(); ++i) {
    const Value heroes = enemies[i]["heroes"];
    for (const auto& [id, hero] : heroes.fields()) {
      if (hero["health"].toInt() != 0) continue;
      const double energy = nth(tables::misc->marchInitMp, static_cast<int>(i) + 1);
      enemies.edit(i).edit("heroes").edit(id).set("mp", energy);
    }
  }
}

void March::readMapInfo() {
  isReborn = mapInfo["is_reborn"].toInt();
  isGetExtraAward = mapInfo["is_external_award"].toInt();
  stageDone = mapInfo["stage_done"].toInt() == 1;
  lastDoneStage = mapInfo["passed_stage"].toInt() + (stageDone ? 1 : 0);
  isOpenExtraChest = lastDoneStage >= marchExtraChestStage;
  changed();
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK);
}

// After the day has turned there is nothing to merge into, and the march stays unloaded.
void March::mergeProgress(const Value& reply) {
  if (!mapInfo) return;
  if (reply["map_info"].isRecord()) tableMerge(mapInfo, reply["map_info"]);
  if (reply["hero_status"].isRecord()) tableMerge(heroStatus, reply["hero_status"]);
  readMapInfo();
}

void March::onUpdateMarch(const Value& reply) {
  mergeProgress(reply);
  update(currentReward, reply["reward"]);
  // Entries that name a thing are given; any other stands for the stage at its place.
  for (size_t i = 0; const Value& entry : reply["rewards"]) {
    if (!entry.has("table_id") && rewards[i]) rewards.edit(i) = entry;
    ++i;
  }
  if (const int stage = getCurrentStage(); mapInfo && getEnemy(stage)) {
    updateWounds(enemies.edit(static_cast<size_t>(stage - 1)).edit("heroes"),
                 reply["enemy_status"]);
  }
}

}  // namespace vyn
