#include "game/arenas/series/round_series.h"

#include "base/text/text.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/home/restore.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/standards/arena_standard.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

// One side's part of a text that names side A, "|" and side B.
std::string partOfSide(const Value& text, const std::string& side) {
  const std::vector<std::string> parts = splitText(text.view(), '|');
  const size_t place = side == "A" ? 0 : 1;
  return place < parts.size() ? parts[place] : "";
}

std::vector<Ref<Hero>> heroesOfRound(const Value& reply, int round, const std::string& side) {
  const Value& team = reply["record_info"]["team_" + std::to_string(round)];
  std::vector<Ref<Hero>> heroes;
  for (const std::string& id : split(partOfSide(team, side), ':')) {
    const Value& info = reply[side + "_partners_info"][id];
    if (!info) continue;
    const Ref<Hero> hero = Hero::uncollected(info["table_id"].toInt(),
                                             {{"star", info["star"]}, {"color", info["color"]}});
    hero->setSkinInfo(info["current_skin_id"].toInt(), info["skin_ids"]);
    hero->setIllusionSkinId(info["illusion_skin_id"].toInt());
    heroes.push_back(hero);
  }
  return heroes;
}

Value petOfRound(const Value& reply, int round, const std::string& side) {
  const Value& pets = reply["record_info"]["pet_id_" + std::to_string(round)];
  const Value& info = reply[side + "_pet_info"][partOfSide(pets, side)];
  if (!info) return {};
  const Ref<Pet> pet = Pet::uncollected(info["table_id"].toInt(),
                                        {{"star", info["star"]}, {"color", info["color"]}});
  formatRegionArenaPetsAwake({pet});
  return pet;
}

}  // namespace

BattleMode RoundSeries::battleMode(std::vector<int> types, RoundSeries& (*series)()) {
  return {.types = std::move(types),
          .result = [series](Fight& fight, bool exited) { series().endRound(fight, exited); },
          .endsReplays = true};
}

void RoundSeries::getBattleReportFromBack(Done done) {
  RoundRequest request = roundRequest();
  ask(request.mid, request.params.set("index", currentBattleRound_))
      .onOk([this, isAwaited = static_cast<bool>(done)](const Value& reply) {
        if (!isAwaited) return;
        const Value& record = reply["record_info"];
        totalRound = record["battle_count"].toInt();
        isSelfChallenger = record["A_player_id"].integer() == selfPlayer().playerID;
      })
      .then(done);
}

bool RoundSeries::canShowRound(const Value& reply) {
  return replayParams(reply["report"][0]["content"], {}).has_value();
}

void RoundSeries::clear() {
  currentBattleRound_ = totalRound = 0;
  hasNext = false;
}

Value RoundSeries::roundParams(const Value& reply, int round, int campaignType, bool areAwakened) {
  const Value& record = reply["record_info"];
  const bool isSideA = record["A_player_id"].integer() == selfPlayer().playerID;
  const std::string own = isSideA ? "A" : "B", other = isSideA ? "B" : "A";
  const Value &self = reply[own + "_player_info"], &enemy = reply[other + "_player_info"];
  auto heroesOf = [&](const std::string& side) {
    const std::vector<Ref<Hero>> heroes = heroesOfRound(reply, round, side);
    if (areAwakened) formatRegionArenaHerosAwake(heroes);
    return Value(heroes);
  };
  return {{"battleReport", reply["report"][0]["content"]},
          {"selfHeros", heroesOf(own)},
          {"selfPet", petOfRound(reply, round, own)},
          {"selfPlayerID", record[own + "_player_id"]},
          {"selfPlayerName", selfPlayer().playerName},
          {"selfGuildName", self["guild_name"]},
          {"selfRegion", self["region"]},
          {"selfRegionName", self["region_name"]},
          {"enemyHeros", heroesOf(other)},
          {"enemyPet", petOfRound(reply, round, other)},
          {"enemyID", record[other + "_player_id"]},
          {"enemyName", enemy["player_name"].text()},
          {"enemyGuildName", enemy["guild_name"].text()},
          {"enemyRegion", enemy["region"]},
          {"enemyServerName", enemy["region_name"]},
          {"delay", 1},
          {"isBackendBattle", 1},
          {"oldStar", 45},
          {"campaignType", campaignType},
          {"round", round},
          {"location", isSideA ? 1 : 0}};
}

void RoundSeries::endRound(Fight& fight, bool exited) {
  if (setBattleResult(currentBattleRound_)) {
    return fight.after(2, [this, &fight] { finishRound(fight, true); });
  }
  finishAfter(fight, exited ? 0 : 2, [this, &fight] {
    finishRound(fight, false);
    clear();
  });
}

void RoundSeries::finishRound(Fight& fight, bool goesOn) {
  EndWindow window = roundWindow(fight, isSelfChallenger);
  window.hasNext = goesOn;
  window.onLeave = [this, goesOn](Fight& left) {
    if (goesOn) return playNextRound(left);
    endSeries(left);
  };
  openEndWindow(fight, std::move(window));
}

void RoundSeries::playNextRound(Fight& fight) {
  ++currentBattleRound_;
  auto play = [this, &fight](int code, const Value& reply) {
    if (code != error::OK || !canShowRound(reply)) {
      clear();
      return endSeries(fight);
    }
    battleReturn().isArenaBattle = true;
    fight.leave([params = setBattleParams(reply, currentBattleRound_)] {
      openWindow("region_arena_loading", params);
    });
  };
  getBattleReportFromBack({fight, play});
}

void RoundSeries::endSeries(Fight& fight) {
  battleReturn().isArenaBattle = false;
  if (!retainHistoryTmp.empty()) battleReturn().retainHistory = std::exchange(retainHistoryTmp, {});
  fight.leave();
}

}  // namespace vyn
