#include "game/arenas/common/fight_request.h"

#include "base/windows/loading_proxy.h"
#include "game/arenas/common/opponent_team.h"
#include "game/guild/members/self_guild.h"
#include "game/home/main_scene.h"
#include "game/ui/window.h"
#include "names/BattleType.h"

namespace vyn {
namespace {

Ref<Object> stayInScene() {
  const Ref<Scene> scene = director().runningScene();
  const Ref<MainScene> home = scene.as<MainScene>();
  return home ? home->stay() : Ref<Object>(scene);
}

void applyEnemy(BattleParams& battle, const Value& enemy) {
  if (!battle.has("enemyName")) battle.set("enemyName", enemy["player_name"]);
  if (enemy["guild_id"].integer() != 0) battle.set("enemyGuild", enemy["guild_name"]);
  if (enemy["is_robot"]) return;
  const OpponentTeam team(enemy, {.conquerLev = enemy["conquer_lev"].toInt()});
  if (!team.heroes.empty()) battle.set("herosB", Value::list().add(team.heroes));
  if (team.pet) battle.set("petsB", Value::list().add(team.pet));
}

void applyOwnSide(BattleParams& battle, const Value& heroes) {
  const SelfPlayer& self = selfPlayer();
  battle.set("myName", self.playerName);
  battle.set("selfRegion", self.region).set("selfRegionName", self.regionName);
  if (const std::string& guild = model<SelfGuild>().guild_name; !guild.empty()) {
    battle.set("myGuild", guild);
  }
  if (heroes.empty()) return;
  const OpponentRule asSent{.keepsBookShelf = true, .conquerLev = self.conquerLev};
  battle.set("herosA", OpponentTeam({{"heros", heroes}}, asSent).heroes);
}

void showFight(const FightRequest& fight, const Value& reply) {
  BattleParams battle = fight.battle;
  applyEnemy(battle, reply["enemy_formation"]);
  applyOwnSide(battle, reply[fight.ownTeamKey]);
  const Value& report = reply["battle_report"];
  if (!report.isNothing() || !fight.mayFightOnDevice) {
    const Value& text = report.isList() ? report[0]["content"] : report;
    battle.set("battle_report", text.isNothing() ? Value("") : text);
  }
  battle.set("battleType", BattleType::CreateReport).set("isNewLoading", true);
  if (fight.replayFailed) battle.set("gaveUp", fight.replayFailed);
  for (const char* key : {"partner_favor", "award_crystal", "award_glory", "is_win"}) {
    battle.set(key, reply[key]);
  }
  for (const Value& item : fight.hasAwards ? reply["items"] : Value()) {
    battle.edit("awards").add({{"table_id", item["item_id"]}, {"item_num", item["item_num"]}});
  }
  if (fight.finish) fight.finish(battle);
  WindowManager::get().hideAllWindows();
  LoadingProxy::get().openBattleLoading(battle);
}

void onFightReply(const FightRequest& fight, int code, const Value& reply) {
  constexpr double retryDelay = 3;
  const Value& sign = reply[fight.readyKey];
  if (code == error::OK && sign.isNothing() && fight.mayFightOnDevice &&
      reply.has("enemy_formation")) {
    showFight(fight, reply);
  } else if (code != error::OK || sign.isNothing()) {
    if (code == error::OK) toast(tr("BATTLE_CANNOT_SHOW"));
    if (fight.failed) fight.failed(reply);
  } else if (sign.empty() && sign.text().empty()) {
    scheduler().once(retryDelay, *stayInScene(), [fight] { fight.send(); });
  } else {
    showFight(fight, reply);
  }
}

}  // namespace

void FightRequest::send() const {
  const Ref<Object> stay = stayInScene();
  if (!stay) return;
  const Done done{
      *stay, [fight = *this](int code, const Value& reply) { onFightReply(fight, code, reply); }};
  if (ask) return ask(request, done);
  Ask sent(*stay, mid, request);
  if (hasAwards) sent.grant("items", Show::ByCaller);
  sent.then(done);
}

}  // namespace vyn
