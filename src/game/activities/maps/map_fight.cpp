#include "game/activities/maps/map_fight.h"

#include "base/text/text.h"
#include "game/activities/maps/stage_map.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

std::vector<int> heroIDsOf(const Fight& fight) {
  return splitToNumber(fight.params["formation"].text(), '|');
}

// An event makes its favourites stronger on its own map only.
void endReinforcement(const std::vector<int>& heroIDs) {
  for (int id : heroIDs) {
    const Ref<Hero> hero = selfPlayer().getHero(id);
    if (!hero || !hero->notes.has("reinforceRatio")) continue;
    hero->notes.remove("reinforceRatio");
    hero->notes.set("isDouble", true);
    hero->setTotalAttrs({});
  }
}

void reportMapFight(const MapFight& map, Fight& fight, bool exited) {
  const std::vector<int> heroIDs = heroIDsOf(fight);
  Value told{{"campaign_id", fight.campaignID()},
             {"star", exited ? 0 : fight.getBattleStar()},
             {map.heroesField, heroIDs},
             {"pet_id", petIDOf(fight).integer()}};
  addRentHero(told, fight);
  addRentPet(told, fight);
  endReinforcement(heroIDs);
  if (map.ended) map.ended({fight.campaignID(), !exited, told});

  const int64_t expBefore = selfPlayer().exp;
  Ask(fight, map.mid, told).then(whenRecorded(fight, [=, &fight](const Value& reply) {
    if (exited) return;
    fight.rewards.setWindowParams({{"addExp", selfPlayer().exp - expBefore}});
    if (map.addRewards) {
      map.addRewards(fight, reply);
    } else {
      fight.rewards.add(reply["items"]);
    }
    finishBattle(fight);
  }));
}

}  // namespace

BattleMode mapFight(MapFight map) {
  BattleMode mode{.types = {map.type}};
  mode.leavesEarly = true;
  mode.result = [map = std::move(map)](Fight& fight, bool exited) {
    reportMapFight(map, fight, exited);
  };
  return mode;
}

// Ignores is_open, which the server may leave out.
static bool isSameMap(const Value& one, const Value& other) {
  return one.size() == other.size() &&
         std::ranges::all_of(one.fields(), [&other](const auto& entry) {
           const auto& [stage, record] = entry;
           return other.has(stage) &&
                  record["count"].integer() == other[stage]["count"].integer() &&
                  record["star"].integer() == other[stage]["star"].integer();
         });
}

void applyMapInfo(Value& map, std::optional<MapResult>& lastFight, const Value& reply,
                  const MapStageTable& stages) {
  const Value before = map["campaign_list"];
  if (lastFight) {
    Value after = before;
    stageMap::recordResult(stages, after, lastFight->stage, lastFight->told["star"].toInt());
    if (!isSameMap(after, reply["campaign_list"])) lastFight.reset();
  }
  map = reply;
  if (lastFight) map.set("campaign_list", before);
}

}  // namespace vyn
